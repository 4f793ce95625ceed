#include "bookmarks/editing/PreviewFrame.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/isolation/HideToolsIsolation.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {

struct Extent {
    Vector2 low{engine::Infinity}, high{-engine::Infinity};

    void Add(Vector2 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    void Add(const Rect& place) {
        Add(place.Min());
        Add(place.Max());
    }
    // Of what lies before the camera.
    void Add(const engine::Bounds& box, const engine::Camera& camera) {
        for (int corner = 0; corner < 8; ++corner) {
            const Vector3 share(corner & 1, corner >> 1 & 1, corner >> 2);
            const Vector3 place = camera.WorldToScreen(glm::mix(box.Min(), box.Max(), share));
            if (place.z > 0) Add(Vector2(place));
        }
    }
};

void AddNotes(Extent& extent) {
    const HideToolsIsolation* tools = HideToolsIsolation::Instance();
    if (tools && !tools->AreSeen()) return;
    for (const LabelView* label : LabelManager::Instance().ShownLabels())
        extent.Add(label->GetNode()->Rect()->WorldRect());
    const InsertImageManager* pictures = InsertImageManager::Instance();
    for (const InsertImageView* picture : pictures ? pictures->Items() : std::vector<InsertImageView*>())
        extent.Add(picture->GetNode()->Rect()->WorldRect());
}

constexpr float CardShape = 1.6f;  // its width is so many times its height

// What is wider than a card takes along what lies above and below it, within a square around the screen's middle.
Extent Heightened(Extent extent, Vector2 screen) {
    const float half = (extent.high.x - extent.low.x) / 2 / CardShape, reach = std::max(screen.x, screen.y) / 2;
    if (extent.high.y - extent.low.y >= 2 * half) return extent;
    const float middle = std::clamp((extent.low.y + extent.high.y) / 2, screen.y / 2 - reach + half,
                                    std::max(screen.y / 2 + reach - half, screen.y / 2 - reach + half));
    return {{extent.low.x, middle - half}, {extent.high.x, middle + half}};
}

// What such a square has at the left and below the screen.
glm::ivec2 BesideScreen(const engine::Image& screen) {
    const glm::ivec2 size(screen.Width(), screen.Height());
    return (std::max(size.x, size.y) - size) / 2;
}

// A square as wide as the screen, or as high, with the same things in the same places.
engine::Image WithSurroundings(const engine::Image& screen, engine::Camera& camera) {
    constexpr int LargestSide = 1280;
    const int side = std::max(screen.Width(), screen.Height()), drawn = std::min(side, LargestSide);
    const auto target = engine::RenderTarget::Temporary(drawn, drawn, {.alpha = false});
    const float fieldOfView = camera.FieldOfView();
    camera.SetFieldOfView(2 * glm::degrees(std::atan(camera.HalfHeight(1) * std::max(camera.Aspect(), 1.0f))));
    camera.DrawInto(target);
    camera.SetFieldOfView(fieldOfView);
    engine::Image square = target->Pixels().ResizedBilinear(side, side);
    const glm::ivec2 corner = BesideScreen(screen);
    for (int row = 0; row < screen.Height(); ++row) {
        const auto first = screen.Pixels().begin() + std::ptrdiff_t{row} * screen.Width();
        std::copy_n(first, screen.Width(), square.Pixels().begin() + std::ptrdiff_t{corner.y + row} * side + corner.x);
    }
    return square;
}

// What is narrower takes along its surroundings at both sides, within the same square.
Extent Widened(Extent extent, Vector2 screen) {
    const float reach = std::max(screen.x, screen.y) / 2, middle = (extent.low.x + extent.high.x) / 2;
    const float half =
        std::min(CardShape * (extent.high.y - extent.low.y) / 2, reach - std::abs(middle - screen.x / 2));
    extent.low.x = std::min(extent.low.x, middle - half);
    extent.high.x = std::max(extent.high.x, middle + half);
    return extent;
}

}  // namespace

Rect PreviewFrame::OfScene() {
    constexpr float ShareOfAir = 0.06f;
    const Vector2 screen = engine::Device::ScreenSize();
    Extent extent;
    if (const engine::Camera* camera = GlobalState::MainCamera())
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && Sight::Shows(*object))
                extent.Add(ObjectZoomer::GetBounds({object}), *camera);
    AddNotes(extent);
    const Vector2 air = ShareOfAir * (extent.high - extent.low);
    extent = {glm::max(extent.low - air, Vector2(0)), glm::min(extent.high + air, screen)};
    if (!glm::all(glm::greaterThan(extent.high, extent.low + 1.0f))) return {0, 0, screen.x, screen.y};
    extent = Heightened(Widened(extent, screen), screen);
    return Rect::FromCorners(extent.low, extent.high);
}

engine::Image PreviewFrame::Cut(const engine::Image& screen, const Rect& frame) {
    constexpr float LargestSide = 640;
    const glm::ivec2 corner(frame.Min()), size = glm::max(glm::ivec2(frame.Size()), 1);
    engine::Image cut = screen.Crop(corner.x, corner.y, size.x, size.y);
    const float factor = LargestSide / static_cast<float>(std::max(size.x, size.y));
    if (factor >= 1) return cut;
    const glm::ivec2 smaller = glm::max(glm::ivec2(glm::round(Vector2(size) * factor)), 1);
    return cut.ResizedBilinear(smaller.x, smaller.y);
}

engine::Image PreviewFrame::Take(const engine::Image& screen) {
    Rect frame = OfScene();
    engine::Camera* camera = GlobalState::MainCamera();
    const Vector2 size(screen.Width(), screen.Height());
    const bool isOnScreen = frame.x >= 0 && frame.y >= 0 && frame.Max().x <= size.x && frame.Max().y <= size.y;
    if (isOnScreen || !camera) return Cut(screen, frame);
    const glm::ivec2 corner = BesideScreen(screen);
    frame.x += static_cast<float>(corner.x);
    frame.y += static_cast<float>(corner.y);
    return Cut(WithSurroundings(screen, *camera), frame);
}

}  // namespace atlas
