// A label, and how high any text would be in it.
#pragma once

#include <string_view>

#include "engine/ui/Label.h"

namespace engine {
class Canvas;
}

namespace atlas {

class JustifiedText : public engine::Label {
public:
    static float CalculateHeight(std::string_view text, const engine::Label& textLabel, float containerWidth,
                                 const engine::Canvas* = nullptr) {
        return textLabel.HeightOf(text, containerWidth);
    }

    BOOST_DESCRIBE_CLASS(JustifiedText, (engine::Label), (), (), ())
};

}  // namespace atlas
