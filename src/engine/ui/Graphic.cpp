/*
 * Holds the colour and alpha state of a graphic and runs its timed fades. A cross-fade with a
 * duration goes into one static list, which AdvanceFades walks in the Routines phase of the frame;
 * with no duration it goes straight to the setter. The setters of tint and renderer alpha first
 * drop a running fade of their own kind, so the latest call wins. Changes of look end in
 * MarkChanged, which flags the kept drawing as stale and notes a change for the canvas.
 */
#include "engine/ui/Graphic.h"

#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/DrawnGraphic.h"
#include "engine/ui/Layout.h"

namespace engine {

namespace {
const PhaseHook fadePhase(FramePhase::Routines, &Graphic::AdvanceFades);
}

// A change of tint or renderer alpha over real time.
struct Graphic::Fade {
    Ref<Graphic> graphic;
    bool isTint;
    Color from;
    Color to;
    double start;
    float duration;
};

std::vector<Graphic::Fade>& Graphic::Fades() {
    static std::vector<Fade> fades;
    return fades;
}

void Graphic::AdvanceFades() {
    // As t is clamped to 1, the end value is written before the fade leaves the list. A fade of 2
    // seconds begun at 10 has t = 0.5 at 11.
    std::erase_if(Fades(), [](const Fade& fade) {
        if (!fade.graphic) return true;
        const float t = Clamp01(static_cast<float>(Clock::RealTime() - fade.start) / fade.duration);
        const Color now = Lerp(fade.from, fade.to, t);
        // Writes the fields directly: the setters would call StopFade and erase from this list
        // while it is being walked.
        if (fade.isTint)
            fade.graphic->_tint = now;
        else
            fade.graphic->_rendererAlpha = now.a;
        fade.graphic->MarkChanged();
        return t >= 1;
    });
}

void Graphic::StartFade(bool isTint, Color to, float seconds) {
    // The new fade starts from the value reached so far, not from where the old one was heading.
    StopFade(isTint);
    const Color from = isTint ? _tint : Color(0, 0, 0, _rendererAlpha);
    if (from != to) Fades().push_back({this, isTint, from, to, Clock::RealTime(), seconds});
}

void Graphic::StopFade(bool isTint) {
    std::erase_if(Fades(), [&](const Fade& fade) { return fade.graphic == this && fade.isTint == isTint; });
}

void Graphic::SetColor(Color color) {
    if (_color == color) return;
    _color = color;
    MarkChanged();
}

void Graphic::SetTint(Color tint) {
    StopFade(true);
    if (_tint == tint) return;
    _tint = tint;
    MarkChanged();
}

void Graphic::SetRendererAlpha(float alpha) {
    StopFade(false);
    if (_rendererAlpha == alpha) return;
    _rendererAlpha = alpha;
    MarkChanged();
}

void Graphic::CrossFadeAlpha(float alpha, float seconds) {
    if (seconds <= 0)
        SetRendererAlpha(alpha);
    else
        StartFade(false, Color(0, 0, 0, alpha), seconds);
}

void Graphic::CrossFadeTint(Color tint, float seconds) {
    if (seconds <= 0)
        SetTint(tint);
    else
        StartFade(true, tint, seconds);
}

Color Graphic::ShownColor() const { return OwnColor() * Color(1, 1, 1, CanvasGroup::AlphaAbove(GetNode())); }

void Graphic::SetTakesPointers(bool takes) {
    _takesPointers = takes;
    RectTransform::NoteChange();
}

RectTransform* Graphic::Rect() const { return GetNode()->Rect(); }

bool Graphic::Hits(Vector2 localPoint) const { return Rect()->LocalRect().Contains(localPoint); }

void Graphic::MarkChanged() {
    if (_drawn) _drawn->isStale = true;
    RectTransform::NoteChange();
}

void Graphic::MarkContentChanged() {
    MarkChanged();
    if (GetNode() && Rect()) Layout::Mark(Rect());
}

}  // namespace engine
