#include "annotation/Annotations.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/lines/HelpLines.h"
#include "annotation/pictures/InsertImageManager.h"

namespace atlas::Annotations {

bool AreThereAny() {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return LabelManager::Instance().LabelCount() > 0 || (pictures && pictures->ImageCount() > 0);
}

void DeleteAll() {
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
