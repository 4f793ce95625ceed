/*
 * Feeds the two rows of tabs in the info panel and its learning button. Setup takes one structure
 * and hands out the listeners; RenderSkeletalActionButtons then lets the rows take turns by page
 * and passes both of them the state to draw. Subclasses can change the turns by overriding
 * ShowRows, with HasParts as the answer kept from Setup.
 */
#include "info/actions/SkeletalActionButtons.h"

#include "body/model/BodyModelManager.h"
#include "engine/ui/Button.h"
#include "pages/rows/RowSystems.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalActionButtons);

namespace {

void OpenLearning() {
    UIStateManager::Instance().ChangeLearningPanelState(
        {.IsOpened = true, .CurrentModelObjects = Share(BodyModelManager::Instance().GetCurrentlySelectedObjects())});
}

}  // namespace

void SkeletalActionButtons::Setup(const ModelObject& modelObject, const InfoPages& availableInfoTypes,
                                  const SkeletalPanelActionButtons::PageListener& onPageClicked,
                                  SkeletalPartsActionButtons::CoverTypeListener onCoverTypeClicked) {
    _hasParts = std::count(availableInfoTypes.begin(), availableInfoTypes.end(), InfoPanelContentType::Landmarks) > 0;
    PanelActionButtons->Setup(availableInfoTypes, onPageClicked);
    // A structure that is no bone leaves the parts row as its last Setup made it. The lambda
    // copies onPageClicked, since the reference may not outlive this call.
    if (IsBone(modelObject))
        PartsActionButtons->Setup(modelObject, std::move(onCoverTypeClicked),
                                  [onPageClicked] { onPageClicked(InfoPanelContentType::Brief); });
    BindClick(_learningButton, this, &OpenLearning);
    // Hidden where the structure has no chapter system.
    SetActive(_learningButton.Get(), ChapterSystemOf(modelObject) != nullptr);
}

void SkeletalActionButtons::RenderSkeletalActionButtons(InfoPanelContentType currentInfoType,
                                                        CoverType currentCoverType, bool hasContent) {
    ShowRows(currentInfoType);
    PanelActionButtons->Render(currentInfoType, hasContent);
    PartsActionButtons->Render(currentCoverType, hasContent);
}

void SkeletalActionButtons::ShowRows(InfoPanelContentType currentInfoType) {
    PanelActionButtons->SetShown(currentInfoType != InfoPanelContentType::Landmarks);
    PartsActionButtons->SetShown(currentInfoType == InfoPanelContentType::Landmarks);
}

}  // namespace atlas
