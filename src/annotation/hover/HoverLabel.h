// The small name that floats beside the pointer. It is as wide as its text, and fades in with each new one.
#pragma once

#include <optional>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Label;
class RectTransform;
}  // namespace engine

namespace atlas {

class HoverLabel : public engine::Component {
public:
    void Show(const std::string& text);
    // To a place in its parent's space, and never out of that: above it at the right, or on another side where a panel
    // or label would be covered.
    void MoveTo(std::optional<engine::Vector2> position);
    void Hide();

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(HoverLabel, (engine::Component), (), (), (_background, _canvasGroup, _text))

private:
    void PutAt(engine::Vector2 position);

    engine::Ref<engine::RectTransform> _background;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::Label> _text;
};

}  // namespace atlas
