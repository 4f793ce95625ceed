// How a structure is displayed, and whether it is seen at all.
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/IModelObjectMaterialSetter.h"
#include "body/model/BodyModel.h"
#include "body/model/BodyModelManager.h"
#include "body/model/ModelObject.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/base/Log.h"
#include "state/UIStateManager.h"

namespace atlas {

// --- selected, faded, hidden ---

void ModelObject::StoreSelectionType(SelectionType type) {
    const bool wasHidden = IsHidden();
    _selectionType = type;
    if (wasHidden != atlas::IsHiddenType(type)) HiddenStateChanged.Raise(*this);
}

void ModelObject::SetSelectionType(MaterialSetter& setter, SelectionType type, const UIState* targetState,
                                   bool changeActiveState) {
    if (type == _selectionType && IsHidden()) {
        const bool isShownAnyway = (targetState && targetState->GetLearningPanelState().IsOpened) ||
                                   UIStateManager::Instance().CurrentState().IsSelectedPanelOpened();
        if (!isShownAnyway) return;
    }
    _previousSelectionType = _selectionType;
    if (type == SelectionType::Selected && _selectionType == SelectionType::Fade) type = SelectionType::SelectedFade;
    if (type == SelectionType::Previous) {
        engine::LogInfo(
            engine::Format("Trying to select model '{0}' to previous selection, but it is of the same type. "
                           "Switching to default!",
                           _objectId));
        type = SelectionType::Default;
    }
    StoreSelectionType(type);
    setter.SetMaterials(*this, changeActiveState, targetState);
    // With a target state the setter knows more than the filters: a panel may be about to speak of the object.
    if (!changeActiveState || !targetState) OnRegionsRefreshed();
}

void ModelObject::Deselect(MaterialSetter& setter, BodyModel& body) {
    SetSelectionType(setter, IsFaded() ? SelectionType::Fade : SelectionType::Default);
    SetSpecialType(setter, body, SpecialSelection::Default);
}

void ModelObject::Decorate(MaterialSetter& setter, bool changeActiveState) {
    setter.SetMaterials(*this, changeActiveState);
}

// --- with its parts ---

std::shared_ptr<SkeletalPartHierarchy> ModelObject::SpecialTypeSkeletalHierarchyPart() const {
    return std::dynamic_pointer_cast<SkeletalPartHierarchy>(_specialTypePart);
}

bool ModelObject::IsSkeletalSpecialType() const {
    switch (_specialType) {
        case SpecialSelection::Default:
        case SpecialSelection::Landmarks:
        case SpecialSelection::Foramen:
            return false;
        default:
            return !_specialTypePart || SpecialTypeSkeletalHierarchyPart();
    }
}

void ModelObject::SetSpecialType(MaterialSetter& setter, BodyModel& body, SpecialSelection type, MemberPartPtr part,
                                 PartColors parameters) {
    if (_specialType == SpecialSelection::Foramen && _specialTypePart) {
        const auto held = SpecialTypeSkeletalHierarchyPart();
        const ModelObjectPtr opening = FindInExternalModelObjectForPart(body, held.get(), this);
        if (!opening) {
            engine::LogError("ERROR: 1 didn't find foramen with NameId: " + (held ? held->NameId() : ""));
            _specialType = type;
            return Decorate(setter, true);
        }
        opening->SetSelectionType(setter, SelectionType::Default);
    }
    _specialType = type;
    _specialTypePart = std::move(part);
    _specialParameters = std::move(parameters);
    if (type == SpecialSelection::Foramen && _specialTypePart) {
        const auto chosen = SpecialTypeSkeletalHierarchyPart();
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
    if (!_colorizeEnabled) return NullColor;
    float hue = 0, saturation = 0, value = 0;
    _colorizedColor.ToHSV(hue, saturation, value);
    hue = std::fmod(std::fmod(hue + _colorizedHueModifier, 1.0f) + 1, 1.0f);
    return engine::Color::FromHSV(hue, saturation, value).WithAlpha(_colorizedColor.a);
}

void ModelObject::SetColorizeEnabled(MaterialSetter& setter, bool enabled) {
    _colorizeEnabled = enabled;
    Decorate(setter, true);
}

void ModelObject::SetColorizedColor(MaterialSetter& setter, engine::Color color) {
    SetColorizedColorAndHueModifier(setter, color, 0);
}

void ModelObject::SetColorizedHueModifier(MaterialSetter& setter, float hueModifier) {
    SetColorizedColorAndHueModifier(setter, _colorizedColor, hueModifier);
}

void ModelObject::SetColorizedColorAndHueModifier(MaterialSetter& setter, engine::Color color, float hueModifier) {
    _colorizedColor = color;
    _colorizedHueModifier = hueModifier;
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
    if (object.IsSelected()) return true;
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
