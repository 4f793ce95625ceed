// Fades the whole interface out and in again.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Canvas;
class CanvasGroup;
}  // namespace engine

namespace atlas {

class UICanvas : public engine::Component {
public:
    static UICanvas* Instance();

    engine::Canvas* Canvas() const;
    void Initialize();
    // Over seconds, from the present opacity. Either ends the other.
    void Fade(float fadeTime) { Begin(0, fadeTime, "FadeAnimation finished"); }
    void Show(float fadeTime) { Begin(1, fadeTime, "ShowAnimation finished"); }

    BOOST_DESCRIBE_CLASS(UICanvas, (engine::Component), (), (), (_canvasGroup))

private:
    void Begin(float alpha, float fadeTime, std::string message);
    engine::Routine FadeTo(float alpha, float fadeTime, std::string message);

    engine::Ref<engine::CanvasGroup> _canvasGroup;  // without one, that of the node
    engine::RoutineHandle _fade;
};

}  // namespace atlas
