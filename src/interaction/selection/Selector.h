// Turns a tap on the body, or a click on a structure in a list, into the right reaction: a part of a bone is picked,
// the camera flies to the structure, it is selected or no longer selected. Also carries out what scene actions do to
// the display and the selection.
//
// Operations with an interface state write the new selection into that one, so that a caller changes panels and
// selection in one step; without it they change the current state. The given one belongs to the caller.
#pragma once

#include <functional>

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/rays/MeshHit.h"
#include "interaction/selection/SomavistaAction.h"
#include "state/UIState.h"

namespace atlas {

class BodyRegion;
class BodySystemObject;
class ModelObject;

struct ClickOptions {
    bool forceToSelect = false;            // selects and flies there, and never takes out of the selection
    const engine::MeshHit* hit = nullptr;  // of a tap on the body
    bool saveToHistory = true;
    const UIState* uiStateToBeChanged = nullptr;
};

class Selector {
public:
    // While it is set, a tap adds to the selection.
    bool IsMultiSelectionAllowed() const { return _isMultSelect; }
    void SetMultiSelectionAllowed(bool allowed) { _isMultSelect = allowed; }
    // Asked about every click; false ends it.
    std::function<bool(const ModelObjectPtr&)> OnClickFilterAction;
    // Takes the picked parts of bones in place of the select panel. The part may be none.
    using OnSkeletalPart =
        std::function<void(const ModelObjectPtr&, const PartOnSide& part, bool isClickedOnBodyModel)>;
    OnSkeletalPart ClickedOnSkeletalPartAction;

    // --- clicks ---
    void ClickedOn(const engine::Node* sceneNode, const engine::MeshHit* hit);
    void ClickedOn(const ModelObjectPtr& modelObject, const ClickOptions& options = {});
    // General structures are planes and lines: they say nothing without the body around them. False for any other.
    static bool ZoomWithBody(const ModelObjectPtr& object);

    // --- the selection ---
    void DoSelect(const ModelObjectList& objects, const UIState* uiStateToBeChanged = nullptr);
    // Dresses the objects, and returns the state in place of committing it.
    UIState DoSelectWithoutStateChange(const ModelObjectList& objects, const UIState* uiStateToBeChanged = nullptr);
    // Ends an isolation, too.
    void DoDeselect(const ModelObjectList& toRemove, const UIState* uiStateToBeChanged = nullptr);
    void DeselectAllObjects();
    void SelectAllSubobjects(const ModelObjectPtr& object);
    void SelectBodySystem(const BodySystemObject& system);
    void SelectBodyRegion(const BodyRegion& region, bool zoomOnObjects);

    // --- the display ---
    // The display of a bone on which parts of this kind are chosen. For openings the bone stays as it is.
    static SpecialSelection ConvertCovertType(SkeletalPartHierarchy::CoverType coverType);
    // Hide, HideAllOthers, Show, Fade, RemoveFade, FadeOthers, ShowOthers.
    void ChangeDisplay(SceneAction action, const ModelObjectList& objects, const UIState* uiStateToBeChanged = nullptr);

private:
    void ClickedOnForamen(const ModelObjectPtr& foramen, const UIState* uiStateToBeChanged);
    void PickPart(const ModelObjectPtr& modelObject, const ClickOptions& options);
    void ClickedOnSkeletalPart(const ModelObjectPtr& modelObject, const PartOnSide& part);

    bool _isMultSelect = false;
};

}  // namespace atlas
