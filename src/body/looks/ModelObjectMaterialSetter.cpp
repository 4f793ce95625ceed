/*
 * Works out the list of materials for each renderer of a structure from its present look. Each
 * list starts with the standard materials, one for each part of the mesh and perhaps a colour,
 * goes on with the layers of selection and marked areas, and ends with the paint. Most materials
 * come from the wardrobe under a key that describes the look, so that equal looks yield the same
 * pointers and an unchanged renderer can be left alone. The look is asked from Sight at each step
 * and is not stored here. Creating the setter also starts a listener that refreshes the visibility
 * of regions when the selection changes.
 */
#include "body/looks/ModelObjectMaterialSetter.h"

#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/Flickering.h"
#include "body/looks/SelectionTypes.h"
#include "body/looks/ShaderManager.h"
#include "body/looks/Sight.h"
#include "body/model/AreaRows.h"
#include "body/model/BodyModelManager.h"
#include "body/model/CoverTypes.h"
#include "common/UserManager.h"
#include "common/Utils3D.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/base/Single.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::MaterialList;
using MaterialType = ShaderManager::MaterialType;

namespace {

// About 0.17. It replaces the alpha of the structure's own colour while it is faded.
constexpr float ColorizedFadeAlpha = 44 / 255.0f;
constexpr float VeilOverColor = 0.15f;  // what is left of its density

bool HasOpenPanel(const UIState& state) {
    return state.GetLearningPanelState().IsOpened || state.IsSelectedPanelOpened();
}

// What a panel speaks of is shown also outside the regions to which the view is locked.
bool IsToBeActive(const ModelObject& modelObject, const UIState* targetState) {
    if (Sight::Shows(modelObject)) return true;
    // An open panel does not bring back a structure that is hidden or does not belong to the shown
    // sex.
    if (Sight::LookOf(modelObject).IsHidden() || !modelObject.IsVisibleInSex()) return false;
    // The target state counts with either panel, the current state only with the learning panel.
    return (targetState && HasOpenPanel(*targetState)) ||
           UIStateManager::Instance().CurrentState().GetLearningPanelState().IsOpened;
}

// What is shown outside the locked regions comes and goes with the selection, an isolation, or the learning panel.
struct RegionLockKeeper : engine::Object {
    RegionLockKeeper() { UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &RegionLockKeeper::Follow); }

    void Follow(const DeltaState& change) {
        if (!RegionObjectDataManager::Instance().IsAnyLocked()) return;
        // Nothing is refreshed while the learning panel is open in the new state. Closing it is
        // caught by the test of the old state below, even if the selection stayed the same.
        if (change.NewState.GetLearningPanelState().IsOpened) return;
        const SelectionState& before = *change.OldState.BodySelectionState();
        const SelectionState& now = *change.NewState.BodySelectionState();
        if (change.OldState.GetLearningPanelState().IsOpened || before.Selected() != now.Selected() ||
            before.Isolated() != now.Isolated())
            BodyModelManager::Instance().RefreshRegionVisibility();
    }
};

// A faded structure that is selected has the colour of the selection, but not while its own is being chosen.
bool IsColorBeingChosen(const ModelObject& modelObject) {
    return Sight::LookOf(modelObject).IsColorized() &&
           UIStateManager::Instance().CurrentState().IsColorizePanelOpened();
}

// Over a colour the veil of the selection would mix with it to a third one. What remains is a breath, and the outline.
void ThinOverColor(engine::Material& veil) {
    // Changes the material in place, so each call thins it further: an alpha of 0.4 becomes 0.06,
    // and a second call would make it 0.009.
    veil.SetColor(veil.GetColor().WithAlpha(veil.GetColor().a * VeilOverColor));
    veil.SetFloat("_Edge", 0);
}

bool IsForamen(const ModelObject& modelObject) {
    return modelObject.GetParentSystemType() == BodySystemsType::SkeletalForamen;
}

// For each part of the renderer's mesh. `part` counts those of all the structure's meshes; a style brings one material
// for them all.
MaterialList OwnMaterialsOf(const ModelObject& modelObject, const engine::Renderer& renderer, std::size_t& part) {
    const MaterialList& all = modelObject.OriginalMaterial;
    MaterialList own;
    // `part` runs on from one renderer to the next. With five originals and meshes of two and
    // three parts, the first takes 0 and 1, the second 2, 3 and 4. Past the end the last material
    // is repeated, which is how a single one serves all. A renderer that reports no parts still
    // takes one, and without originals the list keeps its length but holds nulls.
    for (int i = 0; i < std::max(renderer.PartCount(), 1); ++i, ++part)
        own.push_back(all.empty() ? nullptr : all[std::min(part, all.size() - 1)]);
    return own;
}

// An area without a name would be dead to taps. Authors see all that is painted.
ShownParts OnlyNamed(const ModelObject& bone, const ObjectLook& seen) {
    // A copy, since the list of colours may be extended below and the look itself must stay as it
    // is.
    ShownParts shown = seen.shownParts;
    // A look that already names its colours is passed on unchanged, and so is anything that is not
    // of the skeletal system.
    const bool isLimited = !shown.colors.empty() || bone.GetParentSystemType() != BodySystemsType::Skeletal;
    if (isLimited || UserManager::IsCurrentUserAdmin()) return shown;
    const SkeletalPartHierarchy::CoverType kind = ConvertCovertType(seen.display);
    for (const SkeletalPartPtr& row : AreaRows::On(bone, kind))
        if (row->EnumCoverType() == kind) shown.colors.push_back(Utils3D::HexToColor(row->ColorHex()));
    // Black is no area: without a colour, all would be shown.
    shown.colors.push_back(seen.part ? Utils3D::HexToColor(seen.part->ColorHex()) : NullColor);
    return shown;
}

// The meshes that one sex alone has lie over those of both. Where the skin is seen through, it is no darker there: they
// are drawn first, and cover what lies right beneath them.
int TurnOf(const ModelObject& modelObject, const engine::Renderer& renderer) {
    // These numbers are added to the queue in DrawInTurn, so the lower one is drawn first: from a
    // queue of 3000, Above gets 3001 and Beneath 3002. Zero stands for no change.
    constexpr int Above = 1, Beneath = 2;
    const auto& ofOneSex = modelObject.MeshesOfOneSex();
    if (ofOneSex.empty()) return 0;
    return ofOneSex.contains(renderer.GetNode()->Name()) ? Above : Beneath;
}

void DrawInTurn(engine::Material& material, int turn) {
    if (turn == 0) return;
    material.SetQueue(material.EffectiveQueue() + turn);
    // The 1 is Above in TurnOf, and the two must change together. Only these meshes write depth,
    // so that those drawn after them fail the depth test where they lie behind.
    if (turn == 1) material.SetInt("_ZWrite", 1);
}

std::string TextureOf(const ModelObject& modelObject) {
    const AbstractObjectHierarchy* row = modelObject.ObjectHierarchy();
    // Structures without a row share the empty name, and with it a wardrobe entry if the rest of
    // the look is equal.
    return row ? row->Texture : "";
}

}  // namespace

ModelObjectMaterialSetter::ModelObjectMaterialSetter() { engine::Single<RegionLockKeeper>::Instance(); }

ModelObjectMaterialSetter& ModelObjectMaterialSetter::Instance() {
    return engine::Single<ModelObjectMaterialSetter>::Instance();
}

void ModelObjectMaterialSetter::SetMaterials(ModelObject& modelObject, bool changeActiveState,
                                             const UIState* targetState) {
    engine::Node* node = modelObject.SceneNode();
    if (!node) return;
    if (changeActiveState) {
        node->SetActive(IsToBeActive(modelObject, targetState));
        // A hidden structure keeps the materials it had, so it has to be dressed again when it is
        // shown. Without changeActiveState it is dressed even while hidden.
        if (Sight::LookOf(modelObject).IsHidden()) return;
    }
    // What a group shows are structures of their own.
    if (!modelObject.Children().empty() || modelObject.GetRenderers().empty()) return;
    // Made once for the whole structure and shared by its renderers, so that flickering is started
    // once in a call and not for each mesh.
    const MaterialList layers = GetLayers(modelObject);
    // Both count across the renderers of the structure. OwnMaterialsOf moves `part` on, the
    // request for paint moves `mesh`.
    std::size_t part = 0, mesh = 0;
    for (const auto& renderer : modelObject.GetRenderers()) {
        if (!renderer) continue;
        MaterialList materials = GetStandardMaterials(modelObject, OwnMaterialsOf(modelObject, *renderer, part),
                                                      TurnOf(modelObject, *renderer));
        // The entries for the mesh's parts must stay in front, as they are matched to the parts by
        // position. Whatever lies over them is appended.
        materials.insert(materials.end(), layers.begin(), layers.end());
        // The number goes up also where there is no paint, so that a bare mesh does not shift the
        // paint of the next.
        if (MaterialPtr paint = modelObject.Paint3dMaterial(mesh++)) materials.push_back(std::move(paint));
        // Compares pointers, not contents. This works because the wardrobe gives the same material
        // for the same look; a new copy at each call would make every renderer be set again.
        if (renderer->SharedMaterials() != materials) renderer->SetMaterials(std::move(materials));
    }
}

// What lies over all that the structure is made of.
MaterialList ModelObjectMaterialSetter::GetLayers(const ModelObject& modelObject) {
    MaterialList layers;
    const auto add = [&](MaterialPtr material) {
        if (material) layers.push_back(std::move(material));
    };
    const ObjectLook& seen = Sight::LookOf(modelObject);
    // A faded structure gets no veil, because GetFadeMaterial already tints it with the colour of
    // the selection. Two cases need it all the same: a foramen, which is not faded here, and a
    // structure whose colour is being chosen, as its fade then shows that colour instead.
    if (seen.IsSelected() && (!seen.IsFaded() || IsForamen(modelObject) || IsColorBeingChosen(modelObject))) {
        const bool flickers = seen.IsColorized();
        const MaterialPtr selected = GetSelectedMaterial(modelObject, flickers);
        if (flickers && selected) StartColorizedAndAlphaFlickering(modelObject, selected);
        add(selected);
    }
    add(GetSpecialMaterial(modelObject));
    return layers;
}

// One for each part of the renderer's mesh, and the colour over them.
MaterialList ModelObjectMaterialSetter::GetStandardMaterials(const ModelObject& modelObject, MaterialList own,
                                                             int turn) {
    const bool isForamen = IsForamen(modelObject);
    const ObjectLook& seen = Sight::LookOf(modelObject);
    // Taken before the list is changed below, so that the colour is made from, and keyed by, the
    // original of the first part and not its cutout copy.
    const MaterialPtr natural = own.empty() ? nullptr : own.front();
    // Every part wears the same faded material. The colour is not appended, since GetFadeMaterial
    // mixes it in.
    if (seen.IsFaded() && !isForamen) return MaterialList(own.size(), GetFadeMaterial(modelObject, turn));
    const SelectionTypes* types = isForamen ? SelectionTypes::Instance() : nullptr;
    if (types && types->ForamenMaterial) own.assign(own.size(), types->ForamenMaterial);

    if (seen.type == SelectionType::Selected)
        for (MaterialPtr& material : own)
            if (material) material = GetCutoutCopy(material);
    // In any other state the structure's own colour is not laid over it here.
    const bool showsColor = seen.type == SelectionType::Default || seen.type == SelectionType::Selected;
    if (showsColor && seen.IsColorized() && !isForamen) own.push_back(GetColorizedMaterial(modelObject, natural));
    return own;
}

// Each mesh of a structure has a relief of its own.
std::shared_ptr<engine::Material> ModelObjectMaterialSetter::GetColorizedMaterial(const ModelObject& modelObject,
                                                                                  const MaterialPtr& own) {
    // Whatever the maker reads from the structure has to be in the key, or one structure would be
    // handed the material of another that differs. It is passing because each new tint makes an
    // entry of its own.
    return _wardrobe.Get({.type = ShaderManager::Instance().GetOverride(MaterialType::Colorize),
                          .system = modelObject.GetParentSystemType(),
                          .own = own,
                          .tint = Sight::LookOf(modelObject).FinalColor(),
                          .isTwoSided = ShaderManager::AreTwoSided(modelObject.OriginalMaterial),
                          .isPassing = true},
                         [&] { return ShaderManager::Instance().GetColorizedMaterial(modelObject, own); });
}

// A selected structure is drawn after the other solid ones.
std::shared_ptr<engine::Material> ModelObjectMaterialSetter::GetCutoutCopy(const MaterialPtr& material) {
    // Keyed by the original alone, so structures with the same original share one copy. It is not
    // passing, so the wardrobe holds both until ForgetMaterials.
    return _wardrobe.Get({.type = MaterialType::Default, .own = material}, [&] {
        MaterialPtr copy = material->Copy();
        ShaderManager::SetMaterialRenderMode(copy.get(), ShaderManager::RenderMode::Cutout);
        return copy;
    });
}

std::shared_ptr<engine::Material> ModelObjectMaterialSetter::GetFadeMaterial(const ModelObject& modelObject, int turn) {
    // The look serves as key twice: first without a tint for the plain fade, then with tint and
    // isPassing filled in for a coloured copy of it.
    Look look{.type = ShaderManager::Instance().GetOverride(MaterialType::Fade),
              .system = modelObject.GetParentSystemType(),
              .texture = TextureOf(modelObject),
              .isTwoSided = ShaderManager::AreTwoSided(modelObject.OriginalMaterial),
              .turn = turn};
    const MaterialPtr plain = _wardrobe.Get(look, [&] {
        MaterialPtr faded = ShaderManager::Instance().GetFadeMaterial(modelObject);
        if (faded) DrawInTurn(*faded, turn);
        return faded;
    });
    const ObjectLook& seen = Sight::LookOf(modelObject);
    if (seen.IsSelected()) {
        // The steady veil is asked for, not the flickering one, whose alpha has been thinned and
        // would make the tint too faint.
        const MaterialPtr selected = GetSelectedMaterial(modelObject, false);
        if (selected) look.tint = selected->GetColor();
        look.isPassing = selected && IsColorBeingChosen(modelObject);
        // While the user chooses a colour, the structure shows it at the density of the selection.
        // Otherwise the selection's colour wins over its own.
        if (look.isPassing) look.tint = seen.FinalColor().WithAlpha(look.tint.a);
    } else if (seen.IsColorized()) {
        look.tint = seen.FinalColor().WithAlpha(ColorizedFadeAlpha);
        look.isPassing = true;
    }
    // Clear means that no tint was asked for. This is also the way out when a selected structure
    // has no selection material.
    if (!plain || look.tint == engine::Clear) return plain;
    return _wardrobe.Get(look, [&] {
        // Copied from the plain fade, which has been through DrawInTurn already; doing that again
        // would move the queue twice.
        MaterialPtr tinted = plain->Copy();
        tinted->SetColor(look.tint);
        return tinted;
    });
}

std::shared_ptr<engine::Material> ModelObjectMaterialSetter::GetSelectedMaterial(const ModelObject& modelObject,
                                                                                 bool flickers) {
    const MaterialType type = ShaderManager::Instance().GetOverride(MaterialType::Selected);
    if (IsForamen(modelObject)) {
        const SelectionTypes* types = SelectionTypes::Instance();
        const MaterialPtr shared = types ? types->ForamenSelectedMaterial : nullptr;
        // The steady material is the shared one itself, so callers must not change it. Flickering
        // gets a copy. It is not thinned, as GetStandardMaterials lays no colour under a foramen.
        if (!shared || !flickers) return shared;
        return _wardrobe.Get({.type = type, .own = shared, .isPassing = true}, [&] { return shared->Copy(); });
    }
    return _wardrobe.Get({.type = type,
                          .system = modelObject.GetParentSystemType(),
                          .texture = TextureOf(modelObject),
                          .isTwoSided = ShaderManager::AreTwoSided(modelObject.OriginalMaterial),
                          .isPassing = flickers},
                         [&] {
                             MaterialPtr veil = ShaderManager::Instance().GetSelectedMaterial(modelObject);
                             // Done inside the maker, which runs once for an entry. Outside, each
                             // new dressing would thin the shared veil again.
                             if (veil && flickers) ThinOverColor(*veil);
                             return veil;
                         });
}

std::shared_ptr<engine::Material> ModelObjectMaterialSetter::GetSpecialMaterial(const ModelObject& modelObject) {
    const ObjectLook& seen = Sight::LookOf(modelObject);
    switch (seen.display) {
        case SpecialSelection::Default:
        case SpecialSelection::Landmarks:
        case SpecialSelection::Foramen:
            return nullptr;
        default:
            break;
    }
    // This one does not come from the wardrobe, so ForgetMaterials does not renew it. NullColor
    // stands for no chosen part.
    return ShaderManager::Instance().GetRendererSkeletalPartsSurfaces(
        modelObject, seen.part ? Utils3D::HexToColor(seen.part->ColorHex()) : NullColor, OnlyNamed(modelObject, seen));
}

}  // namespace atlas
