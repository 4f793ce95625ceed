/*
 * Finds the part of the screen that is worth a preview and returns it with its longer side at most
 * 640 pixels. OfScene joins the places of shown body objects, labels and pictures into one Extent,
 * adds air and widens it to the shape of a card. Take cuts this frame out of the screenshot where
 * it can; if the frame reaches beyond that, the camera draws it anew.
 */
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
#include "engine/render/CanvasPainter.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/isolation/HideToolsIsolation.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {

struct Extent {
    // Starts inverted, so that the first point sets both ends and an empty extent can be told by
    // high lying below low.
    Vector2 low{engine::Infinity}, high{-engine::Infinity};

    void Add(Vector2 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    void Add(const Rect& place) {
        Add(place.Min());
        Add(place.Max());
    }
    // What of the box is on the screen.
    void Add(const engine::Bounds& box, const engine::Camera& camera) {
        Extent seen;
        for (int corner = 0; corner < 8; ++corner) {
            // The three bits pick the corner: 5 is 101 in binary and gives (1, 0, 1), so the
            // greatest x and z and the least y.
            const Vector3 share(corner & 1, corner >> 1 & 1, corner >> 2);
            const Vector3 place = camera.WorldToScreen(glm::mix(box.Min(), box.Max(), share));
            // A point behind the camera would be projected to a misleading place.
            if (place.z > 0) seen.Add(Vector2(place));
        }
        // A box that lies wholly off the screen ends up inverted: x from -50 to -10 becomes 0 to
        // -10, and the test below drops it.
        seen = {glm::max(seen.low, 0.0f), glm::min(seen.high, camera.PixelSize())};
        if (glm::all(glm::greaterThan(seen.high, seen.low))) Add(Rect::FromCorners(seen.low, seen.high));
    }
};

constexpr float CardShape = 1.6f;   // its width is so many times its height
constexpr float LargestSide = 640;  // of a preview, in pixels

void AddNotes(Extent& extent) {
    const HideToolsIsolation* tools = HideToolsIsolation::Instance();
    if (tools && !tools->AreSeen()) return;
    for (const LabelView* label : LabelManager::Instance().ShownLabels())
        extent.Add(label->GetNode()->Rect()->WorldRect());
    const InsertImageManager* pictures = InsertImageManager::Instance();
    for (const InsertImageView* picture : pictures ? pictures->Items() : std::vector<InsertImageView*>())
        extent.Add(picture->GetNode()->Rect()->WorldRect());
}

// As much more as a card shows around it: of the screen as far as that reaches, and beyond it only then.
Rect InShapeOfCard(const Extent& extent, Vector2 screen) {
    const Vector2 seen = extent.high - extent.low;
    // Grows one side and shrinks none: 100 x 200 becomes 320 x 200, and 320 x 100 becomes 320 x
    // 200.
    const Vector2 size = glm::max(seen, Vector2(seen.y * CardShape, seen.x / CardShape));
    const Vector2 room = screen - size;
    // Centres the frame, then pushes it onto the screen. On a width of 1000, an extent from 0 to
    // 100 in a frame of 320 would start at -110 and starts at 0. On a width of 300 the room is
    // -20, so the start lies between -20 and 0 and the frame covers the full width.
    const Vector2 corner =
        glm::clamp((extent.low + extent.high - size) / 2.0f, glm::min(room, 0.0f), glm::max(room, 0.0f));
    return Rect::FromCorners(corner, corner + size);
}

engine::Image AsLargeAsPreviews(const engine::Image& picture) {
    // 1280 x 800 gives 0.5 and so 640 x 400; smaller pictures are not enlarged.
    const float factor = LargestSide / static_cast<float>(std::max(picture.Width(), picture.Height()));
    if (factor >= 1) return picture;
    const glm::ivec2 size = glm::max(glm::ivec2(glm::round(Vector2(picture.Width(), picture.Height()) * factor)), 1);
    return picture.ResizedBilinear(size.x, size.y);
}

// What the camera would show in a window of this frame, with the labels and pictures of the screen in their places.
engine::Image Drawn(const Rect& frame, engine::Camera& camera) {
    // Draws at up to twice the final size, which Take then scales down: 2000 x 1250 is drawn as
    // 1280 x 800.
    const float factor = std::min(2 * LargestSide / std::max(frame.width, frame.height), 1.0f);
    const glm::ivec2 size = glm::max(glm::ivec2(glm::round(frame.Size() * factor)), 1);
    const auto target = engine::RenderTarget::Temporary(size.x, size.y, {.alpha = false});
    // The size of a screen pixel at distance 1, which has to be worked out before the field of
    // view changes.
    const float fieldOfView = camera.FieldOfView(), unitsPerPixel = 2 * camera.HalfHeight(1) / camera.PixelSize().y;
    const engine::Lens lens = camera.GetLens();
    // Shifts the lens instead of turning the camera, so the perspective stays that of the screen.
    // A centred frame as high as the screen would get no extra shift and the same field of view.
    camera.SetLens({lens.shift + (frame.Center() - camera.PixelSize() / 2.0f) * unitsPerPixel});
    camera.SetFieldOfView(2 * glm::degrees(std::atan(frame.height / 2 * unitsPerPixel)));
    camera.DrawInto(target);
    camera.SetFieldOfView(fieldOfView);
    camera.SetLens(lens);
    engine::CanvasPainter::DrawOver(*target, frame);
    return target->Pixels();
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
    // With nothing shown the extent is still inverted, and the whole screen becomes the frame, as
    // it does for an extent of no more than a pixel in either direction.
    if (!glm::all(glm::greaterThan(extent.high, extent.low + 1.0f))) return {0, 0, screen.x, screen.y};
    return InShapeOfCard(extent, screen);
}

engine::Image PreviewFrame::Cut(const engine::Image& screen, const Rect& frame) {
    const glm::ivec2 corner(frame.Min()), size = glm::max(glm::ivec2(frame.Size()), 1);
    return AsLargeAsPreviews(screen.Crop(corner.x, corner.y, size.x, size.y));
}

engine::Image PreviewFrame::Take(const engine::Image& screen) {
    const Rect frame = OfScene();
    engine::Camera* camera = GlobalState::MainCamera();
    const bool isOnScreen = frame.x >= 0 && frame.y >= 0 && frame.Max().x <= static_cast<float>(screen.Width()) &&
                            frame.Max().y <= static_cast<float>(screen.Height());
    return isOnScreen || !camera ? Cut(screen, frame) : AsLargeAsPreviews(Drawn(frame, *camera));
}

}  // namespace atlas
