/*
 * Treats labels, pictures and pins as one set, so that Home, bookmarks and menus need not know the
 * separate managers. Clearing and restoring both start a slide in SlideFit, change the contents
 * through the managers, and end in BringIntoSight, which fits the slide and then tells the body
 * systems whether to give way. The label manager and SlideFit are taken to be there; the other
 * managers may be missing from a scene, and their step is then left out.
 */
#include "annotation/Annotations.h"

#include "annotation/SlideFit.h"
#include "annotation/labels/LabelManager.h"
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

std::vector<LabelView*> Labels() { return LabelManager::Instance().ShownLabels(); }

bool HasPictureAt(const engine::Rect& place) {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return pictures && std::ranges::any_of(pictures->Items(), [&](const InsertImageView* picture) {
               return picture->GetNode()->Rect()->WorldRect().Overlaps(place);
           });
}

}  // namespace

bool AreThereAny() {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return LabelManager::Instance().LabelCount() > 0 || (pictures && pictures->ImageCount() > 0);
}

// The owner's old listeners are removed first, so calling this again replaces them and no change
// is reported twice. The callback is copied into the label listener, which drops the container it
// is handed. Without a picture manager only the labels are watched.
void Watch(const engine::Object* owner, const std::function<void()>& onChanged) {
    LabelManager::Instance().OnModelChanged.RemoveAllOf(owner);
    LabelManager::Instance().OnModelChanged.Add(owner, [onChanged](const LabelsContainerPtr&) { onChanged(); });
    InsertImageManager* pictures = InsertImageManager::Instance();
    if (!pictures) return;
    pictures->OnImagesUpdated.RemoveAllOf(owner);
    pictures->OnImagesUpdated.Add(owner, onChanged);
}

void DeleteAll() {
    // A label that is still being placed is discarded before the pins and labels are reset.
    if (PinLabelController* placing = PinLabelController::Instance()) placing->Discard();
    if (PinManager* pins = PinManager::Instance()) pins->Reset();
    LabelManager::Instance().Reset();
    if (InsertImageManager* pictures = InsertImageManager::Instance()) pictures->DeleteAll();
    BringIntoSight();
}

void ResetForHome() {
    ShowAll();
    // The slide has to begin for the present window before DeleteAll, because that ends by fitting
    // it.
    SlideFit::Instance().Begin(SlideWindow::Present());
    DeleteAll();
    if (HelpLines* helpLines = HelpLines::Instance()) helpLines->ResetPosition();
}

// Labels and pictures are set up between Begin and OpenAsIn, so the slide opens with its panels
// already there. The pins follow, and only then is everything fitted.
void SetupFromBookmark(const Bookmark& bookmark) {
    InsertImageManager* pictures = InsertImageManager::Instance();
    if (!pictures) return;  // a scene without the tools
    ShowAll();
    SlideFit::Instance().Begin(SlideWindow::Of(bookmark));
    LabelManager::Instance().SetupFromBookmark(bookmark);
    pictures->SetupFromBookmark(bookmark);
    SlideFit::Instance().OpenAsIn(bookmark);
    if (PinManager* pins = PinManager::Instance()) pins->SetupFromBookmark(bookmark);
    BringIntoSight();
    // Hiding comes last, since ShowAll above would undo it. A bookmark without an arrangement
    // leaves the tools shown.
    if (bookmark.arrangement && bookmark.arrangement->areNotesHidden)
        if (HideToolsIsolation* tools = HideToolsIsolation::Instance()) tools->HideTools();
}

void BringIntoSight() {
    // Fitting can move the panels, so it comes before their rectangles are compared with the place
    // of the body systems.
    SlideFit::Instance().Fit();
    BodySystemPanelController* systems = BodySystemPanelController::Instance();
    if (!systems) return;
    const engine::Rect place = systems->ExpandedPlace();
    const auto isThere = [&](const LabelView* label) {
        if (label->GetNode()->Rect()->WorldRect().Overlaps(place)) return true;
        // A label without an anchor on the model points at nothing there, so only its own
        // rectangle counts.
        if (!label->ModelAnchor()) return false;
        // The point gets 16 pixels of air on each side: a target at (100, 200) counts as the
        // square from (84, 184) to (116, 216).
        const engine::Vector2 target = GlobalState::MainCamera()->WorldToScreen(label->AnchorPoint()), air(16);
        return engine::Rect::FromCorners(target - air, target + air).Overlaps(place);
    };
    // Called with false as well, when nothing lies there, so that the panel hears when the place
    // is free again.
    systems->GiveWay(std::ranges::any_of(Labels(), isThere) || HasPictureAt(place));
}

}  // namespace atlas::Annotations
