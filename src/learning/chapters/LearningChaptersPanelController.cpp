/*
 * Fills a table with the subgroups of the skeleton and opens the chapter of the one that is
 * tapped. The panel follows its UI flag, and each opening reads the groups afresh. A tap looks up
 * a bone for the row, hands it to LearningCore and then asks the UI state to close the panel.
 */
#include "learning/chapters/LearningChaptersPanelController.h"

#include "body/model/BodyModelManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/registry/SkeletalHierarchy.h"
#include "engine/base/Log.h"
#include "learning/hosts/LearningCore.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(LearningChapterCell);
REGISTER_CLASS(LearningChaptersPanelController);

namespace {

SkeletalHierarchy& Skeleton() { return HierarchyWrapper::Instance().GetSkeletalHierarchy(); }
void CloseChapters() { UIStateManager::Instance().ChangeLearningChaptersPanelState(false); }

ModelObjectPtr FirstBoneOf(const SkeletalPartHierarchy& chapter) {
    // The first bone row of the subgroup settles it; later ones are not tried.
    for (const SkeletalPartPtr& row : Skeleton().GetPartsAndSurfacesPerMainGroup(chapter.MainGroup))
        if (row->EnumCoverType() == SkeletalPartHierarchy::CoverType::Bone && row->SubGroup == chapter.SubGroup)
            return BodyModelManager::Instance().FindBy(row->ModelObjectId());
    return nullptr;
}

}  // namespace

void LearningChaptersPanelController::Initialize() {
    BindClick(_closeButton, this, &CloseChapters);
    FollowFlag(this, UIFlag::IsLearningChaptersOpen, [this](bool isOpen) {
        SetShown(isOpen);
        if (isOpen) Render();
    });
}

void LearningChaptersPanelController::Render() {
    // Filled before Reload, as the callbacks below read it by index.
    _chapters = Skeleton().GetSubGroups();
    _tableView->cellCountForTableView = [this](TableView&) { return static_cast<int>(_chapters.size()); };
    _tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int index) {
        const SkeletalPartPtr chapter = _chapters.at(static_cast<std::size_t>(index));
        const auto& row = static_cast<LearningChapterCell&>(cell);
        SetText(row.Title, chapter->DecoratedName());
        // The lambda holds the chapter itself, not its index, so it stays right when _chapters is
        // replaced.
        BindClick(row.Button, this, [this, chapter] { OpenChapter(*chapter); });
    };
    _tableView->Reload(true, true);
}

void LearningChaptersPanelController::OpenChapter(const SkeletalPartHierarchy& chapter) {
    engine::LogInfo("Clicked on a main group " + chapter.DecoratedName());
    const ModelObjectPtr bone = FirstBoneOf(chapter);
    // Without a bone the panel stays open for another choice.
    if (!bone) return;
    LearningCore::Instance()->OpenChapterOf(bone);
    Delay(0, &CloseChapters);
}

}  // namespace atlas
