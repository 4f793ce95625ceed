// Everything that draws on a canvas: images, labels, lines. The shown colour is own colour × tint × renderer alpha ×
// the alphas of the canvas groups above. A node has one graphic.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/CanvasPainter.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Graphic : public Component {
public:
    Color GetColor() const { return _color; }
    void SetColor(Color color);
    Color Tint() const { return _tint; }  // set by widget states; does not reach children
    void SetTint(Color tint);
    float RendererAlpha() const { return _rendererAlpha; }  // for fading; does not reach children
    void SetRendererAlpha(float alpha);
    // Over seconds of real time; 0 acts at once.
    void CrossFadeAlpha(float alpha, float seconds);
    void CrossFadeTint(Color tint, float seconds);
    Color ShownColor() const;
    bool TakesPointers() const { return _takesPointers; }
    void SetTakesPointers(bool takes);

    RectTransform* Rect() const;

    // What the canvas needs to place and shade what is drawn.
    struct Paint {
        CanvasDrawList& list;
        Color color;       // shown colour, group alphas included
        Matrix4 toScreen;  // from the node's local space to drawn pixels
        std::optional<engine::Rect> clip;
    };
    // Called only when something of it changed; what it drew last time is kept.
    virtual void Draw(const Paint& paint) = 0;
    // Whether a pointer at this local point hits; the whole rect unless said otherwise.
    virtual bool Hits(Vector2 localPoint) const;
    // The size that its content wants, for ContentSizer: the full width, and the height at the present width. Negative
    // where it does not care.
    virtual Vector2 PreferredSize() const { return {-1, -1}; }

    static void AdvanceFades();  // for the frame loop

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (), (_color, _takesPointers))

protected:
    // The canvas draws this graphic anew.
    void MarkChanged();
    // The preferred size may have changed: whoever lays it out does so again.
    void MarkContentChanged();

private:
    friend class CanvasRenderer;

    struct Fade;
    static std::vector<Fade>& Fades();
    void StartFade(bool isTint, Color to, float seconds);
    void StopFade(bool isTint);
    // Without the groups above.
    Color OwnColor() const { return _color * _tint * Color(1, 1, 1, _rendererAlpha); }

    Color _color = White;
    bool _takesPointers = true;
    Color _tint = White;
    float _rendererAlpha = 1;
    std::shared_ptr<struct DrawnGraphic> _drawn;  // what it drew last
};

}  // namespace engine
