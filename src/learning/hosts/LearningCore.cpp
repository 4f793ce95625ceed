/*
 * Drives the learning panel from the UI state: Follow opens, updates or closes it and hands the
 * selection to the list that serves its system. Remember keeps the scene and the selection from
 * before the first chapter, and End brings them back. _followed holds the state last dealt with,
 * so that differences can be told, and _isChanging keeps changes made on the way from starting
 * Follow again.
 */
#include "learning/hosts/LearningCore.h"

#include "body/looks/HighlightRenderer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/ShaderManager.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "content/rows/ObjectContents.h"
#include "engine/ui/Label.h"
#include "interaction/selection/Selector.h"
#include "learning/lists/LearningSinglePanelController.h"
#include "pages/texts/LearningTextModel.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(LearningCore);

using MaterialType = ShaderManager::MaterialType;

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }
UIStateManager& States() { return UIStateManager::Instance(); }

// Sets the flag until the end of the scope.
class While {
public:
    // The earlier value comes back at the end, not simply false, so an inner scope does not end an
    // outer one.
    explicit While(bool& flag) : _flag(flag), _before(std::exchange(flag, true)) {}
    ~While() { _flag = _before; }

private:
    bool& _flag;
    bool _before;
};

}  // namespace

LearningCore* LearningCore::Instance() { return PanelOfLayout<LearningCore>(); }

void LearningCore::Initialize() {
    BindClick(_headlineButton, this, [this] {
        if (auto* list = ActiveController()) list->ScrollToSelected();
    });
    BindClick(_closeButton, this, &LearningCore::Exit);
    BindClick(_chaptersButton, this, [] { States().ChangeLearningChaptersPanelState(true); });
    BindClick(_isolateButton, this, [this] { ToggleIsolateSelectedObject(); });
    BindClick(_deisolateButton, this, [this] { ToggleIsolateSelectedObject(); });
    FollowState(this, [this](const UIState& state) { Follow(state); });
    BodyModelManager::OnModelObjectsReplaced().Add(this, &LearningCore::OnModelObjectsReplaced);
}

LearningSinglePanelController* LearningCore::ActiveController() const {
    // A list counts only while its node is active: CloseList switches the node off but leaves
    // _list set.
    return _list && _list->GetNode()->ActiveSelf() ? _list : nullptr;
}

// --- opening and closing ---

void LearningCore::Follow(const UIState& state) {
    if (_isChanging) return;
    const While changing(_isChanging);
    if (!state.GetLearningPanelState().IsOpened) return End();
    if (!_isOpen) Begin();
    // The old state goes in as a copy, so the comparison holds even if _followed is reset
    // meanwhile.
    FollowSelection(UIState(_followed), state);
    // Read anew, because the steps above may have changed the state while _isChanging turned away
    // the calls that tell of it.
    _followed = States().CurrentState();
    RenderHeader(*_followed.BodySelectionState());
}

// The lists mark what is selected by its colour.
void LearningCore::Begin() {
    _isOpen = true;
    // With the last state forgotten, FollowSelection takes the present selection as new.
    _followed = {};
    ShaderManager::Instance().AddOverrideForMaterialType(MaterialType::Colorize, MaterialType::Colorize2);
    ShaderManager::Instance().AddOverrideForMaterialType(MaterialType::Selected, MaterialType::Unknown);
    // The Ref may be empty by the time of a click; the answer is then true, as it is without a
    // list.
    Body().GetSelector()->OnClickFilterAction = [core = engine::Ref(this)](const ModelObjectPtr& model) {
        return !core || !core->_list || core->_list->ClickedOnModelObjectFilter(model);
    };
    OnShown.Raise(true);
}

void LearningCore::Remember() {
    // When the saved scene is gone, the selection that belonged to it is dropped too, so End does
    // not bring back half of it.
    if (_before && !_before->IsThere()) {  // Home
        _before.reset();
        _originalTargets.reset();
    }
    // Filled only while empty, so further chapters do not replace what was there before the first.
    if (!_originalTargets) _originalTargets = Body().GetSelectionState().SelectedList();
    // An isolation from before the opening knows the scene behind it by itself.
    if (!_before && !Body().IsIsolationMode()) _before = std::make_unique<SceneBehind>(PassingScene::Colors::Own);
}

void LearningCore::Exit() {
    if (!_isOpen) return;
    {
        // Holds Follow off while the isolation and the selection change. It is released before the
        // panel state changes; the Follow which that sets off finds _isOpen false, and its End
        // returns at once.
        const While changing(_isChanging);
        Body().DoDeisolate();
        End();
    }
    States().ChangeLearningPanelState({});
    // The panel of the selection is back, and shows its structures also outside the locked regions.
    for (const ModelObjectPtr& object : Body().SelectedObjects())
        object->Decorate(ModelObjectMaterialSetter::Instance(), true);
}

void LearningCore::End() {
    if (!std::exchange(_isOpen, false)) return;
    if (auto* list = ActiveController()) list->Close();  // its rows stay in sight while the panel leaves
    _list = nullptr;
    Body().GetSelector()->OnClickFilterAction = nullptr;
    ShaderManager::Instance().RemoveOverrideForMaterialType(MaterialType::Colorize);
    ShaderManager::Instance().RemoveOverrideForMaterialType(MaterialType::Selected);
    OnShown.Raise(false);

    // Both are taken out of the members before anything is restored, so the next opening starts
    // with nothing remembered.
    const SharedModelObjects targets = std::exchange(_originalTargets, nullptr);
    if (const std::unique_ptr<SceneBehind> before = std::move(_before)) {
        Body().DoDeisolate();
        before->MoveBack(Body().SelectedObjects());
        before->ComeBack(targets);
    }
    // Also reached without _before, as when the panel was opened in an isolation; the selection is
    // then all there is to restore, and it is set only if it differs.
    if (targets && *targets != Body().SelectedObjects())
        Body().SetSelectionState(Body().GetSelectionState().ChangeSelected(targets));
}

void LearningCore::OnModelObjectsReplaced(const ModelObjectMapping& mapping) {
    if (!_isOpen) return;
    if (_originalTargets) {
        // Structures without a counterpart in the new body are left out.
        ModelObjectList targets;
        for (const ModelObjectPtr& object : *_originalTargets)
            if (ModelObjectPtr now = mapping(object)) targets.push_back(std::move(now));
        _originalTargets = Share(std::move(targets));
    }
    // Finds the list through _list, so it has to come before the pointer is cleared.
    CloseList();
    _list = nullptr;
    _followed = {};
    Delay(0, [this] { Follow(States().CurrentState()); });
}

// --- following the selection ---

void LearningCore::FollowSelection(const UIState& before, const UIState& now) {
    const LearningPanelState& learning = now.GetLearningPanelState();
    if (before.BodySelectionState() == now.BodySelectionState()) return;
    const ModelObjectList selected = now.BodySelectionState()->Selected();
    LearningSinglePanelController* const listBefore = ActiveController();

    const bool isSameSelection = before.GetLearningPanelState() == learning;
    const bool hasLeftIsolation = before.BodySelectionState() && before.BodySelectionState()->IsIsolationMode() &&
                                  !now.BodySelectionState()->IsIsolationMode();
    if (hasLeftIsolation && !_before)
        Render(selected);  // it was opened in the isolation, and has not had the body yet
    else if (!isSameSelection && !KeepsList(before.GetLearningPanelState(), learning))
        Render(selected);
    else if (listBefore && (!isSameSelection || hasLeftIsolation))
        listBefore->RenderModelSelectionChanged(selected);

    if (_before) ChapterDisplay::ShowBeyondRegions();
    // Only a list that stayed open is told; one that Render has just opened was set up with the
    // new selection.
    if (listBefore && listBefore == ActiveController()) listBefore->OnSelectionStateChanged();
}

// On phones a related structure leads on to its own chapter.
bool LearningCore::KeepsList(const LearningPanelState& before, const LearningPanelState& now) const {
    const auto* list = ActiveController();
    if (!list) return false;
    return (!GlobalState::IsPhone() && list->IsModelContained(*now.CurrentModelObjects)) ||
           LearningTextModel::IsSameLearningTextModel(before, now);
}

void LearningCore::Render(const ModelObjectList& objects) {
    // The open list hears of the empty selection before UseList closes it.
    if (auto* list = ActiveController(); list && objects.empty()) list->RenderModelSelectionChanged({});
    SetActive(_notSelected.Get(), objects.empty() || !ChapterSystemOf(*objects.front()));
    SetTextKey(_notSelected->GetBelow<engine::Label>(true),
               objects.empty() ? "Learning_NotSelected" : "Learning_NoChapter");
    UseList(objects);
    if (!ActiveController()) return;
    // Before Setup, so that the scene is kept as it was without the chapter. A selection no list
    // serves does not get this far and leaves nothing to restore.
    Remember();
    _list->Setup(objects);
}

void LearningCore::UseList(const ModelObjectList& objects) {
    const RowSystem* system = objects.empty() ? nullptr : ChapterSystemOf(*objects.front());
    if (ActiveController() && _list->System() == system) return;
    CloseList();
    // If none serves, every node is switched off and _list keeps its old value, for which
    // ActiveController then gives null.
    for (auto* list : _lists->GetAllBelow<LearningSinglePanelController>(true)) {
        const bool serves = system && list->Serves(system->type);
        if (serves) (_list = list)->Open(*this, *system);
        list->GetNode()->SetActive(serves);
    }
}

void LearningCore::CloseList() {
    auto* list = ActiveController();
    if (!list) return;
    list->Close();
    list->GetNode()->SetActive(false);
}

void LearningCore::RenderHeader(const SelectionState& selection) {
    const ModelObjectList& selected = selection.Selected();
    SetText(_titleText, selected.empty() ? Localized(_learningModeKey) : selected.front()->DecoratedName());
    // On phones the list is not asked, and a single selected structure is enough to isolate.
    const auto* list = GlobalState::IsPhone() ? nullptr : ActiveController();
    ButtonDecorator::Enable(_isolateButton, selected.size() == 1 && (!list || list->CanIsolate(*selected.front())));
    SetActive(_isolateButton.Get(), !selection.IsIsolationMode());
    SetActive(_deisolateButton.Get(), selection.IsIsolationMode());
}

// --- what the user does ---

void LearningCore::ToggleIsolateSelectedObject(std::function<void()> onDeisolate) {
    // The callback counts only when an isolation ends, and on phones it is dropped.
    if (Body().IsIsolationMode()) return Body().DoDeisolate(GlobalState::IsPhone() ? nullptr : std::move(onDeisolate));
    if (Body().SelectedObjects().empty()) return;
    HighlightRenderer::Instance().Clear();
    Body().DoIsolate(ModelObjectList{Body().SelectedObjects().front()});
}

void LearningCore::OpenChapterOf(const ModelObjectPtr& structure) {
    if (!_isOpen) return;
    // Has to come before Remember, which keeps no scene during an isolation.
    Body().DoDeisolate();
    Remember();
    CloseList();  // a new one begins at its head; and the open one may show the structure as a related one
    // With the list closed KeepsList answers false, so the new selection is rendered rather than
    // shown within the old chapter.
    ChapterDisplay::Select({structure});
}

}  // namespace atlas
