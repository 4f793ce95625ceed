/*
 * Turns the learning tree of a selected structure into the rows of a chapter and keeps rows, model
 * and selection in step. A tap runs through DidSelectRow, which treats it as a part, a branch of
 * rows or one structure and then changes the selection; HighlightRows works the other way, from
 * the selection to the lit rows. Both ways share _hiddenFor and _hidden, the content that last
 * changed the display and the objects hidden on the way. _overrideContent carries the content of a
 * duplicate row over to the next CreateChapter. The urogenital class replaces single steps of this
 * path.
 */
#include "learning/lists/LearningSystemPanelController.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "content/rows/ObjectContents.h"
#include "engine/base/Log.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(LearningSystemPanelController);
REGISTER_CLASS(LearningUrogenitalPanelController);

using LearningHelper::CreateLearningCellModel;
using RowType = AbstractObjectContent::TypeEnum;

namespace {

// Rows of these two types stand for a piece of a structure, so lighting, colouring, scrolling and
// choosing all treat them apart from the row of the structure itself.
bool IsPart(const AbstractObjectContent& content) {
    return content.Type == RowType::Part1 || content.Type == RowType::Part2;
}

// Gives null when the content is no member part.
MemberPartPtr AsPart(const ContentPtr& content) { return std::dynamic_pointer_cast<IBodySystemMemberPart>(content); }

}  // namespace

// A system without a case of its own takes the defaults of Traits: group notes are added and parts
// are hidden.
LearningSystemPanelController::Traits LearningSystemPanelController::GetTraits() const {
    switch (System()->type) {
        case BodySystemsType::GeneralAnatomy:
            return {.addsGroupNotes = false, .hidesParts = false, .isGeneral = true};
        case BodySystemsType::Respiratory:
        case BodySystemsType::Urogenital:
            return {.addsGroupNotes = false, .hidesParts = false};
        default:
            return {};
    }
}

void LearningSystemPanelController::Close() {
    // Dropped here so that a content kept by a tap, but not yet used by CreateChapter, cannot
    // shape the first chapter after the list is opened again.
    _overrideContent = nullptr;
    LearningSinglePanelController::Close();
}

bool LearningSystemPanelController::CanIsolate(const ModelObject& object) const {
    // A structure that shows parts or has another special display cannot be isolated.
    // ClickedOnModelObjectFilter uses the same test to find out whether such a display has to end.
    return object.SpecialType() == SpecialSelection::Default;
}

// --- the chapter ---

LearningSinglePanelController::Chapter LearningSystemPanelController::CreateChapter(const ModelObjectPtr& modelObject) {
    // Taking the override also clears it, so it counts for one chapter only. If it does not name
    // this object, for instance because another structure was chosen in between, the object's own
    // texts are used.
    ContentPtr content = std::exchange(_overrideContent, nullptr);
    if (!content || !Names(*content, modelObject->GetNormalizedObjectId())) content = modelObject->Texts();
    const auto tree = LearningRows::GetLearningTree(*System(), *content, *modelObject);
    return {CreateRows(tree ? tree->GetFlattenList() : LearningRows::Nodes())};
}

// The order is main group, overview of the chapters, description heading, one row for each node,
// then the two kinds of notes. A group thus has two rows with one node, the overview row first;
// ScrollToLast and MapModelObjectIds count on that.
LearningCellModels LearningSystemPanelController::CreateRows(const LearningRows::Nodes& nodes) const {
    // Needed before nodes.front() is read below. It also covers an object without a learning tree,
    // which gets an empty chapter.
    if (nodes.empty()) return {};
    const Traits traits = GetTraits();
    LearningCellModels chapters{LearningRows::GetTitleCellModel(*System(), Localized("Learning_Chapters"))};
    for (const TreePtr<TreeNode>& node : nodes)
        if (RowKinds::IsGroup(node.get()))
            chapters.push_back(CreateLearningCellModel(node, {.IsOverview = true, .CellType = CellTypeEnum::Item}));

    LearningCellModels rows{LearningRows::GetMainGroupCellModel(*System(), nodes.front()->Content()->MainGroup)};
    // The title alone makes the size 1, so a general system shows the overview only if at least
    // one group was added. The other systems show the title even without groups.
    if (!traits.isGeneral || chapters.size() > 1) rows.insert(rows.end(), chapters.begin(), chapters.end());
    rows.push_back(LearningRows::GetDescriptionCellModel(*System()));
    for (const TreePtr<TreeNode>& node : nodes) rows.push_back(CreateLearningCellModel(node));
    rows.push_back(LearningRows::CreateClinicalNoteCellModel(nodes, traits.addsGroupNotes));
    rows.push_back(LearningRows::CreateGeneralDescriptionCellModel(nodes, traits.addsGroupNotes));
    // A row that could not be made is null up to here; the loops over the rows dereference them
    // without a check.
    std::erase(rows, nullptr);
    return rows;
}

std::map<std::string, LearningCellModelPtr> LearningSystemPanelController::MapModelObjectIds() const {
    std::map<std::string, LearningCellModelPtr> rowOfId;
    for (const LearningCellModelPtr& row : _allCellModels) {
        // Part and duplicate rows repeat the ids of a structure that has its own row elsewhere, so
        // only rows of the default type may claim an id.
        if (row->Content()->Type != RowType::Default) continue;
        for (const std::string& id : row->Content()->ModelObjectIds()) {
            // An id with "!" names something to hide, not something the row stands for.
            if (id.empty() || id.starts_with('!')) continue;
            // The first row keeps the id. The overview row and the list row of a group share one
            // node, so their common id is expected; only a second node with the same id is logged.
            const auto [entry, isNew] = rowOfId.emplace(id, row);
            if (!isNew && entry->second->TreeNode != row->TreeNode)
                engine::LogError("multiple cell models are connected with one modelObjectId: " +
                                 row->Content()->ModelObjectId());
        }
    }
    return rowOfId;
}

ModelObjectPtr LearningSystemPanelController::StandIn(const ModelObjectPtr& rowObject,
                                                      const ModelObject& modelObject) const {
    // Prefers the object on the side of the selected one, and falls back to the row's own object
    // if there is no counterpart.
    const ModelObjectPtr counterpart = LearningRows::OnSideOf(rowObject, modelObject);
    return counterpart ? counterpart : rowObject;
}

// --- following the selection ---

// A structure that shows one of its parts lights the row of that part, and not its own.
bool LearningSystemPanelController::IsLitBy(const LearningCellModel& row, const ModelObject& selected) const {
    if (!Names(*row.Content(), selected.GetNormalizedObjectId())) return false;
    const SpecialSelection display = selected.SpecialType();
    if (display != SpecialSelection::Parts && display != SpecialSelection::Surfaces) return !IsPart(*row.Content());
    // Compares the part objects by identity. It works because AddPartsModelObjects hands the
    // structure the very part that the row's content is.
    return IsPart(*row.Content()) && selected.SpecialTypePart() == AsPart(row.TreeNode->Content());
}

// Works in three steps whose order matters: light the rows, bring back what was hidden, then hide
// again for the rows now lit. Hiding before the restoring step would be undone by it.
void LearningSystemPanelController::HighlightRows(const ModelObjectList& selection) {
    for (const LearningCellModelPtr& row : _allCellModels)
        row->IsHighlighted = std::any_of(selection.begin(), selection.end(),
                                         [&](const ModelObjectPtr& object) { return IsLitBy(*row, *object); });
    const auto hides = [this](const LearningCellModelPtr& row) {
        return row->IsHighlighted && row->TreeNode->Content() == _hiddenFor;
    };
    // What was hidden comes back only once no lit row has the content it was hidden for, and not
    // during isolation.
    if (!ChapterDisplay::IsIsolated() && std::ranges::none_of(_allCellModels, hides)) ShowWhatWasHidden();
    for (const LearningCellModelPtr& row : _allCellModels)
        if (row->IsHighlighted) HideWhatTheRowCovers(row->TreeNode->Content());
}

void LearningSystemPanelController::ShowWhatWasHidden() {
    _hiddenFor = nullptr;
    // The list is emptied as it is read. Objects that are no longer among the visible ones are
    // left as they are.
    for (const ModelObjectPtr& object : std::exchange(_hidden, {}))
        if (Contains(_visibleModelObjects, object)) ChapterDisplay::SetType(*object, SelectionType::Default);
}

void LearningSystemPanelController::ColorizeRow(const LearningCellModel& row) {
    // A part row counts as having no object, so that an unlit part row does not take the colour
    // from its whole structure.
    const ModelObjectPtr object = IsPart(*row.Content()) ? nullptr : KeptObject(row);
    if (!object) return;
    if (row.IsHighlighted)
        ChapterDisplay::Highlight(*object, *object, *row.Content(), _highlighterAlpha);
    else
        ChapterDisplay::Uncolor(*object);
}

bool LearningSystemPanelController::IsRowToScrollTo(const LearningCellModel& row, const ModelObject& selected) const {
    return !IsPart(*row.Content()) && Names(*row.Content(), selected.GetNormalizedObjectId());
}

// Every tap ends the display of parts. The selection steps aside then, so that the tap selects its structure anew.
bool LearningSystemPanelController::ClickedOnModelObjectFilter(const ModelObjectPtr& model) {
    // A copy, so that the tests below see the objects as they were at the click, whatever the
    // calls in between do to the member.
    const ModelObjectList shown = _visibleModelObjects;
    if (std::any_of(shown.begin(), shown.end(),
                    [this](const ModelObjectPtr& object) { return !CanIsolate(*object); })) {
        ClearSpecialType();
        const ModelObjectList selected = UIStateManager::CurrentBodySelection().Selected();
        // Looks for a shown object that is not selected. With A and B shown and A selected, B is
        // selected, so that a tap on A is a change again. If all shown objects are selected, the
        // selection is set once more as it is.
        const auto other = std::find_if(shown.begin(), shown.end(),
                                        [&](const ModelObjectPtr& object) { return !Contains(selected, object); });
        ChapterDisplay::Select(other == shown.end() ? selected : ModelObjectList{*other});
    }
    if (!Contains(shown, model)) return false;
    const auto row = std::find_if(_allCellModels.begin(), _allCellModels.end(),
                                  [&](const LearningCellModelPtr& other) { return IsRowToScrollTo(*other, *model); });
    // A shown structure without a row is refused only in the general system.
    if (row == _allCellModels.end()) return !GetTraits().isGeneral;
    // Kept for CreateChapter, so that the structure opens in the chapter of this row and not in
    // its own.
    if ((*row)->Content()->Type == RowType::Duplicate) _overrideContent = (*row)->TreeNode->Content();
    return true;
}

// --- taps on rows ---

bool LearningSystemPanelController::DidSelectRow(int index) {
    // During isolation a tap first has to end the isolation; nothing below runs until then.
    if (ChapterDisplay::IsIsolated()) return TapInIsolation(index);
    const LearningCellModelPtr row = GetCellModel(index);
    const ContentPtr content = row->TreeNode->Content();
    const bool isGeneral = GetTraits().isGeneral;
    _dontScroll = true;
    // A lit row stands for something already selected, so the tap moves the camera. In the general
    // system on phones the camera moves for an unlit row as well.
    if (row->IsHighlighted || (isGeneral && GlobalState::IsPhone())) FocusOnStructure(*row);
    if (row->IsHighlighted && EndsTapAtFocus()) return true;
    // The overview row comes before the list row of the same node, so the last match is the row in
    // the list.
    if (row->IsOverview) ScrollToLast([&](const LearningCellModel& other) { return other.TreeNode == row->TreeNode; });
    if (!IsPart(*content) && (row->IsOverview || IsHeading(*row))) return false;  // it chooses nothing

    if (isGeneral) UnlightRows();
    // Shows again what an earlier row had hidden, before this row hides its own objects.
    for (const ModelObjectPtr& object : _visibleModelObjects) ChapterDisplay::SetType(*object, SelectionType::Default);
    if (IsPart(*content)) return SelectPart(content);
    HideWhatTheRowCovers(content);
    UnlightRows();
    // No value means that the row is handled as a single structure. An empty list means a branch
    // of which nothing is shown: nothing is chosen and the tap returns false.
    const std::optional<ModelObjectList> branch = ObjectsOfBranch(*row);
    if (!branch) return SelectStructure(*row);
    if (!branch->empty()) ChapterDisplay::Choose(*branch);
    FocusLaterOnPhones(*branch);
    return !branch->empty();
}

bool LearningSystemPanelController::TapInIsolation(int index) {
    if (!EndsIsolation(*GetCellModel(index))) return false;
    // The tap is repeated once the isolation has been toggled. The list may be shorter by then, so
    // an index of 12 in a list of 10 rows is dropped.
    _host->ToggleIsolateSelectedObject([this, index] {
        if (index < std::ssize(CellModels())) DidSelectRow(index);
    });
    _tableView->ResetTweener();
    return true;
}

void LearningSystemPanelController::FocusOnStructure(const LearningCellModel& row) const {
    if (!row.ModelObject) return;
    // Accepts the id of the row's object or its paired id, so the structure of the other side can
    // be the target too.
    const ModelObjectPtr found = LearningRows::SelectedOrFirst(_visibleModelObjects, [&](const ModelObject& object) {
        const std::string& id = object.GetNormalizedObjectId();
        return Names(*row.ModelObject->Texts(), id) || Names(*row.ModelObject->Texts(), GetPairedObjectId(id));
    });
    if (!found) return;
    if (row.Content()->Type != RowType::Default)
        ObjectZoomer().IsolationFocus(found, *AsPart(row.TreeNode->Content()), false, false, true);
    else if (!Selector::ZoomWithBody(found))
        ObjectZoomer().Zoom(found);
}

bool LearningSystemPanelController::SelectPart(const ContentPtr& content) {
    // The part is set before the structure is chosen, because IsLitBy reads the special display of
    // the selected object to find the row to light.
    const ModelObjectPtr structure = AddPartsModelObjects(content, false);
    if (!structure) return false;
    ChapterDisplay::Choose({structure});
    if (structure->SpecialTypePart()) FocusLaterOnPhones({structure});
    return true;
}

std::optional<ModelObjectList> LearningSystemPanelController::ObjectsOfBranch(const LearningCellModel& row) {
    if (row.ModelObject) return std::nullopt;
    LearningRows::Nodes nodes = LearningRows::GetAllChildrenRecursivelyWithModelObject(*row.TreeNode);
    // Parts belong to a structure and are not chosen with a branch. A row that has nothing but
    // parts below it is handled as a single structure.
    std::erase_if(nodes, [](const TreePtr<TreeNode>& node) { return IsPart(*node->Content()); });
    if (nodes.empty()) return std::nullopt;
    ModelObjectList objects;
    for (const TreePtr<TreeNode>& node : nodes) AddKeptObjects(*node, objects);
    return objects;
}

bool LearningSystemPanelController::SelectStructure(const LearningCellModel& row) {
    ClearSpecialType();
    const ModelObjectPtr target = LearningRows::SelectedOrFirst(_visibleModelObjects, [&](const ModelObject& object) {
        return Names(*row.Content(), object.GetNormalizedObjectId());
    });
    if (!target) return false;
    // Has to stand before Choose, so that a chapter built for the new selection already finds it.
    if (row.Content()->Type == RowType::Duplicate) _overrideContent = row.TreeNode->Content();
    ChapterDisplay::Choose({target});
    FocusLaterOnPhones({target});
    return true;
}

void LearningSystemPanelController::HideWhatTheRowCovers(const ContentPtr& content) {
    // Both the system and the row's tag must ask for it. With onlyHide set, the structures that
    // the content names keep their display.
    if (GetTraits().hidesParts && content->TagSet().contains("hide_parts")) AddPartsModelObjects(content, true);
}

// With the entries "A" and "!B" and the shown objects A, B and C, A gets the part of the content,
// B is hidden and remembered in _hidden, and C goes back to its default display. A is returned;
// null means that no shown object was given a part.
ModelObjectPtr LearningSystemPanelController::AddPartsModelObjects(const ContentPtr& content, bool onlyHide) {
    const std::vector<std::string> entries = content->ModelObjectIds();
    ModelObjectPtr last;
    _hiddenFor = content;
    for (const ModelObjectPtr& object : _visibleModelObjects) {
        const std::string& id = object->GetNormalizedObjectId();
        const auto entry = std::find_if(entries.begin(), entries.end(),
                                        [&](const std::string& text) { return text == id || text == "!" + id; });
        if (entry == entries.end()) {
            ChapterDisplay::SetSpecial(*object, SpecialSelection::Default);
        } else if (entry->starts_with('!')) {
            ChapterDisplay::SetType(*object, SelectionType::Hide);
            _hidden.push_back(object);
        } else if (!onlyHide) {
            ChapterDisplay::SetSpecial(*object, AbstractObjectContent::FromType(content->Type), AsPart(content));
            // Stays with the first match that is already selected, or else ends at the last match.
            // Of A, B and C with B selected it returns B; with none selected it returns C.
            if (!last || !Contains(BodyModelManager::Instance().SelectedObjects(), last)) last = object;
        }
    }
    return last;
}

// --- the urogenital system; structures of the other sex are never among the shown ones ---

ModelObjectPtr LearningUrogenitalPanelController::StandIn(const ModelObjectPtr& rowObject,
                                                          const ModelObject& modelObject) const {
    return LearningRows::OnSideOf(rowObject, modelObject);
}

bool LearningUrogenitalPanelController::DidSelectRow(int index) {
    // Noted before the base class changes the selection, since IsLitBy asks for it when the rows
    // are lit again.
    _lastSelected = GetCellModel(index);
    return LearningSystemPanelController::DidSelectRow(index);
}

// Of several rows that name it, the one that was tapped.
bool LearningUrogenitalPanelController::IsLitBy(const LearningCellModel& row, const ModelObject& selected) const {
    using Base = LearningSystemPanelController;
    // The pointer is weak, so a row of a chapter that is gone counts as no tapped row, and then
    // every row that matches is lit.
    const LearningCellModelPtr tapped = _lastSelected.lock();
    const bool isOfTapped = tapped && Base::IsLitBy(*tapped, selected);
    return selected.IsVisibleInSex() && Base::IsLitBy(row, selected) && (!isOfTapped || tapped.get() == &row);
}

// Away from phones, a tap on a lit row only moves the camera. On phones it goes on and chooses
// again.
bool LearningUrogenitalPanelController::EndsTapAtFocus() const { return !GlobalState::IsPhone(); }

std::optional<ModelObjectList> LearningUrogenitalPanelController::ObjectsOfBranch(const LearningCellModel& row) {
    // A group is a branch here even if it has an object of its own, which then comes first in the
    // list.
    if (!row.TreeNode->IsGroup()) return std::nullopt;
    ModelObjectList found;
    if (ModelObjectPtr own = KeptObject(row)) found.push_back(std::move(own));
    for (const auto& node : LearningRows::GetAllChildrenRecursivelyWithModelObject(*row.TreeNode))
        AddKeptObjects(*node, found);
    ModelObjectList objects;  // each part leads to its structure again
    for (const ModelObjectPtr& object : found) {
        ChapterDisplay::SetSpecial(*object, SpecialSelection::Default);
        // Several rows can lead to the same structure, so repeats are dropped and the first place
        // is kept.
        if (!Contains(objects, object)) objects.push_back(object);
    }
    return objects;
}

}  // namespace atlas
