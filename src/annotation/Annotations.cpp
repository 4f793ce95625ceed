#include "annotation/Annotations.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/lines/HelpLines.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "annotation/pins/PinLabelController.h"
#include "annotation/pins/PinManager.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/isolation/HideToolsIsolation.h"

namespace atlas::Annotations {

namespace {

// The user may have hidden them by the menu or by a key.
void ShowAll() {
    if (HideToolsIsolation* hidden = HideToolsIsolation::Instance()) hidden->ShowTools();
}

std::vector<LabelView*> Labels() { return LabelManager::Instance().GetAllLabels(); }

// A slide from a wider window shows less of the body here, and the labels of what lies beyond would be gone.
void ShowWhatLabelsPointAt() {
    std::vector<engine::Vector3> points;
    for (const LabelView* label : Labels())
        if (label->ModelAnchor() && !label->ModelAnchor()->IsHidden()) points.push_back(label->AnchorPoint());
    ObjectZoomer::KeepInPicture(points);
}

// What the slide showed of them, in a window that was about so wide.
std::vector<engine::Vector3> PlacesOfWhatLabelsName() {
    constexpr float Aspect = 1.5f;
    const engine::Camera& camera = *GlobalState::MainCamera();
    const engine::Vector3 eye = camera.GetNode()->Position();
    std::vector<engine::Vector3> places;
    for (const LabelView* label : Labels()) {
        if (!label->ModelAnchor() || label->ModelAnchor()->IsHidden()) continue;
        const engine::Bounds bounds = ObjectZoomer::GetBounds({label->ModelAnchor()});
        const float half = std::abs(eye.z - bounds.center.z) * std::tan(glm::radians(camera.FieldOfView()) / 2);
        const engine::Vector3 most(half * Aspect, half, engine::Infinity);
        places.push_back(glm::clamp(bounds.Min(), eye - most, eye + most));
        places.push_back(glm::clamp(bounds.Max(), eye - most, eye + most));
    }
    return places;
}

// Adds it unless one of the others contains it, and drops those that it contains.
void AddLargest(std::vector<engine::Rect>& parts, const engine::Rect& part) {
    const auto contains = [](const engine::Rect& outer, const engine::Rect& inner) {
        return glm::all(glm::lessThanEqual(outer.Min(), inner.Min())) &&
               glm::all(glm::greaterThanEqual(outer.Max(), inner.Max()));
    };
    if (std::ranges::any_of(parts, [&](const engine::Rect& other) { return contains(other, part); })) return;
    std::erase_if(parts, [&](const engine::Rect& other) { return contains(part, other); });
    parts.push_back(part);
}

// The largest rectangles without any label, as far as they are worth looking into. They overlap.
std::vector<engine::Rect> PartsWithoutLabels() {
    const engine::Vector2 screen = engine::Device::ScreenSize(), least = screen / 5.0f;
    std::vector<engine::Rect> parts{{0, 0, screen.x, screen.y}};
    for (const LabelView* label : Labels()) {
        const engine::Rect box = label->GetNode()->Rect()->WorldRect();
        for (const engine::Rect& part : std::exchange(parts, {})) {
            const engine::Vector2 low = part.Min(), high = part.Max();
            std::vector<engine::Rect> rest{part};
            if (part.Overlaps(box))
                rest = {engine::Rect::FromCorners(low, {box.x, high.y}),
                        engine::Rect::FromCorners({box.Max().x, low.y}, high),
                        engine::Rect::FromCorners(low, {high.x, box.y}),
                        engine::Rect::FromCorners({low.x, box.Max().y}, high)};
            for (const engine::Rect& free : rest)
                if (free.width >= least.x && free.height >= least.y) AddLargest(parts, free);
        }
    }
    return parts;
}

bool HasPictureAt(const engine::Rect& place) {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    for (int i = 0; pictures && i < pictures->ImageCount(); ++i)
        if (pictures->Item(i)->GetNode()->Rect()->WorldRect().Overlaps(place)) return true;
    return false;
}

}  // namespace

bool AreThereAny() {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return LabelManager::Instance().LabelCount() > 0 || (pictures && pictures->ImageCount() > 0);
}

void Watch(const engine::Object* owner, const std::function<void()>& onChanged) {
    LabelManager::Instance().OnModelChanged.RemoveAllOf(owner);
    LabelManager::Instance().OnModelChanged.Add(owner, [onChanged](const LabelsContainerPtr&) { onChanged(); });
    InsertImageManager* pictures = InsertImageManager::Instance();
    if (!pictures) return;
    pictures->OnImagesUpdated.RemoveAllOf(owner);
    pictures->OnImagesUpdated.Add(owner, onChanged);
}

void DeleteAll() {
    if (PinLabelController* placing = PinLabelController::Instance()) placing->Discard();
    if (PinManager* pins = PinManager::Instance()) pins->Reset();
    LabelManager::Instance().Reset();
    if (InsertImageManager* pictures = InsertImageManager::Instance()) pictures->DeleteAll();
    BringIntoSight();
}

void ResetForHome() {
    ShowAll();
    DeleteAll();
    if (HelpLines* helpLines = HelpLines::Instance()) helpLines->ResetPosition();
}

void SetupFromBookmark(const Bookmark& bookmark) {
    InsertImageManager* pictures = InsertImageManager::Instance();
    if (!pictures) return;  // a scene without the tools
    ShowAll();
    LabelManager::Instance().SetupFromBookmark(bookmark);
    pictures->SetupFromBookmark(bookmark);
    const bool isFromWiderWindow = !std::ranges::all_of(Labels(), &LabelView::IsOnCanvas);
    if (isFromWiderWindow) ShowWhatLabelsPointAt();
    BringIntoSight();
    // On a phone the labels would lie over what they name.
    if (isFromWiderWindow && GlobalState::IsPhone())
        ObjectZoomer::MoveInto(PartsWithoutLabels(), PlacesOfWhatLabelsName());
}

void BringIntoSight() {
    if (LabelToolsPanelController* labels = LabelToolsPanelController::Instance()) labels->BringIntoSight();
    BodySystemPanelController* systems = BodySystemPanelController::Instance();
    if (!systems) return;
    const engine::Rect place = systems->ExpandedPlace();
    const auto isThere = [&](const LabelView* label) {
        if (label->GetNode()->Rect()->WorldRect().Overlaps(place)) return true;
        if (!label->ModelAnchor()) return false;
        const engine::Vector2 target = GlobalState::MainCamera()->WorldToScreen(label->AnchorPoint()), air(16);
        return engine::Rect::FromCorners(target - air, target + air).Overlaps(place);
    };
    systems->GiveWay(std::ranges::any_of(Labels(), isThere) || HasPictureAt(place));
}

}  // namespace atlas::Annotations
