/*
 * Keeps the scene's pins, pairing in _pins a record with the node copied for it. Taps and drags
 * arrive through PlaceAt, the file and bookmarks through PlacePin, and all of them reach Stick,
 * which writes the same place to record and node. Records hold world coordinates, bookmarks those
 * within the structure; Snapshot and Add convert between the two. A node can be gone while its
 * entry remains, so it is checked before use.
 */
#include "annotation/pins/PinManager.h"

#include "annotation/SceneInstance.h"
#include "annotation/StoredVector.h"
#include "annotation/pins/CameraDistanceScaler.h"
#include "annotation/pins/CustomPinPanel.h"
#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/fields/ObjectFile.h"
#include "engine/rays/MeshHit.h"
#include "engine/render/Camera.h"
#include "interaction/touch/PointedAt.h"

namespace atlas {

using engine::Node;
using engine::Quaternion;
using engine::Vector3;

REGISTER_CLASS(PinManager);

namespace {

void Stick(Node& pin, CustomPin& record, Node& parent, Vector3 position, Quaternion rotation) {
    record.parentSceneNodeName = parent.Name();
    record.serializablePosition = position;
    record.serializableRotation = rotation;
    pin.SetPosition(position);
    pin.SetRotation(rotation);
    // Without a body the pin keeps the place it was just given but is not hung below the parent,
    // though the record already names it.
    if (BodyModelManager::Instance().BodyModelNode())
        pin.SetParent(&parent);
    else
        engine::LogError("Couldn't find body rotate pivot when placing a pin");
}

// The structure itself, though its mesh may lie in a node below.
Node& ParentFor(const engine::MeshHit& hit) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(hit.hitObject.Get());
    return structure ? *structure->SceneNode() : *hit.hitObject;
}

// What is seen through something faded is meant.
engine::MeshHit Meant(const engine::MeshHit& hit) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(hit.hitObject.Get());
    if (!structure || !Sight::LookOf(*structure).IsFaded()) return hit;
    const Vector3 eye = GlobalState::MainCamera()->GetNode()->Position();
    const auto behind = PointedAt::On({eye, engine::Normalize(hit.hitPoint - eye)});
    // A find that is itself faded does not replace the hit, nor does an empty one: then the faded
    // structure takes the pin.
    return behind && !behind->IsFaded() ? behind->hit : hit;
}

// Nothing of the body lies before any part of its head.
bool IsHeadSeen(const Node& pin) {
    const Node& camera = *GlobalState::MainCamera()->GetNode();
    const Node& head = *pin.Find("Line/Head");
    // The scale of the head is taken as its diameter: 2 gives a radius of 1.
    const float radius = head.WorldScale().x / 2;
    const Vector3 right = camera.RightAxis() * radius, up = camera.UpAxis() * radius;
    // Five points are tested, the middle and four on the rim as the camera sees it. Each counts as
    // seen if its ray meets nothing, something faded, or something farther away than the point.
    return std::ranges::all_of(std::array{Vector3(0), right, -right, up, -up}, [&](Vector3 way) {
        const Vector3 toHead = head.Position() + way - camera.Position();
        const auto before = PointedAt::On({camera.Position(), engine::Normalize(toHead)});
        return !before || before->IsFaded() || before->hit.hitDistance > glm::length(toHead);
    });
}

// A pin stands straight on the surface. Between the neck and the breastbone, its head would be hidden there: then it
// leans towards the user, no further than it must.
void BringHeadIntoView(Node& pin, CustomPin& record, Vector3 outwards) {
    constexpr int Steps = 8;
    const Vector3 toUser = engine::Normalize(GlobalState::MainCamera()->GetNode()->Position() - pin.Position());
    // The scale decides where the head ends up, so it is brought up to date here and not left to
    // the next late update.
    pin.Get<CameraDistanceScaler>()->OnLateUpdate();  // as long as it will be seen
    // Tested before each step, so a head that is in view at once is not tilted. Step 2 of 8 leans
    // a share of 0.25 towards the user; the last one points straight at them.
    for (int step = 1; step <= Steps && !IsHeadSeen(pin); ++step) {
        const float share = static_cast<float>(step) / Steps;
        pin.SetRotation(engine::LookRotation(engine::Normalize(glm::mix(outwards, toUser, share))));
    }
    // The loop has turned the node alone, and the record has to follow.
    record.serializableRotation = pin.Rotation();
}

}  // namespace

PinManager* PinManager::Instance() { return SceneInstance<PinManager>(); }

// --- the file ---

engine::Path PinManager::GetFilePath() { return engine::Files::DataFolder() / "save.data"; }

// Without a value both when there is no file and when it cannot be read; LoadDataFromFile takes
// either as no pins.
std::optional<std::vector<CustomPin>> PinManager::LoadAllPins() {
    if (!engine::Files::Exists(GetFilePath())) return std::nullopt;
    try {
        return engine::FromObjectFile<std::vector<CustomPin>>(engine::Files::ReadBytes(GetFilePath()));
    } catch (const std::runtime_error& error) {
        engine::LogInfo(std::string("couldn't deseriliaze saved data:") + error.what());
        return std::nullopt;
    }
}

void PinManager::LoadDataFromFile() {
    Reset();
    for (const CustomPin& stored : LoadAllPins().value_or(std::vector<CustomPin>()))
        PlacePin(stored.parentSceneNodeName.value_or(""), stored.Position(), stored.Rotation());
}

// --- bookmarks ---

std::vector<Bookmark::PinState> PinManager::Snapshot() const {
    // Texts still being typed in an open panel would otherwise not be in the snapshot.
    if (CustomPinPanel* panel = CustomPinPanel::Instance()) panel->KeepTexts();
    std::vector<Bookmark::PinState> states;
    for (const CustomPinObjectMapper& pin : _pins) {
        const ModelObjectPtr structure = pin.node ? BodyModelManager::Instance().FindBy(pin.node->Parent()) : nullptr;
        // Pins that have lost their node or do not hang on a structure are left out, as their
        // place could not be told relative to one.
        if (!structure) continue;
        const Node& space = *structure->SceneNode();
        states.push_back({.structure = structure->ObjectId(),
                          .position = space.PointToLocal(pin.node->Position()),
                          .rotation = glm::inverse(space.Rotation()) * pin.node->Rotation(),
                          .title = pin.customPin->title,
                          .description = pin.customPin->description});
    }
    return states;
}

void PinManager::SetupFromBookmark(const Bookmark& bookmark) {
    // A bookmark without an arrangement leaves the present pins as they are.
    if (!bookmark.arrangement) return;
    Reset();
    Add(bookmark.arrangement->pins);
}

void PinManager::Add(const std::vector<Bookmark::PinState>& states) {
    for (const Bookmark::PinState& state : states) {
        const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(state.structure.value_or(""));
        const auto place = UsableVector(std::optional(state.position));
        const Quaternion rotation = state.rotation.GetQuaternion();
        // Skips a state whose structure is unknown, whose position is unusable, or whose rotation
        // has a length that cannot be normalized. The others are still added.
        if (!structure || !place || !std::isnormal(glm::length(rotation))) continue;
        Node& space = *structure->SceneNode();
        const Vector3 inWorld = space.PointToWorld(*place);
        // Adding the same pins again does not double them. Pins added earlier in this loop count
        // as well.
        if (IsOneAt(inWorld)) continue;
        const Node* pin = PlacePin(space, inWorld, space.Rotation() * glm::normalize(rotation));
        const CustomPinPtr record = GetCustomPinForSceneNode(pin);
        // PlacePin has given the record made-up texts, which are replaced here.
        record->title = state.title;
        record->description = state.description;
    }
}

bool PinManager::IsOneAt(Vector3 place) const {
    // In world units: pins 0.005 apart count as one, 0.02 apart as two.
    constexpr float Apart = 0.01f;
    return std::ranges::any_of(_pins, [&](const CustomPinObjectMapper& pin) {
        return pin.node && glm::distance(pin.node->Position(), place) < Apart;
    });
}

// --- placing ---

PinManager::CustomPinObjectMapper PinManager::CreatePin() {
    // After a count of 2 the pin is called "new pin3". DeletePin does not lower the count, so a
    // deletion does not free a number.
    const std::string number = std::to_string(++_pinNumber);
    const CustomPin record{
        .pinId = engine::Random::Guid(), .title = "new pin" + number, .description = "some description " + number};
    Node* node = Node::Copy(customPinTemplate);
    // OnPinSelection casts its ray against this layer alone; on another one the pin could not be
    // opened by a press.
    node->SetLayerWithChildren(LayerMapping::CustomPins);
    return _pins.emplace_back(CustomPinObjectMapper{std::make_shared<CustomPin>(record), node});
}

Node* PinManager::PlacePin(Node& parent, Vector3 position, Quaternion rotation) {
    // A copy of the entry, but it shares the record with the one in _pins, so what Stick writes
    // arrives there too.
    const CustomPinObjectMapper pin = CreatePin();
    Stick(*pin.node, *pin.customPin, parent, position, rotation);
    return pin.node;
}

// A structure comes before a node of the interface that has the same name.
Node* PinManager::PlacePin(const std::string& parentName, Vector3 position, Quaternion rotation) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(parentName);
    Node* parent = structure ? structure->SceneNode() : engine::FindNode(parentName);
    // Null if neither a structure nor a node has the name, so callers must be ready for that.
    if (parent) return PlacePin(*parent, position, rotation);
    engine::LogWarning("couldn't find parent game object for name: " + parentName);
    return nullptr;
}

Node* PinManager::PlaceAt(const engine::MeshHit& first, Node* pin) {
    const engine::MeshHit hit = Meant(first);
    const Quaternion rotation = engine::LookRotation(hit.hitNormal);
    // A null node, or one that belongs to no pin, has no record and leads to a new pin. A moved
    // pin keeps its record, and with it id and texts.
    if (const CustomPinPtr record = GetCustomPinForSceneNode(pin))
        Stick(*pin, *record, ParentFor(hit), hit.hitPoint, rotation);
    else
        pin = PlacePin(ParentFor(hit), hit.hitPoint, rotation);
    // Comes last, since the view of the head is tested from where the pin now stands.
    BringHeadIntoView(*pin, *GetCustomPinForSceneNode(pin), hit.hitNormal);
    return pin;
}

// --- finding and deleting ---

std::vector<CustomPinPtr> PinManager::GetAllPins() const {
    std::vector<CustomPinPtr> pins;
    for (const CustomPinObjectMapper& pin : _pins) pins.push_back(pin.customPin);
    return pins;
}

CustomPinPtr PinManager::GetCustomPinForSceneNode(const Node* node) const {
    // Callers pass the pin's own node as well as a part that a ray has hit, so IsBelow has to hold
    // for the node itself too.
    for (const CustomPinObjectMapper& pin : _pins)
        if (node && pin.node && node->IsBelow(pin.node)) return pin.customPin;
    return nullptr;
}

engine::Rect PinManager::PlaceOnScreen(const CustomPin& pin, float air) const {
    const auto found =
        std::ranges::find(_pins, &pin, [](const CustomPinObjectMapper& one) { return one.customPin.get(); });
    const engine::Camera* camera = GlobalState::MainCamera();
    // Without the pin, its node or a camera the result is an empty rectangle.
    if (found == _pins.end() || !found->node || !camera) return {};
    const engine::Vector2 foot(camera->WorldToScreen(found->node->Position()));
    const engine::Vector2 head(camera->WorldToScreen(found->node->FindDeep("Head")->Position()));
    // A foot at (100, 200) and a head at (110, 260) with an air of 24 give the corners (76, 176)
    // and (134, 284).
    return engine::Rect::FromCorners(glm::min(foot, head) - air, glm::max(foot, head) + air);
}

void PinManager::DeletePin(const CustomPinPtr& customPin) {
    if (!customPin) return engine::LogError("trying to delete null customPin");
    const auto isIt = [&](const CustomPinObjectMapper& pin) { return pin.customPin == customPin; };
    const auto found = std::find_if(_pins.begin(), _pins.end(), isIt);
    // A pin that is no longer listed is passed over silently, unlike a null one.
    if (found == _pins.end()) return;
    if (found->node) found->node->Destroy();
    _pins.erase(found);
}

void PinManager::DeleteAllPins() {
    // GetAllPins returns a list of its own, so DeletePin may erase from _pins while this loop
    // runs.
    for (const CustomPinPtr& pin : GetAllPins()) DeletePin(pin);
}

}  // namespace atlas
