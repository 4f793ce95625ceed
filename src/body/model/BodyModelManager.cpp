/*
 * Holds the one current body and carries out what changes it as a whole: parsing, isolation,
 * visible layers, reset and bookmarks. Instance makes the manager on first use and parses the
 * scene's node; a later parse replaces the body and hands a mapping from old objects to new ones
 * to whoever kept them. Changes to layers and selection are first made on the objects, then
 * published as a new UIState through UIStateManager. The published state is immutable, so each
 * step derives a changed copy from it.
 */
#include "body/model/BodyModelManager.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/LevelChange.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/PassingView.h"
#include "body/looks/QualityManager.h"
#include "body/model/BodyModelLoader.h"
#include "body/model/BodyModelParser.h"
#include "body/model/CoverTypes.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "common/saved/Bookmark.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::LogError;

namespace {

// The services and the event's subscribers stand beside the manager, not in it, so they outlast
// Destroy and the making of a new manager.
struct Holder {
    std::shared_ptr<BodyModelManager> instance;
    BodyModelServices services;
    engine::Event<const ModelObjectMapping&> onModelObjectsReplaced;
};
Holder& Held() { return engine::Single<Holder>::Instance(); }

ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }

}  // namespace

// --- life ---

BodyModelManager& BodyModelManager::Instance() {
    // While the first parse runs this already returns the new manager, whose body is not ready
    // yet.
    if (!InstanceExists()) CreateInstance(GetBodyModelNode(), true);
    return *Held().instance;
}

bool BodyModelManager::InstanceExists() { return Held().instance != nullptr; }

void BodyModelManager::Destroy() { Held().instance.reset(); }

BodyModelServices& BodyModelManager::Services() { return Held().services; }

engine::Event<const ModelObjectMapping&>& BodyModelManager::OnModelObjectsReplaced() {
    return Held().onModelObjectsReplaced;
}

// With createNewInstance false an existing manager stays and only its body is parsed again, so
// Parse has a previous one to carry over. A new manager starts without, and no object is mapped
// from the old body.
void BodyModelManager::CreateInstance(engine::Node* rootNode, bool createNewInstance) {
    // The objects subscribe to the manager while they are parsed, so it is the instance before that.
    if (createNewInstance || !InstanceExists()) Held().instance = std::make_shared<BodyModelManager>();
    Held().instance->Parse(rootNode);
}

void BodyModelManager::RecreateInstance() {
    if (!InstanceExists()) return CreateInstance(GetBodyModelNode(), true);
    // The isolation is ended while the body it belongs to is still there. The region and sex data
    // are reloaded before the parse, so the new body is built with them.
    Held().instance->DoDeisolate();
    RegionObjectDataManager::Instance().Reload();
    SexObjectDataManager::Instance().Reload();
    CreateInstance(GetBodyModelNode(), false);
}

// The loaded scene keeps its body when another quality level, with a scene of its own, is chosen.
engine::Node* BodyModelManager::GetBodyModelNode() {
    const std::string& sceneName = QualityManager::GetModelSceneName();
    const engine::Scene* scene = engine::SceneManager::Find(sceneName);
    if (!scene)
        if (const auto* loader = engine::FindFirst<BodyModelLoader>(true)) scene = loader->GetNode()->GetScene();
    engine::Node* root = scene ? scene->FindRoot(BodyModelName) : nullptr;
    // The null goes on to Parse, which leaves out the loader then.
    if (!root) LogError(engine::Format("Check scene {0} if it has a root element {1}.", sceneName, BodyModelName));
    return root;
}

void BodyModelManager::Parse(engine::Node* rootNode) {
    // The old body lives until this method returns, so its objects retire only after
    // ReplaceObjects has given their holders the new ones. Until ParseModel returns there is no
    // body, and nothing it calls may use GetBodyModel: that would start another parse.
    const std::unique_ptr<BodyModel> previous = std::exchange(_bodyModel, nullptr);
    if (previous) engine::LogInfo(engine::Format("Old model ModelObject count {0}", previous->ModelObjects.size()));
    _bodyModelNode = rootNode;
    // Comes before the parse, which needs the tags and ids that Bind sets.
    if (auto* loader = rootNode ? rootNode->Get<BodyModelLoader>() : nullptr) loader->Bind();
    _bodyModel = BodyModelParser::ParseModel(rootNode, previous.get());
    for (const auto& [id, object] : _bodyModel->ModelObjects) {
        // Only a body that takes the place of another needs this; after the first parse every
        // object is passed over.
        if (!previous || !object->IsFinalBodyObject()) continue;
        object->Decorate(Setter(), false);
        object->OnRegionsRefreshed();
    }
    ReplaceObjects();
    // Made once, when there is a body, and kept through later parses.
    if (!_selector && Services().makeSelector) _selector = Services().makeSelector();
}

// Whoever has kept objects of an earlier body goes on with those of this one.
void BodyModelManager::ReplaceObjects() {
    // Old and new objects are matched by id. Systems and regions are not among ModelObjects, so
    // the type of the old object decides where to look. The result is null when the new body has
    // no such object, and whoever uses the mapping must expect that.
    const ModelObjectMapping now = [this](const ModelObjectPtr& old) -> ModelObjectPtr {
        if (!old) return nullptr;
        switch (old->GetBodyObjectType()) {
            case BodyObjectType::BodySystemType:
                return _bodyModel->FindBodySystem(GetSystemType(old->ObjectId()));
            case BodyObjectType::BodyRegionType:
                return _bodyModel->GetBodyRegion(old->ObjectId());
            default:
                return _bodyModel->Find(old->ObjectId());
        }
    };
    if (GlobalState* state = GlobalState::Instance()) {
        std::vector<ModelObjectPtr> history;
        // Objects without a successor drop out; the others keep their order.
        for (const ModelObjectPtr& old : state->SelectedObjectsHistory())
            if (ModelObjectPtr object = now(old)) history.push_back(std::move(object));
        state->SetSelectedObjectsHistory(std::move(history));
    }
    // A state manager that does not exist yet holds no old objects.
    if (engine::Single<UIStateManager>::Exists()) UIStateManager::Instance().MapModelObjects(now);
    OnModelObjectsReplaced().Raise(now);
}

// --- the body ---

BodyModel& BodyModelManager::GetBodyModel() {
    if (!_bodyModel) Parse(GetBodyModelNode());
    return *_bodyModel;
}

// Climbs to the nearest node with the tag, so a mesh deep inside a structure leads to the
// structure itself. Its name serves as the id, because the loader has renamed it. Null when no
// node on the way up has the tag.
ModelObjectPtr BodyModelManager::FindBy(const engine::Node* node) {
    while (node && node->Tag() != ModelTag) node = node->Parent();
    return node ? FindBy(node->Name()) : nullptr;
}

const std::vector<engine::Ref<engine::Node>>& BodyModelManager::MeshColliderParents() {
    // An empty result is kept as well, so the tree is not searched again when there are no such
    // nodes.
    if (!_meshColliderParents) {
        const auto found = FindNodesByName(_bodyModelNode, "MeshColliders");
        _meshColliderParents.emplace(found.begin(), found.end());
    }
    return *_meshColliderParents;
}

std::vector<engine::Node*> BodyModelManager::FindNodesByName(engine::Node* parent, std::string_view name) {
    if (!parent) return {};
    std::vector<engine::Node*> found;
    if (parent->Name() == name) found.push_back(parent);
    for (engine::Node* child : parent->Children()) {
        const auto below = FindNodesByName(child, name);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

// --- selected and isolated ---

const SelectionState& BodyModelManager::GetSelectionState() const { return UIStateManager::CurrentBodySelection(); }

void BodyModelManager::SetSelectionState(std::shared_ptr<const SelectionState> state) {
    UIStateManager::Instance().ChangeBodySelectionState(std::move(state));
}

namespace {

// The choice of a row switches a part off when it is shown already; a second one brings it back.
engine::Routine SelectPartAfterIsolation(ModelObjectPtr object, SkeletalPartPtr part) {
    // Both arguments are taken by value, since the routine goes on after its caller has returned.
    co_await engine::Seconds(0.2f);
    const auto& chooseRowOfPart = BodyModelManager::Services().chooseRowOfPart;
    const ModelObjectList& isolated = BodyModelManager::Instance().IsolatedObjects();
    if (!chooseRowOfPart || !Contains(isolated, object)) co_return;  // the user may have gone on meanwhile
    // Has to be read before the first choice, which may change it.
    const bool wasShown = object->SpecialTypeSkeletalHierarchyPart() != nullptr;
    chooseRowOfPart(part);
    if (wasShown) chooseRowOfPart(part);
}

}  // namespace

void BodyModelManager::DoIsolate(const ModelObjectPtr& modelObject, SkeletalPartPtr part,
                                 const UIState* uiStateToBeChanged, bool dontUsePreviousPosition) {
    if (modelObject) StartIsolation({modelObject}, part, uiStateToBeChanged, dontUsePreviousPosition);
}

void BodyModelManager::DoIsolate(const ModelObjectList& modelObjects, const UIState* uiStateToBeChanged,
                                 bool dontUsePreviousPosition) {
    StartIsolation(modelObjects, nullptr, uiStateToBeChanged, dontUsePreviousPosition);
}

// An empty list, or no service to make an isolation, leaves everything as it is. A part belongs to
// a single bone, so it is applied to the first object; the overload for lists passes none.
void BodyModelManager::StartIsolation(const ModelObjectList& objects, const SkeletalPartPtr& part,
                                      const UIState* uiStateToBeChanged, bool dontUsePreviousPosition) {
    if (objects.empty() || !Services().makeIsolation) return;
    Tracking::Instance().Send(&ITrackingService::OnSelectionIsolate, true);
    // The earlier isolation is still alive while the new one is made from it, and is let go by the
    // assignment.
    _isolator = Services().makeIsolation(objects, _isolator.get());
    const ModelObjectPtr bone = objects.front();
    if (part) bone->SetSpecialType(Setter(), GetBodyModel(), ConvertCovertType(part->EnumCoverType(), true), part);
    // Shared with the callback, which may run long after this method has returned and ends the
    // block then.
    const auto block = std::make_shared<InputBlock>("isolation animation finished", _bodyModelNode);
    _isolator->Isolate(
        uiStateToBeChanged,
        [=] {
            if (part) engine::RoutineRunner::StartPersistent(SelectPartAfterIsolation(bone, part));
            block->Release();
        },
        dontUsePreviousPosition);
}

void BodyModelManager::DoDeisolate(std::function<void()> onDeisolate) {
    // Taken out first, so the manager counts as not isolated while the way back still runs. A
    // second call in that time finds no isolation and calls its onDeisolate at once, without
    // waiting for the first.
    const std::shared_ptr<IIsolation> isolation = std::exchange(_isolator, nullptr);
    if (!isolation) {
        if (onDeisolate) onDeisolate();
        return;
    }
    Tracking::Instance().Send(&ITrackingService::OnSelectionIsolate, false);
    const auto block = std::make_shared<InputBlock>("deisolation finished", _bodyModelNode);
    // The isolation lives on until it has called back.
    isolation->Deisolate([isolation, block, onDeisolate = std::move(onDeisolate)] {
        block->Release();
        if (onDeisolate) onDeisolate();
    });
}

// --- coloured ---

ModelObjectList BodyModelManager::ColorizedObjects() {
    ModelObjectList colorized;
    for (const auto& system : GetBodyModel().BodySystems)
        std::copy_if(system->RelatedModelObjects().begin(), system->RelatedModelObjects().end(),
                     std::back_inserter(colorized),
                     [](const ModelObjectPtr& object) { return object->Look().HasColor(); });
    return colorized;
}

void BodyModelManager::DoClearColorized() {
    // Goes through a list of its own, so clearing a colour cannot disturb the loop.
    for (const ModelObjectPtr& object : ColorizedObjects()) object->ClearColorize(Setter());
}

// --- layers and regions ---

const std::shared_ptr<const BodySystemVisibilityState>& BodyModelManager::GetBodySystemVisibilityState() const {
    return GetSelectionState().BodySystemsVisibilityState();
}

namespace {

std::set<ModelObjectPtr> MarkedAsSelected(const SelectionState& selection) {
    // Taken before the levels change, to tell an object that loses its mark from one that had
    // none.
    std::set<ModelObjectPtr> marked;
    for (const ModelObjectPtr& object : selection.Selected())
        if (object->IsSelected()) marked.insert(object);
    return marked;
}

// A level that comes or goes gives its objects a new display. Those that have lost their mark are no longer selected.
std::shared_ptr<const SelectionState> WithoutUnmarked(const SelectionState& selection,
                                                      const std::set<ModelObjectPtr>& marked) {
    // If A and B were marked and the change took the mark from B, A stays and B goes. An object C
    // that is in the selection but had no mark before stays too, since the change took nothing
    // from it.
    ModelObjectList selected, unmarked;
    for (const ModelObjectPtr& object : selection.Selected())
        (object->IsSelected() || !marked.contains(object) ? selected : unmarked).push_back(object);
    for (const ModelObjectPtr& object : unmarked)
        object->SetSpecialType(Setter(), BodyModelManager::Instance().GetBodyModel(), SpecialSelection::Default);
    // When nothing was lost the old list is shared instead of copied.
    return selection.ChangeSelected(unmarked.empty() ? selection.SelectedList() : Share(std::move(selected)));
}

}  // namespace

void BodyModelManager::SetBodySystemsVisibilityState(std::shared_ptr<const BodySystemVisibilityState> visibility,
                                                     const VisibilityOptions& options) {
    // Publishes what the next method has only applied to the objects.
    UIStateManager::Instance().ChangeState(SetBodySystemsVisibilityStateIsolated(std::move(visibility), options));
}

UIState BodyModelManager::SetBodySystemsVisibilityStateIsolated(
    std::shared_ptr<const BodySystemVisibilityState> visibility, const VisibilityOptions& options) {
    // A pointer of its own keeps the old state alive for the comparison, whatever is published
    // meanwhile.
    const auto before = GetBodySystemVisibilityState();
    // The state to build on may be one that is not published yet. The levels are still compared
    // with the published one.
    const UIState state =
        options.uiStateToBeChanged ? *options.uiStateToBeChanged : UIStateManager::Instance().CurrentState();
    const std::set<ModelObjectPtr> marked = MarkedAsSelected(*state.BodySelectionState());
    if (!options.triggerOnChangeHandler) LogError("this was before not triggering change");
    // Normally only the systems that differ are visited. The forced way takes all of them, for
    // when the objects may not match the published state.
    for (const auto& entry :
         options.forceIteratingOverAllObjects ? visibility->Values() : before->Difference(*visibility)) {
        const auto system = GetBodyModel().GetBodySystem(entry->BodySystemType, true);
        if (system)
            LevelChange(*system, *before, *visibility, options).Apply();
        else
            LogError("BodyModelManager, visibilityState: Unknown body type appeared!");
    }
    // The selection is cleaned only now, after the levels have changed the marks. The caller has
    // to publish the result, or the state no longer matches the objects.
    return state.ChangeBodySelectionState(
        WithoutUnmarked(*state.BodySelectionState(), marked)->ChangeBodySystemsVisibility(std::move(visibility)));
}

std::set<std::string> BodyModelManager::GetVisibleModelsInSystemInRegion(BodySystemsType type) {
    const auto system = GetBodyModel().GetBodySystem(type, true);
    // Both the system and its hierarchy are needed; without one of them the result is empty.
    if (!system || !HierarchyWrapper::Instance().GetHierarchy(type)) {
        LogError("Couldn't find hierarchy for: " + engine::EnumName(type));
        return {};
    }
    const ObjectsByLevel& levels = system->ModelObjectsByLevel();
    std::set<std::string> ids;
    const int count = BodySystemLayersHelper::NumberOfLevels(type);
    // Levels count from 1. One that the system lacks is logged and passed over, so the ids of the
    // others are still returned.
    for (int level = 1; level <= count; ++level) {
        const auto groups = levels.find(level);
        if (groups == levels.end()) {
            LogError(engine::Format("Level {0} does not exist in {1}.", level, engine::EnumName(type)));
            continue;
        }
        for (const RegionGroup& group : groups->second)
            if (RegionObjectDataManager::Instance().IsRegionVisible(group.region.get()))
                for (const ModelObjectPtr& object : group.objects) ids.insert(object->ObjectId());
    }
    return ids;
}

// --- the whole scene ---

void BodyModelManager::Reset(const SceneSetup& sceneSetup) {
    RefreshRegionVisibility();  // whoever resets the scene has changed the filter before
    PassingScene::EndAll();
    // Dropped without Deisolate, so the way back is not played here.
    _isolator.reset();
    // Runs over a copy, because the selection may change while its objects are reset.
    for (const ModelObjectPtr& object : ModelObjectList(SelectedObjects()))
        object->SetSpecialType(Setter(), GetBodyModel(), SpecialSelection::Default);
    DoClearColorized();
    for (const auto& [id, object] : GetBodyModel().ModelObjects)
        if (object->Has3dPaint()) object->SetPaint3dMaterial(Setter(), nullptr);
    if (_bodyModelNode) {
        _bodyModelNode->SetPosition(sceneSetup.bodyModelPosition);
        _bodyModelNode->SetRotation(sceneSetup.bodyModelRotation);
    }
    // Starts from a state without selected objects but with the layers that are visible now. The
    // new layers are then applied to that, and the old selection does not come back with them.
    const UIState state = UIStateManager::Instance().CurrentState().ChangeBodySelectionState(
        std::make_shared<const SelectionState>(nullptr, nullptr, GetBodySystemVisibilityState()));
    // All systems are visited: if the default layers were already the published ones, the
    // difference would be empty and nothing would be refreshed.
    SetBodySystemsVisibilityState(
        BodySystemVisibilityState::GetDefault(GetBodyModel().FirstSystem()),
        {.forceIteratingOverAllObjects = true, .uiStateToBeChanged = &state, .instantChange = true});
}

namespace {

// What is no place or no rotation is passed over: it would hide the body.
void Place(engine::Node* node, const std::optional<SomaVector3>& position,
           const std::optional<SomaQuaternion>& rotation) {
    if (!node) return;
    // One infinite or undefined coordinate makes the length so too, and the position is left
    // alone.
    if (position && std::isfinite(glm::length(position->GetVector3()))) node->SetPosition(position->GetVector3());
    // A missing rotation counts as length 0 and is passed over like a zero, infinite or undefined
    // one. A quaternion of length 2 is divided by 2; one of length 1.00005 is within the tolerance
    // and used as it is.
    const float length = rotation ? glm::length(rotation->GetQuaternion()) : 0;
    if (!std::isnormal(length)) return;
    const bool isUnit = std::abs(length - 1) < 1e-4f;  // any other would also stretch the body
    node->SetRotation(isUnit ? rotation->GetQuaternion() : rotation->GetQuaternion() / length);
}

std::shared_ptr<const BodySystemVisibilityState> LayersOf(const Bookmark& bookmark,
                                                          std::shared_ptr<const BodySystemVisibilityState> layers) {
    for (const Bookmark::BodySystemLayerState& layer : bookmark.bodySystemLayerStates) {
        // Systems that are not in the list for control keep the layers they have.
        if (std::ranges::count(BodySystemVisibilityState::ListForControl(), layer.type) == 0) continue;
        std::vector<int> levels = layer.layers;  // another body may have had more of them
        // With four levels, a saved list of 0, 2 and 6 becomes 2 alone.
        std::erase_if(
            levels, [&](int level) { return level < 1 || level > BodySystemLayersHelper::NumberOfLevels(layer.type); });
        layers = layers->ChangeLevels(layer.type, std::move(levels))->SetForRefresh(layer.type, layer.needsRefreshing);
    }
    return layers;
}

}  // namespace

// Reset comes first, so that nothing of the earlier scene shows through. Camera, body and layers
// follow, then the single objects, because a change of levels gives its objects a new display and
// would undo their marks. The state is published once more at the end, when all objects are set.
void BodyModelManager::SetupFromBookmark(const Bookmark& bookmark) {
    const GlobalState* state = GlobalState::Instance();
    if (state) Reset(state->sceneSetup);
    if (engine::Camera* camera = GlobalState::MainCamera()) {
        Place(camera->GetNode(), bookmark.cameraPosition, bookmark.cameraRotation);
        const bool isAtHome = state && bookmark.arrangement && bookmark.arrangement->isAtHome;
        // Only the position is replaced by the scene's own; the rotation from the bookmark stays.
        if (isAtHome) camera->GetNode()->SetPosition(state->sceneSetup.cameraPosition);
    }
    Place(_bodyModelNode, bookmark.bodyPosition, bookmark.bodyRotation);

    // What the bookmark does not name, such as the regions, follows the layers.
    const UIState layered = SetBodySystemsVisibilityStateIsolated(LayersOf(bookmark, GetBodySystemVisibilityState()),
                                                                  {.instantChange = true});
    // These objects get their look before those of objectStates, so an object in both ends with
    // the selection type from there. They are not put into the list of selected ones here.
    if (bookmark.arrangement)
        for (const Bookmark::ModelObjectState& saved : bookmark.arrangement->statesBeneath)
            if (const ModelObjectPtr object = FindBy(saved.objectId.value_or("")))
                object->SetSelectionType(Setter(), saved.selectionType);
    ModelObjectList selected;
    for (const Bookmark::ModelObjectState& saved : bookmark.objectStates) {
        const ModelObjectPtr object = FindBy(saved.objectId.value_or(""));
        // Another body may lack the structure; the rest of the bookmark still applies.
        if (!object) continue;
        // Without a saved colour NullColor is set, while the hue is passed on in either case.
        object->SetColorizedColorAndHueModifier(Setter(), saved.color ? saved.color->GetColor() : NullColor, saved.hue);
        object->SetSelectionType(Setter(), saved.selectionType);
        // Asked after the type is set: a saved type that does not count as selected changes the
        // look, but keeps the object out of the selection.
        if (object->IsSelected()) selected.push_back(object);
    }
    // Builds on the state that the layers gave, so they and the selection are published together.
    UIStateManager::Instance().ChangeState(
        layered.ChangeBodySelectionState(layered.BodySelectionState()->ChangeSelected(Share(std::move(selected)))));
}

}  // namespace atlas
