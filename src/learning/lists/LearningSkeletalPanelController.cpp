/*
 * Extends the learning list to bones and their parts, which are shown as a special look of the
 * bone together with pins. The loaded tree and the groups toggled by hand are kept between
 * set-ups, so choosing another bone of the same tree leaves the list in place. A part can be
 * picked by its row, by its pin or on the bone itself; a pin goes through its row, and all three
 * end in `ShowPart`, which sets the look before rows are lit by it. `ClearSpecial` takes look and
 * pins away again and works on the structures shown at that moment.
 */
#include "learning/lists/LearningSkeletalPanelController.h"

#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "body/model/CoverTypes.h"
#include "common/EnumExtensions.h"
#include "common/GlobalState.h"
#include "common/InputBlock.h"
#include "engine/base/Log.h"
#include "info/InfoPanelContentController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/Selector.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(LearningSkeletalPanelController);

using CoverType = SkeletalPartHierarchy::CoverType;
using SkeletalRows::PartOf;

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// The cast is unchecked: the content of the row must be a `SkeletalPartHierarchy`.
SkeletalPartPtr PartPtrOf(const LearningCellModel& row) {
    return std::static_pointer_cast<SkeletalPartHierarchy>(row.TreeNode->Content());
}

bool IsBoneOrGroup(const LearningCellModel& row) {
    return PartOf(row).EnumCoverType() == CoverType::Bone || PartOf(row).EnumCoverType() == CoverType::Parent;
}

// A row of a bone is lit only while the first selected structure has its default look, so it goes
// dark as soon as a part is shown and the part's row lights up. Parts are compared by address: the
// part on the bone must be the very object that the row holds. A foramen shown as such needs no
// matching id; other parts need the id of the bone as well.
bool IsLitBy(const LearningCellModel& row, const ModelObject& first, const LearningRows::Ids& selectedIds) {
    if (!row.ModelObject) return false;
    const std::string& id = row.ModelObject->ObjectId();
    const CoverType cover = PartOf(row).EnumCoverType();
    if (cover == CoverType::Bone) return first.SpecialType() == SpecialSelection::Default && selectedIds.contains(id);
    if (first.SpecialTypeSkeletalHierarchyPart().get() != &PartOf(row)) return false;
    if (cover == CoverType::Foramen && first.SpecialType() == SpecialSelection::Foramen) return true;
    return first.GetNormalizedObjectId() == id && (first.IsSkeletalSpecialType() || cover == CoverType::Landmark);
}

// Returns how long it takes.
float FocusOnPart(const ModelObjectPtr& bone, const SkeletalPartHierarchy& part, bool wasAlreadyIsolated) {
    // A zero vector means that no position was entered. The camera then stays, and the returned 0
    // keeps the input block from waiting.
    if (part.HitPosition == engine::Vector3(0)) {
        engine::LogError(engine::Format("there is no hti position for the partHierarchy: {0}", part.Latin()));
        return 0;
    }
    return ObjectZoomer().IsolationFocus(bone, part, false, wasAlreadyIsolated, false);
}

// The block is a local of the routine, so it lasts as long as the wait does.
engine::Routine BlockInputFor(float seconds) {
    const InputBlock block("Focusing on a skeletal part/surface", nullptr);
    co_await engine::Seconds(seconds);
}

}  // namespace

void LearningSkeletalPanelController::Open(ILearningHost& host, const RowSystem& system) {
    LearningSinglePanelController::Open(host, system);
    // The selector may keep this action longer than the list lives, so it holds a `Ref` and checks
    // it at each click instead of capturing `this`.
    Body().GetSelector()->ClickedOnSkeletalPartAction = [list = engine::Ref(this)](const ModelObjectPtr& bone,
                                                                                   const PartOnSide& part, bool) {
        if (list) list->ClickedOnSkeletalPartAction(bone, part);
    };
    Delay(0, [this] { TakeOverParts(); });  // when the chapter is set up
}

// Opened from a page of the bone, which still wears that page's colours. Attachments have no rows here.
void LearningSkeletalPanelController::TakeOverParts() {
    // Only an isolated, selected bone that already wears a special look and belongs to this
    // chapter is taken over; in other cases the chapter stays as `Setup` has left it.
    if (!ChapterDisplay::IsIsolated() || Body().SelectedObjects().empty()) return;
    const ModelObjectPtr bone = Body().SelectedObjects().front();
    if (bone->SpecialType() == SpecialSelection::Default || !Contains(_visibleModelObjects, bone)) return;
    InfoPanelContentController::Instance()->Close();  // phones would do it later, and take the new pins along
    const CoverType kind = ConvertCovertType(bone->SpecialType());
    if (kind != CoverType::IO) return ShowPins(bone, kind);
    // Has to precede the rendering: with a special look still on, `IsLitBy` would keep the row of
    // the bone dark and `ColorizeRow` would pass the bone over.
    ClearSpecial();
    RenderModelSelectionChanged({bone});
    _tableView->Refresh(true);
}

// The action goes first, so that no click on a part reaches a list that is being taken down.
// Without `_loadedTree` the next chapter counts as new, even for the same bone.
void LearningSkeletalPanelController::Close() {
    Body().GetSelector()->ClickedOnSkeletalPartAction = nullptr;
    ClearSpecial();
    _loadedTree = nullptr;
    LearningSinglePanelController::Close();
}

// --- the chapter ---

LearningSinglePanelController::Chapter LearningSkeletalPanelController::CreateChapter(const ModelObjectPtr& bone) {
    // The tree is loaded again only if it does not contain the bone. The rows are made anew in
    // both cases, since they depend on the bone and on the toggled groups.
    const bool isNew = !_loadedTree || !SkeletalRows::FindBone(*_loadedTree, *bone);
    if (isNew) {
        // Must happen here, while `_visibleModelObjects` still lists the bones of the old chapter.
        // The toggled names go too, as they belong to the old tree.
        ClearSpecial();
        _loadedTree = SkeletalPartsTree::GetTreeForModelObject(*bone, false);
        _forcedParents.clear();
    }
    return {SkeletalRows::Of(*_loadedTree, *bone, _forcedParents), isNew};
}

// A bone has several rows, and all its parts name it.
std::map<std::string, LearningCellModelPtr> LearningSkeletalPanelController::MapModelObjectIds() const {
    // `emplace` keeps the first entry for an id. If rows 0, 4 and 5 name the same bone, the map
    // leads to row 0.
    std::map<std::string, LearningCellModelPtr> rowOfId;
    for (const LearningCellModelPtr& row : _allCellModels)
        if (row->ModelObject) rowOfId.emplace(row->ModelObject->ObjectId(), row);
    return rowOfId;
}

ModelObjectPtr LearningSkeletalPanelController::StandIn(const ModelObjectPtr& rowObject,
                                                        const ModelObject& bone) const {
    return LearningRows::GetRelatedObject(rowObject->ObjectId(), bone.IsCloned());
}

// The row of the group names them.
std::vector<std::string> LearningSkeletalPanelController::Companions() const {
    std::vector<std::string> ids;
    // There is no tree before the first chapter is made, and then there are no companions.
    if (!_loadedTree) return ids;
    for (const TreePtr<TreeNode>& node : _loadedTree->GetFlattenList()) {
        const auto* row = dynamic_cast<const SkeletalPartHierarchy*>(node->Content().get());
        if (!row || row->EnumCoverType() != CoverType::Parent) continue;
        const std::vector<std::string>& named = row->GetExternalObjectsNormalized();
        ids.insert(ids.end(), named.begin(), named.end());
    }
    return ids;
}

// --- following the selection ---

void LearningSkeletalPanelController::HighlightRows(const ModelObjectList& selection) {
    // Parts are judged by the first selected structure only, while bones are matched with the
    // whole selection. An empty selection puts out all rows.
    const Ids ids = LearningRows::NormalizedIds(selection);
    for (const LearningCellModelPtr& row : _allCellModels)
        row->IsHighlighted = !selection.empty() && IsLitBy(*row, *selection.front(), ids);
}

void LearningSkeletalPanelController::ColorizeRow(const LearningCellModel& row) {
    // Several rows share one bone, so an unlit row must not touch it, or it would wipe out what
    // another row has painted. Only the overview row may take the colour off.
    if (!row.ModelObject || !(row.IsHighlighted || row.IsOverview)) return;
    const ModelObjectPtr bone = LearningRows::FindModelObjectInVisible(row, _visibleModelObjects);
    // A bone that already shows a part keeps that look; painting it here would cover it.
    if (!bone || bone->IsSkeletalSpecialType()) return;
    if (row.IsHighlighted && !IsBoneOrGroup(row)) {
        if (bone->SpecialType() != SpecialSelection::Landmarks)
            DisplayPart(bone, {PartPtrOf(row), bone->ShowsRightOpening()});
        return;
    }
    if (row.IsHighlighted) return ChapterDisplay::Highlight(*bone, *bone, *row.Content(), _highlighterAlpha);
    // Only an unlit overview row gets this far.
    ChapterDisplay::Uncolor(*bone);
    ChapterDisplay::SetType(*bone, SelectionType::Default);
}

void LearningSkeletalPanelController::OnSelectionStateChanged() {
    // The look and the pins belong to the selection before, so they go before the list refreshes
    // and scrolls.
    ClearSpecial();
    LearningSinglePanelController::OnSelectionStateChanged();
}

// The selected structure does not matter here: the list goes to the heading of the description,
// and to the last one if there are several.
bool LearningSkeletalPanelController::IsRowToScrollTo(const LearningCellModel& row, const ModelObject&) const {
    return SkeletalRows::IsDescriptionHeading(row);
}

bool LearningSkeletalPanelController::ClickedOnModelObjectFilter(const ModelObjectPtr& model) {
    // Openings are let through in an isolation even though they need not be among the shown
    // structures of the chapter.
    const bool isOpening = model->GetParentSystemType() == BodySystemsType::SkeletalForamen;
    return (isOpening && ChapterDisplay::IsIsolated()) ||
           LearningSinglePanelController::ClickedOnModelObjectFilter(model);
}

// --- taps ---

void LearningSkeletalPanelController::TapRow(int index) {
    // Held by pointer for the whole call, because toggling a group runs `Setup`, which replaces
    // the lists that hold the row.
    const LearningCellModelPtr row = GetCellModel(index);
    if (row->IsToggle) return ToggleGroup(PartOf(*row).GetName());
    if (IsBoneOrGroup(*row)) return TapBoneRow(*row);
    TapPartRow(*row);
}

// Flips the name in the set: the first tap finds nothing to erase and inserts it, the second
// erases it. `Setup` gets a copy because it may itself narrow the selection, and as the tree is
// still the same, the list does not jump to the top.
void LearningSkeletalPanelController::ToggleGroup(const std::string& name) {
    if (!_forcedParents.erase(name)) _forcedParents.insert(name);
    Setup(ModelObjectList(Body().SelectedObjects()));
}

// Look and pins are cleared before anything else, also for a row without a structure. The view
// switches whatever `SelectOrFocus` returns, unlike in the base class.
void LearningSkeletalPanelController::TapBoneRow(const LearningCellModel& row) {
    ClearSpecial();
    if (!row.ModelObject) return;
    _host->SwitchView();
    SelectOrFocus(row, GlobalState::IsPhone());
}

// Rows without a colour, or whose bone is not shown, do not react.
void LearningSkeletalPanelController::TapPartRow(const LearningCellModel& row) {
    const ModelObjectPtr bone = LearningRows::FindModelObjectInVisible(row, _visibleModelObjects);
    if (!bone || PartOf(row).ColorHex().empty()) return;
    _host->LowerView();
    // Read before the toggle below changes it; the camera move needs to know the state before the
    // tap.
    const bool wasAlreadyIsolated = ChapterDisplay::IsIsolated();
    if (!wasAlreadyIsolated) {
        // Set ahead of the toggle, so that a change of the selection that comes with it does not
        // scroll the tapped row away.
        _dontScroll = true;
        _host->ToggleIsolateSelectedObject();
    }
    ChapterDisplay::Uncolor(*bone);
    ShowPart(bone, AsPinned(PartPtrOf(row)), wasAlreadyIsolated);
}

void LearningSkeletalPanelController::ClickedOnSkeletalPartAction(const ModelObjectPtr& bone,
                                                                  const PartOnSide& picked) {
    const SkeletalPartPtr& part = picked.part;
    // A click beside all parts, or on one that is not meant for learning, leaves the current part
    // as it is.
    if (!part || !IsFlagSet(part->Visibility, Visibility::Learning))
        return engine::LogInfo("Cicked on empty place on the bone!");
    ShowPart(bone, picked, true);
    ScrollToPart(part);
}

// Goes through the row, so a pin does just what a tap on its row would. A part without a visible
// row gives -1 and nothing happens.
void LearningSkeletalPanelController::ClickedOnPin(const SkeletalPartPtr& part) {
    if (const int index = ScrollToPart(part); index >= 0) TapRow(index);
}

// --- parts ---

// The pins stand on the bone that is isolated.
PartOnSide LearningSkeletalPanelController::AsPinned(const SkeletalPartPtr& part) {
    // Without pins there is no side to look up, and the part is used with the default one.
    const auto* pins = SkeletalPartsLineLabelsController::Instance();
    return pins ? pins->AsPinned(part) : PartOnSide(part);
}

void LearningSkeletalPanelController::ShowPart(const ModelObjectPtr& bone, const PartOnSide& picked,
                                               bool wasAlreadyIsolated) {
    // Comes before the rendering below, because `IsLitBy` reads type and part from the bone to
    // find the row to light.
    DisplayPart(bone, picked);
    HighlightRenderer::Instance().Clear();
    // The wait must outlive this list's node, or the input would come back too early.
    engine::RoutineRunner::StartPersistent(BlockInputFor(FocusOnPart(bone, *picked.part, wasAlreadyIsolated)));
    RenderModelSelectionChanged({bone});
    _tableView->Refresh(true);
}

void LearningSkeletalPanelController::DisplayPart(const ModelObjectPtr& bone, const PartOnSide& picked) {
    const CoverType kind = picked.part->EnumCoverType();
    // Only the right side is named; for the other one the position is left as `Unknown`.
    ChapterDisplay::SetSpecial(*bone, ConvertCovertType(kind, false), picked.part,
                               {.side = picked.isOnRight ? BodyObjectPosition::Right : BodyObjectPosition::Unknown});
    ShowPins(bone, kind);
}

void LearningSkeletalPanelController::ShowPins(const ModelObjectPtr& bone, CoverType kind) {
    // The callback captures `this`, so the pins must not outlast the list; `Close` takes them down
    // through `ClearSpecial`.
    if (auto* pins = SkeletalPartsLineLabelsController::Instance())
        pins->Render(bone, kind, Visibility::Learning, [this](const SkeletalPartPtr& pinned) { ClickedOnPin(pinned); });
}

// Compares addresses, so the part must come from the loaded tree. Hidden rows are not searched,
// and -1 tells that none was found.
int LearningSkeletalPanelController::ScrollToPart(const SkeletalPartPtr& part) {
    for (int index = 0; index < std::ssize(CellModels()); ++index) {
        if (GetCellModel(index)->Content() != part.get()) continue;
        _tableView->ScrollToItem(index);
        return index;
    }
    return -1;
}

// Safe to repeat, and needed before the shown structures change, as bones that have left the list
// would keep their look.
void LearningSkeletalPanelController::ClearSpecial() {
    ClearSpecialType();
    if (auto* pins = SkeletalPartsLineLabelsController::Instance()) pins->Close();
}

}  // namespace atlas
