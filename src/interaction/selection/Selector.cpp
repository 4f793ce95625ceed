/*
 * Decides what a tap in the scene leads to: the click of a pin, the choice of a part of a bone, a
 * zoom, or a Select or Deselect made through BodySceneActionController. The overload for nodes
 * finds the pin or structure and hands a structure on to the other one, which filters and tracks
 * it. Openings then go their own way; for other structures a part is picked first, and the
 * selection is changed only outside an isolation. An interface state that came with the tap goes
 * along with the action, or through Apply where a path ends without one.
 */
#include "interaction/selection/Selector.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/base/Log.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/ILandmarkPin.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "interaction/touch/PointedAt.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::LogError;

namespace {

constexpr std::string_view BodyShellId = "body main";  // what general structures are shown with

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// A bone in the middle has both, and one row for them.
bool IsRightOneOfTwo(const ModelObject& opening, const ModelObject& bone) {
    // False for the openings of a bone that itself lies on one side, even for a right one.
    return bone.BodyPosition() == BodyObjectPosition::Center &&
           GetPairedType(opening.ObjectId()) == PairedType::PairedRight;
}

// Null means that the caller has no state to hand over. ChangeState receives a copy, so the
// caller's state stays as it is.
void Apply(const UIState* state) {
    if (state) UIStateManager::Instance().ChangeState(UIState(*state));
}

}  // namespace

// False means that nothing was zoomed, and the callers then zoom to the object alone. If the shell
// is not found, the focus is on the object without it.
bool Selector::ZoomWithBody(const ModelObjectPtr& object) {
    if (object->GetParentSystemType() != BodySystemsType::GeneralAnatomy) return false;
    ModelObjectList objects{object};
    if (const ModelObjectPtr shell = Body().FindBy(BodyShellId)) objects.push_back(shell);
    ObjectZoomer().IsolationFocus(objects, {.resetModelToDefaultPosition = true, .focus = object, .zoomCloser = true});
    return true;
}

void Selector::ClickedOn(const engine::Node* sceneNode, const engine::MeshHit* hit) {
    if (!sceneNode) return;
    // Comes before the search for a structure, so a node on this layer is never taken for a part
    // of the body.
    if (sceneNode->Layer() == LayerMapping::LandmarkPins) {
        if (auto* pin = sceneNode->GetAbove<ILandmarkPin>()) return pin->OnClick();
        return LogError("clicked on landmark pin and does not have LandmarkPins component", sceneNode);
    }
    // A node that belongs to no structure is passed over.
    if (const ModelObjectPtr modelObject = Body().FindBy(sceneNode)) return ClickedOn(modelObject, {.hit = hit});
}

void Selector::ClickedOn(const ModelObjectPtr& modelObject, const ClickOptions& options) {
    // A tap that the filter refuses leaves no trace: it is not tracked, and the interface state is
    // not applied. Without a filter every structure passes.
    if (OnClickFilterAction && !OnClickFilterAction(modelObject)) return;
    Tracking::Instance().Send(&ITrackingService::Selected, modelObject->GetNormalizedObjectId());
    if (modelObject->GetParentSystemType() == BodySystemsType::SkeletalForamen)
        return ClickedOnForamen(modelObject, options.uiStateToBeChanged);

    // Has to come before the return for isolations, or no part could be picked there.
    PickPart(modelObject, options);
    if (Body().IsIsolationMode()) return Apply(options.uiStateToBeChanged);

    const ModelObjectList& selected = Body().SelectedObjects();
    // Settled before any action is made, so the checks below go by the selection as it was when
    // the tap came.
    const bool isSelected = Contains(selected, modelObject);
    // A second tap on the only selected structure zooms to it and does not deselect it.
    if (isSelected && selected.size() == 1) {
        if (!ZoomWithBody(modelObject)) ObjectZoomer().Zoom(ModelObjectList{modelObject});
        return Apply(options.uiStateToBeChanged);
    }
    // Reached with several structures selected. Example: of three selected ones, a tap on one
    // deselects it and leaves two; with forceToSelect all three stay, and the view only zooms to
    // the tapped one.
    if (isSelected && !options.forceToSelect)
        return BodySceneActionController::Instance().MakeAction(SceneAction::Deselect, {modelObject},
                                                                options.saveToHistory, options.uiStateToBeChanged);
    if (!isSelected) {
        if (GlobalState* state = GlobalState::Instance()) state->AddSelectedObjectsToHistory(modelObject);
        BodySceneActionController::Instance().MakeAction(SceneAction::Select, {modelObject}, options.saveToHistory,
                                                         options.uiStateToBeChanged);
    }
    if (options.forceToSelect && !ZoomWithBody(modelObject)) ObjectZoomer().Zoom(modelObject);
}

// An opening belongs to a bone, and is one of its parts while the bone is isolated.
void Selector::ClickedOnForamen(const ModelObjectPtr& foramen, const UIState* uiStateToBeChanged) {
    // Outside an isolation a tap on an opening does nothing.
    if (!Body().IsIsolationMode()) return;
    const ModelObjectList& isolated = Body().IsolatedObjects();
    const auto owner =
        SkeletalPartHierarchy::GetParentAndRelatedSkeletalPart(*foramen, {isolated.begin(), isolated.end()});
    // The cast keeps a null pointer null, so a search without result is caught below.
    const auto bone = std::static_pointer_cast<ModelObject>(owner.foundParent);
    // The info panel lists the parts of the first structure, not those of the bones that are isolated with it.
    if (!bone)
        LogError("couldn't find parent of selected foramen");
    else if (ClickedOnSkeletalPartAction || bone->GetNormalizedObjectId() == isolated.front()->GetNormalizedObjectId())
        ClickedOnSkeletalPart(bone, {owner.relatedPart, IsRightOneOfTwo(*foramen, *bone)});
    // Also done when no bone was found or its part was not reported.
    Apply(uiStateToBeChanged);
}

// A bone that shows its parts tells which one lies under the finger. The tap goes on in any case.
void Selector::PickPart(const ModelObjectPtr& modelObject, const ClickOptions& options) {
    const bool isChosen =
        Contains(Body().IsolatedObjects(), modelObject) || Contains(Body().SelectedObjects(), modelObject);
    // Without a hit there is no point on the surface from which a part could be read.
    if (!options.hit || !isChosen || !modelObject->IsSkeletalSpecialType()) return;
    // The colour found at the hit is what identifies the part in the next step.
    const engine::Color color = SkeletalPartPick::GetSelectedColor(*modelObject, *options.hit);
    const SkeletalPartPtr part = SkeletalPartPick::GetSkeletalPartHierarchy(
        *modelObject, color, atlas::ConvertCovertType(modelObject->SpecialType()));
    engine::LogInfo([&] { return "selected part Color: " + color.ToHex(); });
    // Comes before the check for null, so the receiver also hears of a tap that met no part.
    ClickedOnSkeletalPart(modelObject, part);
    if (part) return;
    Apply(options.uiStateToBeChanged);
    modelObject->Decorate(ModelObjectMaterialSetter::Instance(), true);
}

// A set action takes the place of the service, which is then not called. With neither of them set,
// the choice has no effect.
void Selector::ClickedOnSkeletalPart(const ModelObjectPtr& modelObject, const PartOnSide& part) {
    if (ClickedOnSkeletalPartAction) return ClickedOnSkeletalPartAction(modelObject, part, true);
    if (const auto& selectPart = InteractionServices::Current().selectPart) selectPart(part, true);
}

}  // namespace atlas
