// The page of origins and insertions: of a bone, the muscles that are attached to it; of a muscle, the bones. The
// isolated bones wear the listed areas in their colours; a picked one is shown alone.
#pragma once

#include "pages/IControllerContentPanel.h"
#include "pages/IPartChoices.h"
#include "parts/AreaPage.h"
#include "parts/attachments/IOTableViewController.h"

namespace atlas {

class IOController : public AreaPage, public IControllerContentPanel, public IPartChoices {
public:
    engine::Ref<IOTableViewController> tableViewController;

    void Show(const ModelObjectPtr& modelObject, const ContentPtr& area,
              std::function<void()> onCompletionFinished) override;
    void Select(const ModelObjectPtr& modelObject) override { Show(modelObject, nullptr, nullptr); }
    // What is none of the page's rows is passed over.
    void Select(const PartOnSide& picked, bool isClickedByUser) override;
    void Close(bool deactivatePanel) override;

    void DidSelectRow(const SkeletalPartPtr& part) override { Select(part, false); }
    // The first isolated bone that has a picked area, and that area; null when there is none.
    static ModelObjectPtr GetBoneOfSelectedPart();
    static SkeletalPartPtr GetSelectedPart();

    BOOST_DESCRIBE_CLASS(IOController, (AreaPage), (tableViewController), (), ())

protected:
    void OnOutsideObjectClicked() override;
    void Reload() override;
    void OnEditingBegins() override;
    SkeletalPartPtr Chosen() const override { return _lastSelected; }
    bool SelectingPartCatcher(SkeletalPartHierarchy& part, const engine::MeshHit& hit) override;

private:
    void FadePageMuscle();
    void Render(bool forceReloadPins);
    void SetSelected(const HierarchyIOPtr& area, bool isClickedOnBody);
    void ShowPicked(const HierarchyIOPtr& area);
    void ClearPick();
    void SetSelectionInIsolated(const SkeletalPartPtr& part, SpecialSelection display);
    std::vector<engine::Color> ColorsOn(const ModelObject& bone) const;

    HierarchyIOList _hierarchyIOs;
    SkeletalPartPtr _lastSelected;  // also an area that no bone can show
    FadedMuscles _pageMuscle;
};

}  // namespace atlas
