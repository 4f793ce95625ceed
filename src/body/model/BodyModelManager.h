// Owns the parsed body, and brings the interface state and the scene together: shows and hides the levels of the body
// systems, isolates structures, resets the scene, applies a bookmark.
#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "body/model/BodyModel.h"
#include "state/SelectionState.h"

namespace atlas {

class Selector;
class UIState;
struct Bookmark;
struct SceneSetup;

// One isolation: shows its objects alone, and brings back what was there before.
class IIsolation {
public:
    virtual ~IIsolation() = default;
    // Both call back when the objects are hidden or shown; the camera may still be under way.
    virtual void Isolate(const UIState* uiStateToBeChanged, std::function<void()> onFinished,
                         bool dontUsePreviousPosition) = 0;
    virtual void Deisolate(std::function<void()> onFinished) = 0;
};

// What the folders built on top of this one do for the manager. Without them objects are shown and hidden at once, and
// nothing can be isolated.
struct BodyModelServices {
    std::function<std::shared_ptr<Selector>()> makeSelector;
    // The running isolation, or null, gives way to the new one.
    std::function<std::shared_ptr<IIsolation>(const ModelObjectList& objects, const IIsolation* running)> makeIsolation;
    // Gives the objects this display: Default or Hide.
    std::function<void(const ModelObjectList& objects, SelectionType type, bool instantChange)> transform;
    // The choice of a row in the panel of bone parts: switches the part on or off.
    std::function<void(const std::shared_ptr<SkeletalPartHierarchy>& part)> chooseRowOfPart;
    std::function<engine::Node*(engine::Node& parent, engine::Vector3 position, engine::Quaternion rotation)> placePin;
};

// How a change of the visible levels is applied.
struct VisibilityOptions {
    bool triggerOnChangeHandler = true;           // false is only logged
    bool forceIteratingOverAllObjects = false;    // also where nothing has changed
    const UIState* uiStateToBeChanged = nullptr;  // the current state without one
    bool instantChange = false;
};

class BodyModelManager : public engine::Object {
public:
    // Made from the model scene at the first use.
    static BodyModelManager& Instance();
    static bool InstanceExists();
    // Parses the body: into a new manager, or into the present one, whose objects then go on in the new ones.
    static void CreateInstance(engine::Node* rootNode, bool createNewInstance);
    // After the content database was replaced. Everything the user had done to the body stays.
    static void RecreateInstance();
    static engine::Node* GetBodyModelNode();  // null, and an error in the log, without a model scene
    static void Destroy();

    static BodyModelServices& Services();
    // Whoever keeps objects of the body exchanges them here when it was parsed anew.
    static engine::Event<const ModelObjectMapping&>& OnModelObjectsReplaced();

    // --- the body ---
    BodyModel& GetBodyModel();
    engine::Node* BodyModelNode() const { return _bodyModelNode; }
    void SetBodyModelNode(engine::Node* node) { _bodyModelNode = node; }
    const std::shared_ptr<Selector>& GetSelector() const { return _selector; }  // null without an interaction
    ModelObjectPtr FindBy(const engine::Node* node);  // the structure that it is, or is a piece of
    ModelObjectPtr FindBy(std::string_view objectId) { return GetBodyModel().Find(objectId); }
    bool Exists(std::string_view objectId) { return FindBy(objectId) != nullptr; }
    const std::vector<engine::Ref<engine::Node>>& MeshColliderParents();
    static std::vector<engine::Node*> FindNodesByName(engine::Node* parent, std::string_view name);

    // --- selected and isolated ---
    const SelectionState& GetSelectionState() const;
    void SetSelectionState(std::shared_ptr<const SelectionState> state);
    bool IsIsolationMode() const { return GetSelectionState().IsIsolationMode(); }
    const ModelObjectList& SelectedObjects() const { return GetSelectionState().Selected(); }
    const ModelObjectList& IsolatedObjects() const { return GetSelectionState().Isolated(); }
    const ModelObjectList& GetCurrentlySelectedObjects() const { return GetSelectionState().CurrentSelection(); }

    void DoIsolate(const ModelObjectPtr& modelObject, std::shared_ptr<SkeletalPartHierarchy> part = nullptr,
                   const UIState* uiStateToBeChanged = nullptr, bool dontUsePreviousPosition = false);
    void DoIsolate(const ModelObjectList& modelObjects, const UIState* uiStateToBeChanged = nullptr,
                   bool dontUsePreviousPosition = false);
    void DoDeisolate(std::function<void()> onDeisolate = nullptr);

    // --- coloured ---
    ModelObjectList ColorizedObjects();  // one that belongs to two systems is there twice
    void DoClearColorized();

    // --- layers and regions ---
    const std::shared_ptr<const BodySystemVisibilityState>& GetBodySystemVisibilityState() const;
    void SetBodySystemsVisibilityState(std::shared_ptr<const BodySystemVisibilityState> visibility,
                                       const VisibilityOptions& options = {});
    // The same without committing the state that comes of it.
    UIState SetBodySystemsVisibilityStateIsolated(std::shared_ptr<const BodySystemVisibilityState> visibility,
                                                  const VisibilityOptions& options = {});
    void RefreshRegionVisibility() { OnRegionsRefreshed.Raise(); }
    engine::Event<> OnRegionsRefreshed;
    // The ids of a system's objects that the region filter lets through, whatever levels are shown.
    std::set<std::string> GetVisibleModelsInSystemInRegion(BodySystemsType type);

    // --- the whole scene ---
    void Reset(const SceneSetup& sceneSetup);
    void SetupFromBookmark(const Bookmark& bookmark);

private:
    void Parse(engine::Node* rootNode);
    void ReplaceObjects();
    void StartIsolation(const ModelObjectList& objects, const std::shared_ptr<SkeletalPartHierarchy>& part,
                        const UIState* uiStateToBeChanged, bool dontUsePreviousPosition);

    engine::Ref<engine::Node> _bodyModelNode;
    std::unique_ptr<BodyModel> _bodyModel;
    std::shared_ptr<Selector> _selector;
    std::shared_ptr<IIsolation> _isolator;
    std::optional<std::vector<engine::Ref<engine::Node>>> _meshColliderParents;
};

}  // namespace atlas
