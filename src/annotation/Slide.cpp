#include "annotation/Slide.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/StoredVector.h"
#include "engine/app/Device.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectTransform.h"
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
        const float stored = bookmark.arrangement->labelScale, scale = stored > 0.5f && stored < 1 ? stored : 1;
        if (usable(bookmark.arrangement->canvas)) return {screen, bookmark.arrangement->canvas.GetVector2(), scale};
        const auto* scaler = MainCanvasNode()->Get<engine::CanvasScaler>();
        return {screen, screen / (scaler ? scaler->FactorFor(screen) : 1), scale};
    }
    const SlideWindow present = Present();
    const auto isBeyond = [&](const Bookmark::LabelState& label) {
        const std::optional<Vector2> place = UsableVector(label.position);
        const Vector2 size = UsableVector(label.size).value_or(Vector2(0)), half = present.canvas / 2.0f;
        return place &&
               (place->x < -half.x || place->x + size.x > half.x || place->y > half.y || place->y - size.y < -half.y);
    };
    return std::ranges::any_of(bookmark.labelStates, isBeyond) ? SlideWindow{Usual, Usual} : present;
}

bool SlideWindow::HasRoomFor(const SlideWindow& other) const {
    return glm::all(glm::greaterThanEqual(canvas + 0.5f, other.canvas));
}

bool MadeEarlier::operator()(const ArrangedPanel* one, const ArrangedPanel* other) const {
    return one->Number() < other->Number();
}

}  // namespace atlas
