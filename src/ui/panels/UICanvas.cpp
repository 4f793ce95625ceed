/*
 * Fades the interface by moving the alpha of one CanvasGroup a step each frame, in a routine that
 * Begin starts and a later Begin replaces.
 */
#include "ui/panels/UICanvas.h"

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(UICanvas);

UICanvas* UICanvas::Instance() { return PanelOfLayout<UICanvas>(); }

engine::Canvas* UICanvas::Canvas() const { return Get<engine::Canvas>(); }

void UICanvas::Initialize() {
    if (!_canvasGroup) _canvasGroup = GetNode()->GetOrAdd<engine::CanvasGroup>();
}

void UICanvas::Begin(float alpha, float fadeTime, std::string message) {
    Initialize();
    // Two routines with different goals would pull the alpha to and fro.
    _fade.Stop();
    _fade = StartRoutine(FadeTo(alpha, fadeTime, std::move(message)));
}

engine::Routine UICanvas::FadeTo(float alpha, float fadeTime, std::string message) {
    while (_canvasGroup->Alpha() != alpha) {
        co_await engine::NextFrame();
        // fadeTime is for the full range from 0 to 1: with 2 seconds and a frame of 0.1 the step
        // is 0.05, so a fade from 0.5 takes half the time. Zero or less arrives in one step.
        const float step = fadeTime > 0 ? engine::Clock::FrameTime() / fadeTime : 1;
        _canvasGroup->SetAlpha(engine::MoveTowards(_canvasGroup->Alpha(), alpha, step));
    }
    engine::LogInfo(message);
}

}  // namespace atlas
