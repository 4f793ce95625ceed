/*
 * Measures the windows that show a slide, tells for which window a bookmark was arranged, and
 * moves the camera to and from a view. Stand and TakeCamera are counterparts over the camera
 * position and the lens shift, and both do nothing without a main camera.
 */
#include "annotation/Slide.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/StoredVector.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/Sheet.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Vector2;

SlideWindow SlideWindow::Present() {
    const engine::Node* canvas = MainCanvasNode();
    const Vector2 screen = engine::Device::ScreenSize();
    return {screen, canvas ? canvas->Rect()->Size() : screen};
}

SlideWindow SlideWindow::Of(const Bookmark& bookmark) {
    constexpr Vector2 Usual(1280, 800);
    const auto usable = [](const SomaVector2& size) {
        return UsableVector(std::optional(size)) && size.x > 0 && size.y > 0;
    };
    if (bookmark.arrangement && usable(bookmark.arrangement->screen)) {
        const Vector2 screen = bookmark.arrangement->screen.GetVector2();
        // Only a scale between 0.5 and 1 is taken over: 0.7 stays, while 0.4 and 1.2 become 1.
        const float stored = bookmark.arrangement->labelScale, scale = stored > 0.5f && stored < 1 ? stored : 1;
        if (usable(bookmark.arrangement->canvas)) return {screen, bookmark.arrangement->canvas.GetVector2(), scale};
        const auto* scaler = MainCanvasNode()->Get<engine::CanvasScaler>();
        // Without a usable canvas, it follows from the screen: 1920 x 1200 pixels with a factor of
        // 1.5 give 1280 x 800 units.
        return {screen, screen / (scaler ? scaler->FactorFor(screen) : 1), scale};
    }
    const SlideWindow present = Present();
    // Without a stored screen, the labels have to tell. A place is the upper left corner, so on a
    // canvas 1000 wide a label at 400 that is 200 wide ends at 600, beyond the edge at 500. One
    // such label is enough to assume the usual window instead of the present one.
    const auto isBeyond = [&](const Bookmark::LabelState& label) {
        const std::optional<Vector2> place = UsableVector(label.position);
        const Vector2 size = UsableVector(label.size).value_or(Vector2(0)), half = present.canvas / 2.0f;
        return place &&
               (place->x < -half.x || place->x + size.x > half.x || place->y > half.y || place->y - size.y < -half.y);
    };
    return std::ranges::any_of(bookmark.labelStates, isBeyond) ? SlideWindow{Usual, Usual} : present;
}

bool SlideWindow::HasRoomFor(const SlideWindow& other) const {
    // Half a unit may be lacking in each direction: 1279.6 still has room for 1280.
    return glm::all(glm::greaterThanEqual(canvas + 0.5f, other.canvas));
}

SlideWindow::Kind SlideWindow::GetKind() const {
    constexpr float WidthOfPhones = 360;  // their canvases are all equally wide
    if (std::abs(canvas.x - WidthOfPhones) < 0.5f) return Kind::Phone;
    // A square canvas counts as wide.
    return canvas.x < canvas.y ? Kind::Upright : Kind::Wide;
}

bool SlideWindow::IsLike(const SlideWindow& other) const { return glm::distance(canvas, other.canvas) < 0.5f; }

bool MadeEarlier::operator()(const ArrangedPanel* one, const ArrangedPanel* other) const {
    // This orders the keys of ByNote, so two notes with one number would share an entry, and a
    // number must not change while its note is a key.
    return one->Number() < other->Number();
}

void SlideView::Stand() const {
    engine::Camera* lens = GlobalState::MainCamera();
    if (!lens) return;
    lens->GetNode()->SetPosition(camera);
    Sheet::SetLensShift(lensShift);
}

void SlideView::TakeCamera() {
    const engine::Camera* lens = GlobalState::MainCamera();
    if (!lens) return;
    camera = lens->GetNode()->Position();
    lensShift = Sheet::LensShift();
}

}  // namespace atlas
