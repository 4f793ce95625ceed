/*
 * The setters store their value and end in Decorate, which alone touches the image. It prefers the
 * override colour to the theme's and takes the alpha from the current opacity.
 */
#include "ui/theme/ImageBackgroundColor.h"

#include "engine/base/Log.h"
#include "engine/ui/ImageView.h"

namespace atlas {

REGISTER_CLASS(ImageBackgroundColor);

void ImageBackgroundColor::Decorate() {
    auto* image = Get<engine::ImageView>();
    if (!image)
        return engine::LogInfo("trying to change Image background Color of: '" + GetNode()->Name() +
                               "', but it does not hae image component!");
    const engine::Color color =
        _overrideColor ? *_overrideColor : Decoration::Instance().GetColor(_color, _forceAlwaysThisStyle.Get());
    image->SetColor(color.WithAlpha(CurrentOpacity()));
}

void ImageBackgroundColor::SetColor(ThemeColor color) {
    _color = color;
    Decorate();
}

void ImageBackgroundColor::SetOpacity(float alpha) {
    _currentOpacity = alpha;
    Decorate();
}

void ImageBackgroundColor::OverrideColor(engine::Color color) {
    _overrideColor = color;
    // SetOpacity also repaints, so no call of Decorate is needed here.
    SetOpacity(color.a);
}

void ImageBackgroundColor::RemoveOverrideColor() {
    _overrideColor.reset();
    // Also drops an opacity set through SetOpacity, so the authored one counts again.
    _currentOpacity.reset();
    Decorate();
}

}  // namespace atlas
