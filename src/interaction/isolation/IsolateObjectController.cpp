/*
 * Carries out an isolation in steps: the constructor settles which objects belong to it and what
 * scene lies behind, Isolate changes looks, state, camera and display in that order, and Deisolate
 * undoes them. The scene behind is shared between successive isolations, so the last one returns
 * to where the first began. The openings of isolated bones are tracked separately, because they
 * are marked in RegionObjectDataManager and must be unmarked there.
 */
#include "interaction/isolation/IsolateObjectController.h"

#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/isolation/RelatedObjects.h"
#include "state/UIStateManager.h"

namespace atlas {

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }
ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }

// Keeps the order and leaves out what is already in the list, so an object that is both related
// and a master model appears once.
void AddNew(ModelObjectList& objects, const ModelObjectList& further) {
    for (const ModelObjectPtr& object : further)
        if (!Contains(objects, object)) objects.push_back(object);
}

std::string JoinIds(const ModelObjectList& objects) {
    std::vector<std::string> ids;
    for (const ModelObjectPtr& object : objects) ids.push_back(object->ObjectId());
    return engine::Join(ids, ", ");
}

}  // namespace

IsolateObjectController::IsolateObjectController(const ModelObjectList& objects,
                                                 const IsolateObjectController* running) {
    for (const ModelObjectPtr& object : objects)
        if (object->IsHiddenType()) object->SetSelectionType(Setter(), SelectionType::Default);
    ModelObjectList isolated = objects;
    // One object brings its related objects and master models along: with two related ones, three
    // are isolated and the first is the focus. Several objects are taken as given, without a
    // focus.
    if (isolated.size() == 1) {
        _focus = isolated.front();
        AddNew(isolated, GetRelatedObjects(*_focus));
        AddNew(isolated, _focus->GetMasterObjectModels(Body().GetBodyModel()));
    }
    _isolatedObjects = Share(std::move(isolated));
    // A scene recorded anew during a running isolation would hold the isolated view, not the
    // user's own.
    if (running)
        TakeOver(*running);
    else
        _behind = std::make_shared<SceneBehind>(PassingScene::Colors::Lasting);
}

IsolateObjectController::~IsolateObjectController() {
    // Asks first whether the manager exists, so that it is not created anew just to clear marks in
    // it.
    if (engine::Single<RegionObjectDataManager>::Exists()) ShowOpenings({});
}

// What the other one has isolated gets its colours back, and no longer shows its parts.
void IsolateObjectController::TakeOver(const IsolateObjectController& running) {
    _behind = running._behind;
    for (const ModelObjectPtr& object : *running._isolatedObjects) {
        // ShowIsolated of the new isolation turns the colours off again for the objects that both
        // share.
        object->SetColorizeEnabled(Setter(), true);
        if (!Contains(*_isolatedObjects, object))
            object->SetSpecialType(Setter(), Body().GetBodyModel(), SpecialSelection::Default);
    }
}

void IsolateObjectController::Isolate(const UIState* uiStateToBeChanged, std::function<void()> onFinished,
                                      bool dontUsePreviousPosition) {
    UIStateManager& states = UIStateManager::Instance();
    const UIState state = uiStateToBeChanged ? *uiStateToBeChanged : states.CurrentState();
    // Read before the steps below set up this isolation, since the zoom must know whether one was
    // running before.
    const bool wasAlreadyIsolated = Body().IsIsolationMode();
    _dontUsePreviousPosition = dontUsePreviousPosition;
    // The rest is only collected here. It is hidden by the transition at the end, which also takes
    // over onFinished.
    ModelObjectList others = ShowIsolated();
    states.ChangeState(state.ChangeBodySelectionState(state.BodySelectionState()->ChangeIsolated(_isolatedObjects)));
    ZoomOnIsolatedObjects(wasAlreadyIsolated);
    CameraController::ChangeDisplay(Transition::HideObjects(std::move(others), std::move(onFinished)));
}

// Also outside the locked regions, as their bones.
void IsolateObjectController::ShowOpenings(ModelObjectList openings) {
    const auto point = [](const ModelObjectList& objects, bool isPointedAt) {
        for (const ModelObjectPtr& object : objects)
            RegionObjectDataManager::Instance().SetIsPointedAt(object->ObjectId(), isPointedAt);
    };
    // Old marks go before new ones are set, so an opening in both lists ends up marked.
    point(_openings, false);
    _openings = std::move(openings);
    point(_openings, true);
}

// Returns everything that is to be hidden.
ModelObjectList IsolateObjectController::ShowIsolated() {
    ModelObjectList openings;  // of isolated bones
    for (const ModelObjectPtr& object : *_isolatedObjects) {
        if (!object->ParentBodySystem())
            engine::LogWarning("IOC model object: " + object->ObjectId() + " does not have a parent body system!");
        const ModelObjectList external = object->GetSkeletalExternalObjects(Body().GetBodyModel());
        // Passed as a function, so joining the ids is left to the logger.
        engine::LogInfo([&] { return "external objects ids: " + JoinIds(external); });
        AddNew(openings, external);
        object->SetColorizeEnabled(Setter(), false);
    }
    ShowOpenings(openings);
    ModelObjectList others;
    // Sorts the final objects: isolated ones and hidden openings get the default type and so come
    // into sight, visible openings stay as they are, and everything else goes into the returned
    // list.
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects) {
        if (!object->IsFinalBodyObject()) continue;
        const bool isOpening = Contains(openings, object);
        const bool isIsolated = Contains(*_isolatedObjects, object);
        if (isIsolated || (isOpening && object->IsHidden()))
            object->SetSelectionType(Setter(), SelectionType::Default);
        else if (!isOpening)
            others.push_back(object);
    }
    return others;
}

void IsolateObjectController::ZoomOnIsolatedObjects(bool wasAlreadyIsolated) const {
    // Needs at least one isolated object, as front() on an empty list is undefined.
    const ModelObjectPtr& first = _isolatedObjects->front();
    // A skeletal part is used only when a single object is isolated; related objects in the list
    // lead to the general focus.
    const auto part = _isolatedObjects->size() == 1 ? first->SpecialTypeSkeletalHierarchyPart() : nullptr;
    if (part)
        ObjectZoomer().IsolationFocus(first, *part, false, wasAlreadyIsolated, false);
    else
        ObjectZoomer().IsolationFocus(*_isolatedObjects, {.direction = DirectionTerm::Anterior,
                                                          .resetModelToDefaultPosition = true,
                                                          .focus = _focus,
                                                          .isAlone = true});
}

// Everybody hears of it when the scene is whole again.
void IsolateObjectController::Deisolate(std::function<void()> onFinished) {
    // The openings are cleared first, then the pose returns unless Isolate was told otherwise,
    // then looks and selection. The callback comes last and must hold a function, since calling an
    // empty one throws.
    ShowOpenings({});
    if (!_dontUsePreviousPosition) _behind->MoveBack(*_isolatedObjects);
    _behind->ComeBack(Body().GetSelectionState().SelectedList());
    onFinished();
}

}  // namespace atlas
