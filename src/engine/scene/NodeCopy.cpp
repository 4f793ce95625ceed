// Copies of templates.
#include "engine/scene/FieldWalk.h"
#include "engine/scene/Node.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"

namespace engine {

// Copies a tree without any callback, then turns refs and bound listeners from the original's parts to the copy's.
class NodeCopier {
public:
    Node* Copy(const Node& original, Node* parent, Scene* scene) {
        Node* copy = CopyTree(original);
        copy->Attach(parent, scene);  // not earlier: the place may lie inside the original
        // Waits until the whole tree is copied, because a ref may point to a part that comes later
        // in the walk than its holder.
        for (Component* component : _components)
            FieldWalk::ForEachLink(*component, [this](const ValueType& type, void* value) { TurnToCopy(type, value); });
        return copy;
    }

private:
    Node* CopyTree(const Node& original) {
        Node* copy = new Node(original._name);
        copy->_tag = original._tag;
        copy->_layer = original._layer;
        copy->_activeSelf = original._activeSelf;
        copy->_localPosition = original._localPosition;
        copy->_localRotation = original._localRotation;
        copy->_localScale = original._localScale;
        // Nodes are noted as well as components, since refs and bound listeners may point to
        // either.
        _copies[&original] = copy;
        copy->_components.reserve(original._components.size());
        for (const Component* component : original._components) CopyComponent(*component, *copy);
        copy->_children.reserve(original._children.size());
        for (const Node* child : original._children) CopyTree(*child)->Attach(copy, nullptr);
        return copy;
    }

    void CopyComponent(const Component& original, Node& node) {
        // Append rather than Add, which could run callbacks before the fields are filled and the
        // refs turned.
        Component& copy = node.Append(original.Type());
        copy._enabled = original._enabled;
        // Both addresses are those of the complete object, which can differ from the address of
        // its Component part.
        original.Type().CopyFields(FieldWalk::AddressOf(copy), dynamic_cast<const void*>(&original));
        _copies[&original] = &copy;
        _components.push_back(&copy);
    }

    Object* CopyOf(Object* original) const {
        const auto found = _copies.find(original);
        // Whatever lies outside the template has no entry and is returned as it is, null included,
        // so refs to it stay unchanged.
        return found == _copies.end() ? original : found->second;
    }

    void TurnToCopy(const ValueType& type, void* value) const {
        if (const auto* event = type.As<EventType>())
            return event->Retarget(value, [this](Object* original) { return CopyOf(original); });
        // The cast holds because ForEachLink passes on only events and refs, and events have
        // returned above.
        const auto& ref = static_cast<const RefType&>(type);
        Object* target = ref.Get(value);
        if (Object* copy = CopyOf(target); copy != target) ref.Set(value, copy);
    }

    std::unordered_map<const Object*, Object*> _copies;
    std::vector<Component*> _components;
};

Node* Node::Copy(const Node* original, Node* parent) {
    // Each call gets its own copier, so the table of originals and copies never mixes two copies
    // of one template.
    Node* copy = NodeCopier().Copy(*original, parent, parent ? nullptr : SceneManager::Active());
    // The local values were copied as they are, but the original may stand below a moved or scaled
    // parent; at the root they would put the copy elsewhere.
    if (!parent && !copy->_rect) copy->SetWorldPose(original->Position(), original->Rotation(), original->WorldScale());
    copy->RectsMayHaveChangedSize();
    // Comes last, so that the first callbacks find fields, refs and pose complete.
    NodeLife::Refresh(*copy);
    return copy;
}

}  // namespace engine
