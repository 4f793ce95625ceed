/*
 * Makes one structure out of many in the scene, and rewrites saved bookmarks to match. Join hangs
 * the old structure nodes as plain meshes below one new node that carries the structure tag.
 * TakeOver looks up the ids in a bookmark, and where one names a mesh rather than the structure,
 * it converts labels and pins from the space of the mesh to that of the whole. This relies on
 * BodyModel::Find giving the whole structure for the name of one of its meshes.
 */
#include "body/model/OneSkin.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "engine/render/MeshRenderer.h"

namespace atlas::OneSkin {

using engine::Node;
using engine::Vector3;

namespace {

// Doesn't look below a structure that it has found, so anything nested there moves along with it.
void CollectStructures(Node& node, std::vector<Node*>& structures) {
    if (node.Tag() == ModelTag) return structures.push_back(&node);
    for (Node* child : node.Children()) CollectStructures(*child, structures);
}

bool IsOfBoth(const Node* piece) {
    return SexObjectDataManager::Instance().GetSex(GetNormalizedObjectId(piece->Name())) == Sex::Neutral;
}

// The structure that was found by the name of one of its meshes, and that mesh.
struct Piece {
    ModelObjectPtr whole;
    const Node* mesh = nullptr;

    Vector3 ToWhole(Vector3 place) const { return whole->SceneNode()->PointToLocal(mesh->PointToWorld(place)); }
    Vector3 Middle() const { return mesh->Get<engine::MeshRenderer>()->SharedMesh()->LocalBounds().center; }
};

// None if the id is already that of the structure, so taking over a second time changes nothing.
// The mesh is checked here because Piece::Middle reads it without asking.
std::optional<Piece> PieceOf(const BodyModel& body, const engine::OptionalText& id) {
    const ModelObjectPtr whole = body.Find(id.value_or(""));
    if (!whole || whole->ObjectId() == *id) return std::nullopt;
    const auto mesh = whole->MeshesOfOneSex().find(*id);
    const bool isThere = mesh != whole->MeshesOfOneSex().end() && mesh->second;
    const auto* renderer = isThere ? mesh->second->Get<engine::MeshRenderer>() : nullptr;
    if (!renderer || !renderer->SharedMesh()) return std::nullopt;
    return Piece{whole, mesh->second.Get()};
}

// Labels keep how far they point from the middle.
void TakeOver(std::vector<Bookmark::LabelState>& labels, const BodyModel& body) {
    for (Bookmark::LabelState& label : labels)
        if (const auto piece = PieceOf(body, label.anchorId)) {
            const Vector3 offset = label.anchorOffset ? label.anchorOffset->GetVector3() : Vector3(0);
            label.anchorId = piece->whole->ObjectId();
            // An offset runs from the label to the middle, so the label stands at middle minus
            // offset. Along one axis, middle 5 and offset 2 put it at 3; if that is 13 in the
            // whole and the pivot is at 10, the new offset is -3, and 10 - (-3) is 13 again.
            label.anchorOffset = piece->whole->Pivot() - piece->ToWhole(piece->Middle() - offset);
        }
}

void TakeOver(std::vector<Bookmark::PinState>& pins, const BodyModel& body) {
    for (Bookmark::PinState& pin : pins)
        if (const auto piece = PieceOf(body, pin.structure)) {
            // Leads from the space of the mesh to that of the whole. It stands on the left below,
            // so the pin's own rotation is applied first.
            const engine::Quaternion turn =
                glm::inverse(piece->whole->SceneNode()->Rotation()) * piece->mesh->Rotation();
            pin.structure = piece->whole->ObjectId();
            pin.position = piece->ToWhole(pin.position.GetVector3());
            pin.rotation = turn * pin.rotation.GetQuaternion();
        }
}

}  // namespace

void Join(Node& system) {
    std::vector<Node*> pieces;
    CollectStructures(system, pieces);
    // Also true for no pieces at all, so front() below has something to return.
    if (std::ranges::all_of(pieces, &IsOfBoth)) return;
    // A piece of both sexes is preferred as the model for the name and placement of the skin.
    const auto ofBoth = std::ranges::find_if(pieces, &IsOfBoth);
    const Node& first = ofBoth == pieces.end() ? *pieces.front() : **ofBoth;
    Node* skin = Node::Create(first.Name(), first.Parent());
    skin->SetLocalPosition(first.LocalPosition());
    skin->SetLocalRotation(first.LocalRotation());
    skin->SetLocalScale(first.LocalScale());
    skin->SetLayer(first.Layer());
    skin->SetActive(first.ActiveSelf());
    skin->SetTag(ModelTag);
    Node* meshes = Node::Create("", skin);
    for (Node* piece : pieces) {
        // Without its tag a piece no longer counts as a structure; only the new node does.
        piece->SetTag("");
        piece->SetParent(meshes);
        // The skin has taken over whether the first piece was active, so the pieces themselves
        // must not hide anything.
        piece->SetActive(true);
    }
}

void TakeOver(Bookmark& older, const BodyModel& body) {
    std::set<const ModelObject*> known;
    // Several pieces may lead to the same structure: the first state stays and later ones go.
    // States whose structure isn't found are kept.
    std::erase_if(older.objectStates, [&](const Bookmark::ModelObjectState& state) {
        const ModelObjectPtr structure = body.Find(state.objectId.value_or(""));
        return structure && !known.insert(structure.get()).second;
    });
    TakeOver(older.labelStates, body);
    if (!older.arrangement) return;
    TakeOver(older.arrangement->hiddenLabelStates, body);
    TakeOver(older.arrangement->pins, body);
}

}  // namespace atlas::OneSkin
