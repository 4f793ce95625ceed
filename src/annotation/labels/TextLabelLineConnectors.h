// An ornament: a line in space that waves.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class LineRenderer;
}

namespace atlas {

class TextLabelLineConnectors : public engine::Component {
public:
    // Both colours are read once, in OnStart; a later change does not reach the line.
    engine::Color c1{1, 235 / 255.0f, 4 / 255.0f, 1};
    engine::Color c2{1, 0, 0, 1};
    // More points make the line longer, not finer, as their spacing is fixed.
    int lengthOfLineRenderer = 20;  // points

    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(TextLabelLineConnectors, (engine::Component), (c1, c2, lengthOfLineRenderer), (), ())

private:
    // Set in OnStart; updates without it do nothing.
    engine::Ref<engine::LineRenderer> _line;
};

}  // namespace atlas
