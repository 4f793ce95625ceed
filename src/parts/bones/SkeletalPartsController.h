// The page of a bone's parts. The bone wears the parts of one kind in their colours; one is chosen in the list, by its
// pin or on the bone, and the body turns to it.
#pragma once

#include "parts/AreaPage.h"
#include "parts/ISkeletalPartsPage.h"
#include "parts/bones/SkeletalPartsTableViewController.h"

namespace atlas {

class SkeletalPartsController : public AreaPage, public ISkeletalPartsPage {
public:
    engine::Ref<SkeletalPartsTableViewController> tableViewController;

    void Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent,
              std::function<void()> onCompletionFinished) override;
    void Select(const ModelObjectPtr& modelObject) override { Show(modelObject, nullptr, nullptr); }
    void Select(const PartOnSide& picked, bool isClickedByUser) override { SetSelected(picked, isClickedByUser); }
    void Close(bool deactivatePanel) override;

    CoverType CurrentCoverType() const override { return _coverType; }
    // The bone shows this kind, and no part is chosen.
    void SwitchCoverType(CoverType coverType) override;
    // Only tells the listeners.
    void ChangeCoverTypeShown(CoverType coverType);
    // Chooses the part; the chosen one is chosen no more.
    void DidSelectRow(const SkeletalPartPtr& part) override;
    void FinishColorSelection(bool /*success*/) { Render(false); }
    // The mean of the normals at the corners of the triangle that was hit; zero without one.
    static engine::Vector3 CalculateSurfaceHitNormal(const engine::MeshHit& hit);

    BOOST_DESCRIBE_CLASS(SkeletalPartsController, (AreaPage), (tableViewController), (), ())

protected:
    void OnOutsideObjectClicked() override { SetSelected({nullptr}, false); }
    void Reload() override;
    bool TakesColor(const SkeletalPartHierarchy& part) const override;
    bool SelectingPartCatcher(SkeletalPartHierarchy& part, const engine::MeshHit& hit) override;

private:
    bool Lists(CoverType kind) const;
    void SetupModels();
    void SetupTable();
    void Render(bool forceReloadPins);
    void SetSelected(const PartOnSide& picked, bool isClickedOnBody);
    void Deselect();
    void Choose(const PartOnSide& picked);
    void ChooseAgain(const SkeletalPartPtr& part, bool isClickedOnBody);
    void Display(SpecialSelection display, const PartOnSide& picked = {nullptr});

    CoverType _coverType = CoverType::Part;
    MemberPartPtr _shownPart;  // what was chosen on the bone when the page last looked
};

}  // namespace atlas
