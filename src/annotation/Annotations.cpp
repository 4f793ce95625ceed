#include "annotation/Annotations.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/lines/HelpLines.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pins/PinLabelController.h"
#include "annotation/pins/PinManager.h"

namespace atlas::Annotations {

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
}

void ResetForHome() {
    DeleteAll();
    if (HelpLines* helpLines = HelpLines::Instance()) helpLines->ResetPosition();
}

void SetupFromBookmark(const Bookmark& bookmark) {
    InsertImageManager* pictures = InsertImageManager::Instance();
    if (!pictures) return;  // a scene without the tools
    LabelManager::Instance().SetupFromBookmark(bookmark);
    pictures->SetupFromBookmark(bookmark);
}

}  // namespace atlas::Annotations
