/*
 * Turns taps on the patches into locked regions and draws the result. Opening the mode puts a
 * click filter on the selector and shows the Regions layer. A tap then goes through the filter to
 * RegionObjectDataManager, which keeps the locks, and OnLockChanged brings patches, buttons and
 * the other panels up to date. Closing takes the filter away and hides the patches a frame later.
 * Opening cancels a hiding that still waits, and closing cancels a waiting opening, so a quick
 * change of mind ends in what was asked for last.
 */
#include "browsing/systems/BodySystemRegionsLayersPanel.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/BodySystemLayersManager.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/selection/Selector.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/motion/UIAnimator.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BodySystemRegionsLayersPanel);
REGISTER_CLASS(RegionLockPanel);

namespace {

constexpr std::string_view LockedKey = "Regions_LockedNotification";
constexpr std::string_view UnlockedKey = "Regions_UnlockedNotification";
constexpr std::string_view EmptyKey = "Regions_EmptyNotification";
constexpr float OpenDelay = 0.25f;

RegionObjectDataManager& Locks() { return RegionObjectDataManager::Instance(); }

// Asks the state of the layers and not _isOpen, because the two can differ: other layers may have
// replaced the patches during the mode, and after it they stay until the next frame.
bool ArePatchesShown() {
    const auto& layers = UIStateManager::CurrentBodySelection().BodySystemsVisibilityState();
    return !layers->GetVisibleLevels(BodySystemsType::Regions).empty();
}

// A type of its own, by which the panel tells its filter from that of somebody else.
struct RegionClickFilter {
    engine::Ref<BodySystemRegionsLayersPanel> panel;
    // With no panel left to ask, the answer is true and the tap is not held back.
    bool operator()(const ModelObjectPtr& object) const { return !panel || panel->ClickedOnModelObjectFilter(object); }
};

}  // namespace

void BodySystemRegionsLayersPanel::Initialize() {
    BindClick(_clearAllButton, this, &BodySystemRegionsLayersPanel::OnClearAllClick);
    // The clear button only empties the locks. The message and the drawing follow from this event,
    // so a clearing from elsewhere looks the same.
    Locks().OnRegionsCleared.Add(this, [this] {
        Report(EmptyKey);
        OnLockChanged();
    });
    Locks().OnRegionsUpdated.Add(this, [this] {
        OnLockChanged();
        if (!_isOpen) HidePatchesSoon();  // the bookmark may have been made in this mode
    });
    // The graph refers to the model objects it was built from, so it is dropped when they are
    // replaced. The next call of RegionMap builds it for the new body.
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping&) { _regionMap.reset(); });
    FollowState(this, [this](const UIState&) { CoverSkin(); });
    RenderLockedRegions();
}

const RegionGraph& BodySystemRegionsLayersPanel::RegionMap() {
    if (_regionMap) return *_regionMap;
    const auto system = BodyModelManager::Instance().GetBodyModel().FindBodySystem(BodySystemsType::Regions);
    // A body without a Regions system gets a graph without nodes. ShowPatches then returns at
    // once, and a tap finds no node.
    return _regionMap.emplace(system ? system->RelatedModelObjects() : ModelObjectList(), Locks().GetAllRegions());
}

// --- the mode ---

void BodySystemRegionsLayersPanel::OnEnabled() {
    Open();
    if (!_targetAnimator) return;
    // A slide that is turned round opens the mode again, though the panel was active all the time.
    _targetAnimator->OnAnimatingOpening.Add(this, [this](engine::Vector2) {
        // Both checks let repeated events start only one delay, and none when the mode is already
        // open.
        if (!_isOpen && !_pendingOpen.IsWaiting()) _pendingOpen = Delay(OpenDelay, [this] { Open(); });
    });
    _targetAnimator->OnAnimatingClosing.Add(this, [this](engine::Vector2) { Close(); });
}

void BodySystemRegionsLayersPanel::OnDisabled() {
    PanelController::OnDisabled();
    Close();
    if (!_targetAnimator) return;
    // OnEnabled adds both handlers each time, so they have to go here. Left in place they would
    // pile up, and could open the mode while the panel is disabled.
    _targetAnimator->OnAnimatingOpening.RemoveAllOf(this);
    _targetAnimator->OnAnimatingClosing.RemoveAllOf(this);
}

void BodySystemRegionsLayersPanel::Open() {
    _pendingOpen.Cancel();
    // A hiding left over from a Close just before would otherwise take away the patches shown
    // below.
    _pendingClear.Cancel();
    _isOpen = true;
    BodyModelManager::Instance().GetSelector()->OnClickFilterAction = RegionClickFilter{this};
    Report(EmptyKey);
    ShowPatches();
}

void BodySystemRegionsLayersPanel::Close() {
    _pendingOpen.Cancel();
    // A closing slide and OnDisabled may both call this, and the exchange lets only the first one
    // through. The flag is cleared even if the body manager no longer exists, and nothing else is
    // touched then.
    if (!std::exchange(_isOpen, false) || !BodyModelManager::InstanceExists()) return;
    HidePatchesSoon();
    auto& filter = BodyModelManager::Instance().GetSelector()->OnClickFilterAction;
    // The target is null for a callable of another type, so a filter that somebody else has set
    // since Open stays.
    if (filter.target<RegionClickFilter>()) filter = nullptr;
}

void BodySystemRegionsLayersPanel::ShowPatches() {
    if (RegionMap().Nodes().empty()) return;
    // The check keeps a repeated call from selecting a layer once more. The patches are coloured
    // either way, as their look depends on the locks.
    if (!ArePatchesShown()) BodySystemLayersManager::Instance().SelectLayer(BodySystemsType::Regions, +1);
    RenderRegionModelState();
}

// In the next frame: whoever has ended the mode is still changing the state.
void BodySystemRegionsLayersPanel::HidePatchesSoon() {
    _pendingClear.Cancel();
    _pendingClear = Delay(0, [] {
        if (ArePatchesShown()) BodySystemLayersManager::Instance().ClearLayers(BodySystemsType::Regions, false);
    });
}

// --- the lock ---

bool BodySystemRegionsLayersPanel::ClickedOnModelObjectFilter(const ModelObjectPtr& modelObject) {
    const RegionNode* node = RegionMap().Find(modelObject);
    if (!node) return false;
    // Read before the lock changes, so that the message below tells what was done.
    const bool unlocks = node->Selected();
    // Keeps the locked area in one piece: with A, B and C locked in a row, freeing B would part A
    // from C, so that tap changes nothing. Locking has no check here; RenderRegionModelState hides
    // the patches that may not come next.
    if (unlocks && !RegionMap().AreAllPathsConnected(*node)) return false;
    unlocks ? Locks().UnlockRegion(*node->Region) : Locks().LockRegion(*node->Region);
    Report(unlocks ? UnlockedKey : LockedKey, node->Region);
    OnLockChanged();
    return false;
}

void BodySystemRegionsLayersPanel::OnClearAllClick() { Locks().ClearLockedRegions(); }

void BodySystemRegionsLayersPanel::OnLockChanged() {
    // Patches are redrawn only during the mode, but the lock outlives it, so the steps below run
    // in either case.
    if (_isOpen) RenderRegionModelState();
    RenderLockedRegions();
    BodySystemLayersHelper::RefreshRegionVisibility();
    // The list of systems depends on the locks too: a system with no part in a locked region
    // cannot be chosen.
    if (BodySystemPanelController* systems = BodySystemPanelController::Instance()) systems->RenderBodySystemPanel();
}

// --- what is seen ---

void BodySystemRegionsLayersPanel::Render(BodySystemPanelState state) {
    if (state.IsExpanded() && state.CurrentBodySystemsType != BodySystemsType::Regions)
        return engine::LogError("This panel is intended only for BodySystemsType.Regions.");
    RenderLockedRegions();
    RenderMessage();
    // Home and bookmarks bring layers of their own, without the patches.
    if (_isOpen && !ArePatchesShown() && !_pendingOpen.IsWaiting()) _pendingOpen = Delay(0, [this] { ShowPatches(); });
}

void BodySystemRegionsLayersPanel::Report(std::string_view key, RegionPtr region) {
    // The key and the region are kept instead of the finished text, so that Render can build the
    // message again in the language of the moment.
    _messageKey = key;
    _messageRegion = std::move(region);
    RenderMessage();
}

void BodySystemRegionsLayersPanel::RenderMessage() {
    if (_messageKey.empty()) return;
    const std::string text = Localized(_messageKey);
    SetText(_lockedRegionsLabel, _messageRegion ? engine::Format(text, _messageRegion->Name()) : text);
}

void BodySystemRegionsLayersPanel::RenderLockedRegions() {
    const bool isLocked = !Locks().GetLockedRegions().empty();
    SetActive(_regionsLocked, isLocked);
    for (engine::Node* element : _otherLockedRegionsElements) SetActive(element, isLocked);
    ButtonDecorator::Enable(_clearAllButton, isLocked);
}

// What is locked is seen through; of the others only those are left that may be locked next.
void BodySystemRegionsLayersPanel::RenderRegionModelState() {
    const std::set<const RegionNode*> near = RegionMap().NearLocked();
    for (const RegionNode& node : RegionMap().Nodes()) {
        // With one region locked, it fades, its neighbours stay solid and the rest is hidden. An
        // empty set hides nothing, so any region can be the first.
        const SelectionType type = node.Selected()                        ? SelectionType::Fade
                                   : near.empty() || near.contains(&node) ? SelectionType::Default
                                                                          : SelectionType::Hide;
        node.Model->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
    }
    // Has to come after the loop, because it reads the selection types set there.
    CoverSkin();
}

// The patches are those of both sexes: what one alone has of the skin would stick out of a solid one.
void BodySystemRegionsLayersPanel::CoverSkin() {
    const auto isSolidPatch = [this](const RegionPtr& region) {
        const auto& patches = RegionMap().Nodes();
        const auto patch = std::ranges::find(patches, region, &RegionNode::Region);
        return patch != patches.end() && patch->Model->GetSelectionType() == SelectionType::Default;
    };
    const auto skin = BodyModelManager::Instance().GetBodyModel().FindBodySystem(BodySystemsType::Integumentary);
    if (!skin) return;
    for (const ModelObjectPtr& structure : skin->RelatedModelObjects()) {
        // One solid patch is enough: a mesh that lies in a faded and a solid region is covered.
        // While the patches are away the set stays empty and is passed on all the same, to uncover
        // what was covered before.
        std::set<std::string> covered;
        if (ArePatchesShown())
            for (const auto& [name, mesh] : structure->MeshesOfOneSex())
                if (std::ranges::any_of(Locks().GetRegionsForObjectId(GetNormalizedObjectId(name)), isSolidPatch))
                    covered.insert(name);
        structure->CoverMeshes(std::move(covered));
    }
}

void RegionLockPanel::Initialize() {
    FollowState(this, [this](const UIState& state) {
        const bool isInChapter = state.GetLearningPanelState().IsOpened;  // which shows its own structures anyway
        // A request by the state counts even in a chapter; a choice outside the region counts only
        // when no chapter is open.
        state.IsRegionLockPanelOpen() || (!isInChapter && IsSomethingChosenOutside()) ? ShowPanel() : ClosePanel();
    });
}

bool RegionLockPanel::IsSomethingChosenOutside() {
    const BodyModelManager& body = BodyModelManager::Instance();
    // With nothing selected all_of is true, so the answer is no. A single selected object outside
    // is enough for yes.
    return !body.IsIsolationMode() && !std::ranges::all_of(body.SelectedObjects(), &ModelObject::IsVisibleInRegion);
}

}  // namespace atlas
