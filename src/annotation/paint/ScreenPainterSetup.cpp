// How a screen painter comes by its picture, its mask and its brushes.
#include "annotation/paint/ScreenPainter.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/RawImageView.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

using engine::Format;
using engine::Image;
using engine::LogError;
using engine::LogWarning;
using engine::Rect;
using engine::Vector2;

namespace {

constexpr float BASE_HEIGHT = 480;

// Changes the caller's option itself, so later code can rely on an option that is on having what
// it needs.
void SwitchOffWithout(bool hasWhatItNeeds, bool& option, std::string_view warning) {
    if (!option || hasWhatItNeeds) return;
    LogWarning(std::string(warning));
    option = false;
}

// -5 and 9000 both become 1, which CanvasSize then raises to 4. The warning comes first, while the
// rejected value is still there to print.
void CheckOverride(int& length, std::string_view warning) {
    if (length >= 0 && length <= 8192) return;
    LogWarning(Format("{0}{1}", warning, length));
    length = 1;
}

const engine::Texture* TextureAt(const std::vector<ScreenPainter::TexturePtr>& textures, int index) {
    // A negative index turns into a huge unsigned one and so fails the same range check as one
    // past the end.
    const auto place = static_cast<std::size_t>(index);
    return place < textures.size() ? textures[place].get() : nullptr;
}

// Takes two pixels off the outlines, so that paint reaches under their soft edges.
Image Eroded(const Image& mask, int leastAlpha) {
    const auto isDeepInside = [&](int x, int y) {
        // The window of five by five is cut off at the picture's border, so the border itself does
        // not count as an outline.
        for (int row = std::max(y - 2, 0); row <= std::min(y + 2, mask.Height() - 1); ++row)
            for (int column = std::max(x - 2, 0); column <= std::min(x + 2, mask.Width() - 1); ++column)
                if (mask.At(column, row).a < leastAlpha) return false;
        return true;
    };
    // Tests read `mask` while only this copy is cleared; in one image, each cleared pixel would
    // make its neighbours fail too and the erosion would run on.
    Image eroded = mask;
    for (int y = 0; y < mask.Height(); ++y)
        for (int x = 0; x < mask.Width(); ++x)
            if (mask.At(x, y).a > 0 && !isDeepInside(x, y)) eroded.At(x, y) = {0, 0, 0, 0};
    return eroded;
}

// Each pixel takes the mean of what it stands for: single ones would miss all dots of a small spray. Those that have
// much less of the brush than others stay free, or a small disc would be a square.
Image StampOf(const Image& brush, int size) {
    constexpr float LeastShare = 0.55f;
    Image stamp = brush.ResizedBilinear(size, size);
    const auto alpha = [](const engine::Color32& pixel) { return pixel.a; };
    // Measured against the strongest pixel, so that a faint brush keeps its shape. With a maximum
    // alpha of 200 the limit is about 110: 100 is cleared, 120 stays. The maximum needs at least
    // one pixel, hence a size of 1 or more.
    const float least = LeastShare * static_cast<float>(alpha(std::ranges::max(stamp.Pixels(), {}, alpha)));
    for (engine::Color32& pixel : stamp.Pixels())
        if (static_cast<float>(pixel.a) < least) pixel.a = 0;
    return stamp;
}

}  // namespace

void ScreenPainter::StartupValidation() {
    SwitchOffWithout(bool(userInterface), hideUIWhilePainting,
                     "UI Canvas / userInterface not assigned - disabling hideUIWhilePainting");
    SwitchOffWithout(!customBrushes.empty(), useCustomBrushes,
                     "useCustomBrushes is enabled, but no custombrushes assigned to array, disabling customBrushes");
    SwitchOffWithout(
        !customPatterns.empty(), useCustomPatterns,
        "useCustomPatterns is enabled, but no customPatterns assigned to array, disabling useCustomPatterns");
    // Remembered here because the next call switches useMaskImage off, and the warning after it
    // needs the former state.
    const bool lacksMask = useMaskImage && !maskTex;
    SwitchOffWithout(!lacksMask, useMaskImage, "maskImage is not assigned. Setting 'useMaskImage' to false");
    if (lacksMask && overrideResolution) LogWarning("overrideResolution cannot be used, when useMaskImage is true");
    if (getAreaSize && !(drawing.useThreshold && drawing.useMaskLayerOnly))
        LogWarning(
            "getAreaSize is enabled, but both useThreshold or useMaskLayerOnly are not enabled, getAreaSize might not "
            "work");
    if (overrideResolution) {
        CheckOverride(overrideWidth, "Invalid overrideWidth:");
        CheckOverride(overrideHeight, "Invalid overrideHeight:");
        // Resets the scaler and tests its former value in one go, so the warning appears only if
        // it had been changed.
        if (std::exchange(resolutionScaler, 1) != 1)
            LogWarning("Cannot use resolutionScaler with OverrideResolution, setting resolutionScaler to default (1)");
    }
    // The Default eraser brings back the first picture, so without a texture on the view there is
    // nothing for it to restore.
    if (!View().GetTexture() && std::exchange(eraserMode, EraserMode::BackgroundColor) == EraserMode::Default)
        LogError(
            "eraserMode is set to Default, but there is no texture assigned to _MainTex. Setting eraseMode to "
            "BackgroundColor");
}

void ScreenPainter::InitializeEverything() {
    // A running stroke holds texels of the old picture, so it has to end before the pixels are
    // replaced.
    EndStroke();
    PlaceView();
    // Comes before CanvasSize, because a mask that is turned down here must not set the size.
    if (useMaskImage) AcceptMask();
    const Texel size = CanvasSize();
    if (debugMode) engine::LogInfo(Format("Texture resolution:{0}x{1}", size.x, size.y));
    // A width of 1024 at a resolution of 128 gives a grid of 8. With 0, SnapToGrid leaves values
    // as they are.
    gridSize = gridResolution > 0 ? size.x / gridResolution : 0;

    drawing.clearColor = clearColor.To32();
    // A copy, so that painting leaves clearPixels whole for the eraser and for clearing.
    drawing.pixels = drawing.clearPixels.IsEmpty() ? Image(size.x, size.y, drawing.clearColor) : drawing.clearPixels;
    // The old lock was indexed by the old size. While useLockArea is on, nothing can be painted
    // until a new one is made.
    drawing.lockMaskPixels.clear();
    drawing.notUploaded = {};
    // Needs the new pixels in place, since the mask is stretched to their size.
    ReadMaskImage();
    if (!customPatterns.empty()) ReadCurrentCustomPattern();
    _history = undoEnabled ? std::make_unique<DrawingHistory>(drawing, maxUndoBuffers) : nullptr;
    ShowDrawing();
    LayOnScene();
}

void ScreenPainter::ShowDrawing() {
    const engine::TextureOptions options{.filter = filterMode, .wrap = engine::TextureWrap::Clamp};
    // A new texture each time, because the picture may have another size than the last one shown.
    drawingTexture = std::make_shared<engine::Texture>(drawing.pixels, options, "Painting");
    View().SetTexture(drawingTexture);
}

Vector2 ScreenPainter::SizeAdjustment() const {
    // An adjustment of (10, 20) at scale 1 becomes (20, 40) on a screen 960 high.
    return canvasSizeAdjust * scaleAdjust * engine::Device::ScreenSize().y / BASE_HEIGHT;
}

// The adjustment widens the picture and lifts it.
void ScreenPainter::PlaceView() {
    engine::RectTransform& rect = *View().Rect();
    // Offsets are in the node's own units, so its world scale is divided out to keep the
    // adjustment's size on the screen.
    const Vector2 adjustment = SizeAdjustment() / Vector2(GetNode()->WorldScale());
    rect.Stretch();
    rect.SetOffsetMin(referenceArea ? referenceArea->OffsetMin() : Vector2(0, adjustment.y));
    rect.SetOffsetMax(referenceArea ? referenceArea->OffsetMax() : adjustment);
}

void ScreenPainter::LayOnScene() {
    _onScene.reset();
    // Only a blank canvas with the size of the screen follows the scene; a reference area, a mask,
    // an override or a first picture fixes the place or the size.
    const bool isOfScreen = !referenceArea && !useMaskImage && !overrideResolution && drawing.clearPixels.IsEmpty();
    if (!GlobalState::MainCamera() || !isOfScreen) return;
    const engine::Vector3 body = ObjectZoomer::GetBounds(ModelsVisibilityTracker::Shown()).center;
    const SlideWindow now = SlideWindow::Present();
    // The ground lies at the depth of the centre of the shown models. A canvas of 800 by 600 gives
    // a place from (-400, -300) to (400, 300).
    _onScene = {GroundOfPictures(now, GlobalState::MainCamera()->WorldToViewport(body).z),
                Rect::FromCorners(-now.canvas / 2.0f, now.canvas / 2.0f)};
}

// A window of another shape shows it on what it marks, as it does with pictures, and has paper everywhere.
void ScreenPainter::StayOnScene() {
    if (!_onScene) return;
    const SlideWindow now = SlideWindow::Present();
    const SlideMap scene = _onScene->ground.SeenIn(now);
    // The present window's corners are turned back into units of the window in which painting
    // began, the units of `place`. This must precede the layout below, since ReachTo may enlarge
    // `place`.
    ReachTo(Rect::FromCorners(scene.ToSlide(-now.canvas / 2.0f), scene.ToSlide(now.canvas / 2.0f)));
    engine::RectTransform& rect = *View().Rect();
    const Vector2 middle = scene.FromSlide(_onScene->place.Center()), size = _onScene->place.Size() * scene.scale;
    // Runs in each late update, so a rect that already fits to a hundredth of a unit is left
    // alone.
    if (glm::distance(rect.Size(), size) + glm::distance(rect.AnchoredPosition(), middle) < 0.01f) return;
    rect.SetAnchors(Vector2(0.5f), Vector2(0.5f));
    rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(middle);
}

void ScreenPainter::ReachTo(const Rect& part) {
    constexpr int Most = 8192;
    Rect& place = _onScene->place;
    const Texel size = drawing.Whole().max;
    const Vector2 texel = place.Size() / Vector2(size);
    // Half a texel may stay uncovered, which keeps rounding from growing the picture. With texels
    // 2 wide, a gap of 1 adds none, 1.2 adds one and 5 adds two. Negative gaps count as 0, so the
    // picture does not shrink.
    const auto texels = [&](Vector2 way) { return glm::max(Texel(glm::ceil(way / texel - 0.5f)), 0); };
    const Texel below = texels(place.Min() - part.Min()), above = texels(part.Max() - place.Max());
    // If either side would pass the limit, nothing grows at all, on neither axis.
    if (below + above == Texel(0) || glm::any(glm::greaterThan(size + below + above, Texel(Most)))) return;
    EndStroke();
    // In the old picture's coordinates, hence the negative start: its texel (0, 0) ends up at
    // `below`.
    const TexelArea area{-below, size + above};
    _history ? _history->Extend(area) : drawing.Extend(area);
    // Grows by the whole texels just added and not to `part` itself, so a texel keeps its size and
    // old paint stays where it was. Three texels 2 wide move the edge by 6.
    place = Rect::FromCorners(place.Min() - Vector2(below) * texel, place.Max() + Vector2(above) * texel);
    ShowDrawing();
}

// The first picture decides before the mask, the mask before the override, and the screen comes
// last. A scaler of 0.5 on 1920 by 1080 gives 960 by 540 when nothing is adjusted.
Texel ScreenPainter::CanvasSize() const {
    if (const Image& picture = drawing.clearPixels; !picture.IsEmpty()) {
        if (overrideResolution)
            LogWarning(
                "overrideResolution is not used, when canvas texture is assiged to material, we need to use the "
                "texture size");
        return {picture.Width(), picture.Height()};
    }
    if (useMaskImage) return {maskTex->Width(), maskTex->Height()};
    if (!overrideResolution)
        return glm::max(Texel(resolutionScaler * engine::Device::ScreenSize() + SizeAdjustment()), 1);

    if (overrideHeight < 0 || overrideHeight > 4096 || overrideWidth > 4096)
        LogError("overrideWidth or overrideWidth is invalid - clamping to 4 or 4096");
    return glm::clamp(Texel(overrideWidth, overrideHeight), 4, 4096);
}

void ScreenPainter::SetCanvasImage(const TexturePtr& newTexture) {
    // Null leaves no first picture, so the canvas starts blank in the clear colour.
    drawing.clearPixels = newTexture ? newTexture->Pixels() : Image();
    InitializeEverything();
}

// --- the mask ---

void ScreenPainter::SetMaskImage(TexturePtr newTexture) {
    maskTex = std::move(newTexture);
    useMaskImage = maskTex != nullptr;
    // May switch useMaskImage off again, so it has to run before the size is compared.
    AcceptMask();
    // A first picture keeps its size and the mask is stretched to it. Otherwise a mask of another
    // size starts the canvas anew, which drops the painting and its history.
    const bool resizes = useMaskImage && drawing.clearPixels.IsEmpty() && CanvasSize() != drawing.Whole().max;
    resizes ? InitializeEverything() : ReadMaskImage();
}

void ScreenPainter::AcceptMask() {
    if (maskView) {
        maskView->SetTexture(maskTex);
        return maskView->SetEnabled(useMaskImage);
    }
    for (const char* option : {"useMaskImage", "useMaskLayerOnly"})
        LogWarning(Format(
            "CanvasWithAlpha and CanvasDefault materials do not support using MaskImage (layer). Disabling '{0}'",
            option));
    maskTex = nullptr;
    useMaskImage = drawing.useMaskLayerOnly = false;
}

// On a picture of another size it is stretched, as it is on the screen.
void ScreenPainter::ReadMaskImage() {
    drawing.maskPixels = {};
    if (!useMaskImage) return;
    // Nearest sampling makes no mixed colours at the borders, so a fill by the mask still meets
    // the mask's own values.
    drawing.maskPixels = maskTex->Pixels().ResizedNearest(drawing.pixels.Width(), drawing.pixels.Height());
    // A threshold of 55 makes alpha 200 the least that counts as inside.
    if (smoothenMaskEdges) drawing.maskPixels = Eroded(drawing.maskPixels, 255 - drawing.paintThreshold);
}

// --- brushes ---

void ScreenPainter::ReadCurrentCustomBrush() {
    // The brush type is the index into customBrushes; without a setting the first entry is used.
    const engine::Texture* brush =
        TextureAt(customBrushes, _paintSetting ? static_cast<int>(_paintSetting->BrushType) : 0);
    // Scaled once here and not at each mark, so it must be read again when the size or the type
    // changes. Without a texture the stamp is empty and DrawCustomBrush paints nothing.
    drawing.customBrush = brush ? StampOf(brush->Pixels(), drawing.BrushSize) : Image();
}

void ScreenPainter::ReadCurrentCustomPattern() {
    const engine::Texture* pattern = TextureAt(customPatterns, selectedPattern);
    if (!pattern) return LogError("Problem: No custom patterns assigned on " + GetNode()->Name());
    drawing.customPattern = pattern->Pixels();
}

}  // namespace atlas
