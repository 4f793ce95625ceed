// How a structure is displayed, and whether it is seen at all.
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/IModelObjectMaterialSetter.h"
#include "body/looks/PassingView.h"
#include "body/model/BodyModel.h"
#include "body/model/BodyModelManager.h"
#include "body/model/ModelObject.h"
#include "body/model/TypeChanges.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/base/Log.h"
#include "state/UIStateManager.h"

namespace atlas {

// The hue modifier is added to the colour's own hue, while saturation, value and alpha stay as
// stored. With showsColor off the result is NullColor, whatever colour is kept.
engine::Color ObjectLook::FinalColor() const {
    if (!showsColor) return NullColor;
    float ownHue = 0, saturation = 0, value = 0;
    color.ToHSV(ownHue, saturation, value);
    // The inner fmod keeps the sign of a negative sum, so 1 is added and the remainder taken
    // again, which brings the hue into one turn. A hue of 0.1 with a modifier of -0.3 gives -0.2,
    // then 0.8; 0.9 with 0.3 gives 1.2, then 0.2.
    ownHue = std::fmod(std::fmod(ownHue + hue, 1.0f) + 1, 1.0f);
    return engine::Color::FromHSV(ownHue, saturation, value).WithAlpha(color.a);
}

// --- what covers it ---

// The mark of the selection shines through a view, unless that shows parts or hides it.
const ObjectLook& ModelObject::SeenLook() const {
    // Without views the user's look is returned as it is. With them the result is composed in
    // _seenLook, so a reference from an earlier call changes with the next one.
    if (_viewLooks.empty()) return Look();
    _seenLook = Look();
    for (const auto& [view, look, isOfParts, hidesMark] : _viewLooks) {
        // The mark is read from what is composed so far and not from Look(), so each view decides
        // on what the views beneath it have left.
        const bool isMarked = _seenLook.IsSelected() && look.display == SpecialSelection::Default && !hidesMark;
        _seenLook.type = WithMark(look.type, isMarked);
        // One view without colour is enough to take the colour away; a view above cannot bring it
        // back.
        _seenLook.showsColor = _seenLook.showsColor && look.showsColor;
        if (!isOfParts) continue;
        _seenLook.display = look.display;
        _seenLook.part = look.part;
        _seenLook.shownParts = look.shownParts;
    }
    return _seenLook;
}

// A passing scene takes over how the object was when it is first changed there.
ObjectLook& ModelObject::LookToChange() {
    const int scene = PassingScene::Current();
    if (scene == 0) return _lastingLook;
    // The first change in a scene pushes a copy of the look on top, and later changes in that
    // scene reuse it. With an entry of scene 1 on top and scene 2 current, an entry for 2 is
    // added, and that of 1 stays as it was.
    if (_sceneLooks.empty() || _sceneLooks.back().scene != scene) _sceneLooks.push_back({scene, ObjectLook(Look())});
    return _sceneLooks.back().look;
}

// A view has one entry at most: covering again with the same number drops the old entry and puts
// the new one on top of all other views.
void ModelObject::Cover(MaterialSetter& setter, ViewLook look) {
    const bool wasSeen = IsSeen();
    std::erase_if(_viewLooks, [&](const ViewLook& cover) { return cover.view == look.view; });
    _viewLooks.push_back(std::move(look));
    Redress(setter, wasSeen);
}

// The number is compared with scenes and views alike. When nothing lies over the lasting look,
// neither materials nor events are touched.
void ModelObject::Uncover(MaterialSetter& setter, std::optional<int> sceneOrView) {
    if (_sceneLooks.empty() && _viewLooks.empty()) return;
    const bool wasSeen = IsSeen();
    // Ending a scene can bring another selection type to light, so the type is taken before the
    // entries go.
    const SelectionType before = GetSelectionType();
    const auto ends = [&](int id) { return !sceneOrView || *sceneOrView == id; };
    const std::size_t ended = std::erase_if(_sceneLooks, [&](const SceneLook& cover) { return ends(cover.scene); }) +
                              std::erase_if(_viewLooks, [&](const ViewLook& cover) { return ends(cover.view); });
    TypeChanges::Note(*this, before);
    if (ended > 0) Redress(setter, wasSeen);
}

// Runs once the new looks are in place; wasSeen must come from before the change, as it can't be
// found out afterwards.
void ModelObject::Redress(MaterialSetter& setter, bool wasSeen) {
    TellWhetherSeen(wasSeen);
    Decorate(setter, true);
    OnRegionsRefreshed();
}

void ModelObject::TellWhetherSeen(bool wasSeen) {
    // Equality means a turn: seen before and hidden now (true and true), or unseen before and not
    // hidden by its look now (false and false).
    if (wasSeen == SeenLook().IsHidden()) HiddenStateChanged.Raise(*this);
}

// --- selected, faded, hidden ---

// Whatever a view shows, the user sees what he does. To give or take a mark does nothing to the display.
static bool EndsViews(SelectionType before, SelectionType now, bool isHiddenByView) {
    const bool appears = IsHiddenType(before) && !IsHiddenType(now);
    // An object that comes out of hiding ends the views only if one of them would still hide it.
    if (appears) return isHiddenByView;
    if (WithoutMark(before) != WithoutMark(now)) return true;
    // Here at most the mark differs. Selecting the object, or setting its type once more, ends
    // views that hide it; taking the mark away leaves them.
    return isHiddenByView && !IsHiddenType(now) && (now == before || IsSelectedType(now));
}

// Only HideOthers remembers a fading; any other type resets the memory to Default. If HideOthers
// is set on an object already hidden that way, the fading stored the first time is carried on.
static SelectionType TypeBeneathOf(const ObjectLook& before, SelectionType now) {
    if (now != SelectionType::HideOthers) return SelectionType::Default;
    return before.IsFaded() ? WithoutMark(before.type) : before.beneath;
}

void ModelObject::SetSelectionType(MaterialSetter& setter, SelectionType type, const UIState* targetState,
                                   bool changeActiveState) {
    const SelectionType before = Look().type;
    // Setting the same type on an unseen object without views is skipped, unless a panel is open
    // that may show it anyway.
    if (_viewLooks.empty() && type == before && !IsSeen()) {
        const bool isShownAnyway = (targetState && targetState->GetLearningPanelState().IsOpened) ||
                                   UIStateManager::Instance().CurrentState().IsSelectedPanelOpened();
        if (!isShownAnyway) return;
    }
    _previousSelectionType = before;
    const bool isMarkedNow = type == SelectionType::Selected && !IsSelectedType(before);
    // Selecting a faded object adds the mark to its fading instead of replacing it, so that
    // Deselect can return to the faded type.
    if (isMarkedNow && IsFadedType(before)) type = WithMark(before, true);
    // Previous is a request and no state to be stored, so it ends as Default here.
    if (type == SelectionType::Previous) {
        engine::LogInfo(
            engine::Format("Trying to select model '{0}' to previous selection, but it is of the same type. "
                           "Switching to default!",
                           _objectId));
        type = SelectionType::Default;
    }
    // Both this and the check for a hiding view need the views as they were, so they come before
    // the views are cleared.
    const bool wasSeen = IsSeen();
    if (EndsViews(before, type, SeenLook().IsHidden())) _viewLooks.clear();
    ObjectLook& look = LookToChange();
    // Must precede the assignment of the type, since it reads the old type from the same look.
    look.beneath = TypeBeneathOf(look, type);
    look.type = type;
    TypeChanges::Note(*this, before);
    TellWhetherSeen(wasSeen);
    Decorate(setter, changeActiveState, targetState);
    // With a target state the setter knows more than the filters: a panel may be about to speak of the object.
    if (!changeActiveState || !targetState) OnRegionsRefreshed();
}

// A faded object loses just its mark; one that is not faded becomes Default. Resetting the special
// display afterwards also deselects the opening that a bone has shown.
void ModelObject::Deselect(MaterialSetter& setter, BodyModel& body) {
    SetSelectionType(setter, IsFaded() ? WithoutMark(GetSelectionType()) : SelectionType::Default);
    SetSpecialType(setter, body, SpecialSelection::Default);
}

void ModelObject::Decorate(MaterialSetter& setter, bool changeActiveState, const UIState* targetState) {
    setter.SetMaterials(*this, changeActiveState, targetState);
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
            // A display without a part counts as skeletal; with a part, it does so only if that is
            // a SkeletalPartHierarchy.
            return !SpecialTypePart() || SpecialTypeSkeletalHierarchyPart();
    }
}

void ModelObject::SetSpecialType(MaterialSetter& setter, BodyModel& body, SpecialSelection type, MemberPartPtr part,
                                 ShownParts parameters) {
    ObjectLook& look = LookToChange();
    // The old opening is let go while the look still holds its part. If the same opening is chosen
    // again, say with another side, it goes to Default here and is selected again below.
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
    // Asks look.part, because the parameter has been moved from. If no structure is found for the
    // opening, the bone still keeps the new display and is dressed for it.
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

void ModelObject::SetColorizeEnabled(MaterialSetter& setter, bool enabled) {
    // Colour and hue stay stored, so enabling again brings back the same colour.
    LookToChange().showsColor = enabled;
    Decorate(setter, true);
}

void ModelObject::SetColorizedColor(MaterialSetter& setter, engine::Color color) {
    // A new colour starts without a hue modifier; the one of the former colour is dropped.
    SetColorizedColorAndHueModifier(setter, color, 0);
}

void ModelObject::SetColorizedHueModifier(MaterialSetter& setter, float hueModifier) {
    SetColorizedColorAndHueModifier(setter, ColorizedColor(), hueModifier);
}

// Whatever a view shows, the user sees the colour that he gives.
void ModelObject::SetColorizedColorAndHueModifier(MaterialSetter& setter, engine::Color color, float hueModifier) {
    const bool isHiddenByView = SeenLook().IsHidden() && !IsHiddenType();
    // Setting the present type again changes nothing in the look but makes EndsViews drop the
    // hiding views. It also makes that type the previous one. Clearing the colour does not bring a
    // hidden object into sight.
    if (isHiddenByView && !engine::Same(color, NullColor)) SetSelectionType(setter, GetSelectionType());
    // Views that remain must let the colour through, since SeenLook shows it only if all of them
    // do.
    for (ViewLook& view : _viewLooks) view.look.showsColor = true;
    const auto give = [&](ObjectLook& look) {
        look.color = color;
        look.hue = hueModifier;
    };
    // Comes before the search, as it may add an entry to _sceneLooks, which would invalidate the
    // iterators and has to receive the colour too.
    LookToChange().showsColor = true;
    const auto last =
        std::ranges::find_if(_sceneLooks.rbegin(), _sceneLooks.rend(), &PassingScene::HasOwnColors, &SceneLook::scene);
    // The colour goes down from the newest scene to the first one with colours of its own, and no
    // further. If scene 1 has its own and scene 2 above it has not, both get it and the lasting
    // look does not; if neither has, the lasting look gets it as well.
    for (auto cover = _sceneLooks.rbegin(); cover != last; ++cover) give(cover->look);
    give(last == _sceneLooks.rend() ? _lastingLook : last->look);
    Decorate(setter, true);
}

std::shared_ptr<engine::Material> ModelObject::Paint3dMaterial(std::size_t mesh) const {
    // Meshes beyond the end of the list share its last material: with three materials, mesh 5 gets
    // the one at index 2, and a single one serves all. The check for an empty list keeps size() -
    // 1 from wrapping round.
    return _paint3dMaterials.empty() ? nullptr : _paint3dMaterials[std::min(mesh, _paint3dMaterials.size() - 1)];
}

void ModelObject::SetPaint3dMaterials(MaterialSetter& setter, engine::MaterialList materials) {
    _paint3dMaterials = std::move(materials);
    Decorate(setter, true);
}

void ModelObject::SetPaint3dMaterial(MaterialSetter& setter, std::shared_ptr<engine::Material> material) {
    // A null material becomes an empty list and not a list holding null, so that Has3dPaint()
    // turns false.
    SetPaint3dMaterials(setter, material ? engine::MaterialList{std::move(material)} : engine::MaterialList());
}

// --- the filters ---

static Sex SexOfId(std::string_view id) { return SexObjectDataManager::Instance().GetSex(GetNormalizedObjectId(id)); }

Sex ModelObject::GetSex() const {
    // Some of its meshes may be there for each.
    const bool isOfBoth = !_meshesOfOneSex.empty() && !std::ranges::all_of(GetRenderers(), [&](const auto& renderer) {
        // A single mesh whose node differs in sex from the object's id makes the whole structure
        // neutral; a renderer that is gone counts as differing.
        return renderer && SexOfId(renderer->GetNode()->Name()) == SexOfId(_objectId);
    });
    return isOfBoth ? Sex::Neutral : SexOfId(_objectId);
}

void ModelObject::SetParentRegion(std::shared_ptr<const Region> region) {
    // Subscribes with the first region only, so that an object in several regions is refreshed
    // once per event.
    if (_parentRegions.empty())
        BodyModelManager::Instance().OnRegionsRefreshed.Add(this, &ModelObject::OnRegionsRefreshed);
    _parentRegions.push_back(std::move(region));
}

// One visible region is enough, and an object without regions passes the filter.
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

// During an isolation the selection wears no mark, and the bones that a page speaks of are isolated with their muscle.
static bool IsChosen(const ModelObject& object) {
    if (object.IsSelected() || RegionObjectDataManager::Instance().IsPointedAt(object.ObjectId())) return true;
    const SelectionState& state = UIStateManager::CurrentBodySelection();
    const auto isOneOf = [&](const ModelObjectList& objects) {
        return std::ranges::any_of(objects, [&](const ModelObjectPtr& other) { return other.get() == &object; });
    };
    return state.IsIsolationMode() && (isOneOf(state.Selected()) || isOneOf(state.Isolated()));
}

// The search and the lists also lead to structures outside the locked regions, which are seen while they are chosen.
bool ModelObject::IsSeen() const {
    // Being chosen lifts the region filter alone: a selected structure outside the visible regions
    // is seen, but not if its look hides it or it belongs to the other sex.
    return !SeenLook().IsHidden() && (IsVisibleInRegion() || IsChosen(*this)) && IsVisibleInSex();
}

void ModelObject::OnRegionsRefreshed() {
    if (engine::Node* node = SceneNode()) node->SetActive(IsSeen());
}

void ModelObject::OnCurrentSexUpdated() {
    // A structure with meshes for both sexes stays active when the sex changes, so its single
    // meshes are switched besides the node as a whole.
    ShowMeshesOfSex();
    OnRegionsRefreshed();
}

}  // namespace atlas
