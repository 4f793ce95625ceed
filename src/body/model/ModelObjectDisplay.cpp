// How a structure is displayed, and whether it is seen at all.
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/IModelObjectMaterialSetter.h"
#include "body/looks/PassingView.h"
#include "body/model/BodyModel.h"
#include "body/model/BodyModelManager.h"
#include "body/model/ModelObject.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/base/Log.h"
#include "state/UIStateManager.h"

namespace atlas {

// --- what covers it ---

// A passing scene takes over how the object was when it is first changed there.
ObjectLook& ModelObject::LookToChange() {
    const int scene = PassingScene::Current();
    if (scene == 0) return _ownLook;
    if (_sceneLooks.empty() || _sceneLooks.back().scene != scene) _sceneLooks.push_back({scene, ObjectLook(Look())});
    return _sceneLooks.back().look;
}

void ModelObject::Cover(MaterialSetter& setter, int view, ObjectLook look) {
    const bool wasHidden = IsHidden();
    std::erase_if(_viewLooks, [view](const ViewLook& cover) { return cover.view == view; });
    _viewLooks.push_back({view, std::move(look)});
    Redress(setter, wasHidden);
}

void ModelObject::Uncover(MaterialSetter& setter, std::optional<int> sceneOrView) {
    if (_sceneLooks.empty() && _viewLooks.empty()) return;
    const bool wasHidden = IsHidden();
    const auto ends = [&](int id) { return !sceneOrView || *sceneOrView == id; };
    const std::size_t ended = std::erase_if(_sceneLooks, [&](const SceneLook& cover) { return ends(cover.scene); }) +
                              std::erase_if(_viewLooks, [&](const ViewLook& cover) { return ends(cover.view); });
    if (ended > 0) Redress(setter, wasHidden);
}

void ModelObject::Redress(MaterialSetter& setter, bool wasHidden) {
    if (wasHidden != IsHiddenType()) HiddenStateChanged.Raise(*this);
    setter.SetMaterials(*this, true);
    OnRegionsRefreshed();
}

// --- selected, faded, hidden ---

// The mark of the selection shines through a view, unless that shows parts.
SelectionType ModelObject::GetSelectionType() const {
    SelectionType type = Look().type;
    for (const ViewLook& view : _viewLooks) {
        const bool showsMark = view.look.display == SpecialSelection::Default;
        type = WithMark(view.look.type, showsMark && IsSelectedType(type));
    }
    return type;
}

// Whatever a view shows, the user sees what he does. To give or take a mark does nothing to the display.
static bool EndsViews(SelectionType before, SelectionType now, bool isHiddenByView) {
    const bool appears = IsHiddenType(before) && !IsHiddenType(now);
    if (appears) return isHiddenByView;
    if (WithoutMark(before) != WithoutMark(now)) return true;
    return isHiddenByView && !IsHiddenType(now) && (now == before || IsSelectedType(now));
}

void ModelObject::SetSelectionType(MaterialSetter& setter, SelectionType type, const UIState* targetState,
                                   bool changeActiveState) {
    const SelectionType before = Look().type;
    if (_viewLooks.empty() && type == before && IsHidden()) {
        const bool isShownAnyway = (targetState && targetState->GetLearningPanelState().IsOpened) ||
                                   UIStateManager::Instance().CurrentState().IsSelectedPanelOpened();
        if (!isShownAnyway) return;
    }
    _previousSelectionType = before;
    if (type == SelectionType::Selected && before == SelectionType::Fade) type = SelectionType::SelectedFade;
    if (type == SelectionType::Previous) {
        engine::LogInfo(
            engine::Format("Trying to select model '{0}' to previous selection, but it is of the same type. "
                           "Switching to default!",
                           _objectId));
        type = SelectionType::Default;
    }
    const bool wasHidden = IsHidden();
    if (EndsViews(before, type, IsHiddenType())) _viewLooks.clear();
    LookToChange().type = type;
    if (wasHidden != IsHiddenType()) HiddenStateChanged.Raise(*this);
    setter.SetMaterials(*this, changeActiveState, targetState);
    // With a target state the setter knows more than the filters: a panel may be about to speak of the object.
    if (!changeActiveState || !targetState) OnRegionsRefreshed();
}

void ModelObject::Deselect(MaterialSetter& setter, BodyModel& body) {
    SetSelectionType(setter, IsFadedType(Look().type) ? SelectionType::Fade : SelectionType::Default);
    SetSpecialType(setter, body, SpecialSelection::Default);
}

void ModelObject::Decorate(MaterialSetter& setter, bool changeActiveState) {
    setter.SetMaterials(*this, changeActiveState);
}

// --- with its parts ---

std::shared_ptr<SkeletalPartHierarchy> ModelObject::SpecialTypeSkeletalHierarchyPart() const {
    return std::dynamic_pointer_cast<SkeletalPartHierarchy>(SpecialTypePart());
}

bool ModelObject::IsSkeletalSpecialType() const {
    switch (SpecialType()) {
        case SpecialSelection::Default:
        case SpecialSelection::Landmarks:
        case SpecialSelection::Foramen:
            return false;
        default:
            return !SpecialTypePart() || SpecialTypeSkeletalHierarchyPart();
    }
}

void ModelObject::SetSpecialType(MaterialSetter& setter, BodyModel& body, SpecialSelection type, MemberPartPtr part,
                                 PartColors parameters) {
    ObjectLook& look = LookToChange();
    if (look.display == SpecialSelection::Foramen && look.part) {
        const auto held = std::dynamic_pointer_cast<SkeletalPartHierarchy>(look.part);
        const ModelObjectPtr opening = FindInExternalModelObjectForPart(body, held.get(), this);
        if (!opening) {
            engine::LogError("ERROR: 1 didn't find foramen with NameId: " + (held ? held->NameId() : ""));
            look.display = type;
            return Decorate(setter, true);
        }
        opening->SetSelectionType(setter, SelectionType::Default);
    }
    look.display = type;
    look.part = std::move(part);
    look.shownParts = std::move(parameters);
    if (type == SpecialSelection::Foramen && look.part) {
        const auto chosen = std::dynamic_pointer_cast<SkeletalPartHierarchy>(look.part);
        const ModelObjectPtr opening = FindInExternalModelObjectForPart(body, chosen.get(), this);
        if (!opening) {
            engine::LogError(engine::Format("ERROR: 2 didn't find foramen with NameId: {0} latin: {1}",
                                            chosen ? chosen->NameId() : "", chosen ? chosen->Latin() : ""));
            return Decorate(setter, true);
        }
        opening->SetSelectionType(setter, SelectionType::Selected);
    }
    Decorate(setter, true);
}

// --- coloured, painted ---

engine::Color ModelObject::FinalColor() const {
    if (!ShownLook().showsColor) return NullColor;
    const engine::Color color = ColorizedColor();
    float hue = 0, saturation = 0, value = 0;
    color.ToHSV(hue, saturation, value);
    hue = std::fmod(std::fmod(hue + ColorizedHueModifier(), 1.0f) + 1, 1.0f);
    return engine::Color::FromHSV(hue, saturation, value).WithAlpha(color.a);
}

void ModelObject::SetColorizeEnabled(MaterialSetter& setter, bool enabled) {
    LookToChange().showsColor = enabled;
    Decorate(setter, true);
}

void ModelObject::SetColorizedColor(MaterialSetter& setter, engine::Color color) {
    SetColorizedColorAndHueModifier(setter, color, 0);
}

void ModelObject::SetColorizedHueModifier(MaterialSetter& setter, float hueModifier) {
    SetColorizedColorAndHueModifier(setter, ColorizedColor(), hueModifier);
}

void ModelObject::SetColorizedColorAndHueModifier(MaterialSetter& setter, engine::Color color, float hueModifier) {
    const auto give = [&](ObjectLook& look) {
        look.color = color;
        look.hue = hueModifier;
    };
    LookToChange().showsColor = true;
    const auto last =
        std::ranges::find_if(_sceneLooks.rbegin(), _sceneLooks.rend(), &PassingScene::HasOwnColors, &SceneLook::scene);
    for (auto cover = _sceneLooks.rbegin(); cover != last; ++cover) give(cover->look);
    give(last == _sceneLooks.rend() ? _ownLook : last->look);
    Decorate(setter, true);
}

void ModelObject::SetPaint3dMaterial(MaterialSetter& setter, std::shared_ptr<engine::Material> material) {
    _paint3dMaterial = std::move(material);
    Decorate(setter, true);
}

// --- the filters ---

Sex ModelObject::GetSex() const { return SexObjectDataManager::Instance().GetSex(_normalizedObjectId); }

void ModelObject::SetParentRegion(std::shared_ptr<const Region> region) {
    if (_parentRegions.empty())
        BodyModelManager::Instance().OnRegionsRefreshed.Add(this, &ModelObject::OnRegionsRefreshed);
    _parentRegions.push_back(std::move(region));
}

bool ModelObject::IsVisibleInRegion() const {
    if (_parentRegions.empty()) return true;
    const RegionObjectDataManager& filter = RegionObjectDataManager::Instance();
    return std::any_of(_parentRegions.begin(), _parentRegions.end(),
                       [&](const RegionPtr& region) { return filter.IsRegionVisible(region.get()); });
}

bool ModelObject::IsVisibleInSex() const {
    const Sex sex = GetSex();
    if (sex == Sex::Neutral) return true;
    const Sex current = SexObjectDataManager::Instance().CurrentSex();
    engine::LogInfo([&] {
        return "IsVisibleInSex " + engine::EnumName(sex) + " " + engine::EnumName(current) + " " +
               engine::ToText(sex == current);
    });
    return sex == current;
}

// During an isolation the selection wears no mark.
static bool IsChosen(const ModelObject& object) {
    if (object.IsSelected() || RegionObjectDataManager::Instance().IsPointedAt(object.ObjectId())) return true;
    const SelectionState& state = UIStateManager::CurrentBodySelection();
    return state.IsIsolationMode() &&
           std::ranges::any_of(state.Selected(), [&](const ModelObjectPtr& it) { return it.get() == &object; });
}

// The search and the lists also lead to structures outside the locked regions, which are seen while they are chosen.
bool ModelObject::IsShown() const {
    return !IsHiddenType() && (IsVisibleInRegion() || IsChosen(*this)) && IsVisibleInSex();
}

bool ModelObject::IsHidden() const {
    if (GetSex() != Sex::Neutral) engine::LogInfo("IsHidden");
    return !IsShown();
}

void ModelObject::OnRegionsRefreshed() {
    if (engine::Node* node = SceneNode()) node->SetActive(IsShown());
}

void ModelObject::OnCurrentSexUpdated() { OnRegionsRefreshed(); }

}  // namespace atlas
