// A place in a scene: a name, a pose, an active flag, children in order, and components that give it looks and
// behaviour. A scene owns its root nodes, a node its children and components; everybody else holds a Ref.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace engine {

class RectTransform;
class Scene;

class Node final : public Object {
public:
    // A new active node at the identity pose: below the parent, or at the root of the active scene.
    static Node* Create(std::string_view name, Node* parent = nullptr);
    static Node* Create(std::string_view name, Scene& scene);
    // The same with a rect, for everything that lies on a canvas.
    static Node* CreateRect(std::string_view name, Node* parent = nullptr);
    // Copies a template with everything below it: flags, described fields, listeners bound in a scene file. Refs into
    // the template point into the copy. An active copy is created and enabled when the call returns. Without a parent
    // it goes to the root of the active scene and stands there as its original does in the world; one with a rect keeps
    // its local values.
    static Node* Copy(const Node* original, Node* parent = nullptr);

    // Runs disabled and destroyed inside the call, empties all refs, ends subscriptions, routines and delayed calls.
    // The memory stays until the end of the frame. A second call does nothing.
    void Destroy();

    const std::string& Name() const { return _name; }
    void SetName(std::string_view name) { _name = name; }
    std::string Path() const;  // "/Root/Child/Name"
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string_view tag) { _tag = tag; }
    int Layer() const { return _layer; }  // 0 to 31
    void SetLayer(int layer);
    void SetLayerWithChildren(int layer);

    bool ActiveSelf() const { return _activeSelf; }
    bool ActiveInHierarchy() const { return _activeInHierarchy; }
    // Runs all callbacks inside the call; an equal value does nothing.
    void SetActive(bool active);

    // --- the tree ---
    Node* Parent() const { return _parent; }
    // Keeps the pose in the world, or the local values. Null moves the node to the root of its scene.
    void SetParent(Node* parent, bool keepWorldPose = true);
    Scene* GetScene() const;
    Node* Root();
    bool IsBelow(const Node* ancestor) const;  // also true for the node itself
    int ChildCount() const { return static_cast<int>(_children.size()); }
    Node* Child(int index) const { return _children[static_cast<std::size_t>(index)]; }
    // A copy of the list, so that children may move or go while it is walked.
    std::vector<Node*> Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    // By name or path ("Header/Title", "../Sibling"); inactive ones too. FindDeep looks at all nodes below, depth
    // first.
    Node* Find(std::string_view path) const;
    Node* FindDeep(std::string_view name) const;

    // --- components ---
    // Created and enabled inside the call when the node is active.
    template <class T>
    T* Add() {
        return static_cast<T*>(Add(TypeInfo::Of<T>()));
    }
    Component* Add(const TypeInfo& type);
    // By class, base class or interface.
    template <class T>
    T* Get() const {
        for (Component* component : _components)
            if (T* found = As<T>(component)) return found;
        return nullptr;
    }
    template <class T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    // This node first, then below it depth first. Without the inactive ones, only the own flags of the nodes below this
    // one count.
    template <class T>
    std::vector<T*> GetAllBelow(bool includeInactive = false) const {
        std::vector<T*> found;
        CollectBelow(found, includeInactive);
        return found;
    }
    template <class T>
    T* GetBelow(bool includeInactive = false) const {
        if (T* found = Get<T>()) return found;
        for (const Node* child : _children) {
            if (!includeInactive && !child->_activeSelf) continue;
            if (T* found = child->GetBelow<T>(includeInactive)) return found;
        }
        return nullptr;
    }
    // This node first, then outwards.
    template <class T>
    T* GetAbove() const {
        for (const Node* node = this; node; node = node->_parent)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    const std::vector<Component*>& Components() const { return _components; }

    // --- the pose ---
    // A node with a rect takes its local position from it (see RectTransform); setting it moves the rect.
    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position);
    Quaternion LocalRotation() const { return _localRotation; }
    void SetLocalRotation(Quaternion rotation);
    Vector3 LocalEuler() const { return ToEuler(_localRotation); }
    void SetLocalEuler(Vector3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    Vector3 LocalScale() const { return _localScale; }
    void SetLocalScale(Vector3 scale);  // may be negative

    Vector3 Position() const;
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation);
    Vector3 Euler() const { return ToEuler(Rotation()); }
    void SetEuler(Vector3 degrees) { SetRotation(FromEuler(degrees)); }
    Vector3 WorldScale() const;  // signs included; exact unless a turned node lies below an unevenly scaled one

    void Translate(Vector3 movement, bool inOwnAxes = true);
    void Rotate(Vector3 eulerDegrees, bool inOwnAxes = true);
    void Rotate(Vector3 axis, float degrees, bool inOwnAxes = true);
    void RotateAround(Vector3 worldPoint, Vector3 worldAxis, float degrees);
    void LookAt(Vector3 worldPoint, Vector3 up = engine::Up);

    Vector3 ForwardAxis() const { return Rotation() * engine::Forward; }
    Vector3 RightAxis() const { return Rotation() * engine::Right; }
    Vector3 UpAxis() const { return Rotation() * engine::Up; }

    const Matrix4& LocalToWorld() const;
    Matrix4 WorldToLocal() const;
    // Grows with every change of this node's place in the world; for whoever caches what depends on it.
    std::uint64_t PoseVersion() const;
    // True for an odd number of negative scales, its own included: culling, normals and ray hits turn round.
    bool IsMirrored() const;
    Vector3 PointToWorld(Vector3 local) const;
    Vector3 PointToLocal(Vector3 world) const;
    Vector3 DirectionToWorld(Vector3 local) const;  // rotation only
    Vector3 VectorToWorld(Vector3 local) const;     // rotation and scale
    Vector3 VectorToLocal(Vector3 world) const;

    // Null for a node without a rect.
    RectTransform* Rect() const { return _rect; }

    // Grows whenever any node comes, goes, moves in its tree, or becomes active or inactive; for whoever keeps a list
    // in scene order.
    static std::uint64_t TreeVersion();

private:
    friend class Scene;
    friend class SceneManager;
    friend class Component;
    friend class RectTransform;
    friend class NodeLife;  // the order of callbacks
    friend class NodeCopier;
    friend class SceneBuilder;

    template <class T>
    static T* As(Component* component) {
        if constexpr (std::is_same_v<T, Component>)
            return component;
        else if constexpr (std::is_final_v<T>)
            return component->Type().Index() == typeid(T) ? static_cast<T*>(component) : nullptr;
        else
            return dynamic_cast<T*>(component);
    }
    template <class T>
    void Collect(std::vector<T*>& found) const {
        for (Component* component : _components)
            if (T* match = As<T>(component)) found.push_back(match);
    }
    template <class T>
    void CollectBelow(std::vector<T*>& found, bool includeInactive) const {
        Collect(found);
        for (const Node* child : _children)
            if (includeInactive || child->_activeSelf) child->CollectBelow(found, includeInactive);
    }

    explicit Node(std::string_view name);
    ~Node() override;

    // The place in the world of this node and all below it is worked out anew. Rects call it when theirs changes.
    void PoseChanged();
    void RectsMayHaveChangedSize();
    // Into and out of the tree, without any callback. A detached node still knows where it was.
    void Attach(Node* parent, Scene* scene);
    void Detach();
    std::vector<Node*>& Siblings() const;
    void Move(Node* parent, Scene* scene, bool keepWorldPose);
    Component& Append(const TypeInfo& type);
    void Forget(const Component& component);
    bool IsGone() const { return _isEnding || IsDestroyed(); }
    static void TreeChanged();
    // Rects hear of what may change a layout or a picture.
    void SiblingsChanged();
    void ComponentsChanged();

    struct Turn;  // rotation and mirroring in the world
    Turn WorldTurn() const;
    void SetWorldPose(Vector3 position, Quaternion rotation, Vector3 scale);
    void SetWorldScale(Vector3 scale);
    void RotateBy(Quaternion rotation, bool inOwnAxes);

    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _activeSelf = true;
    bool _activeInHierarchy = false;
    bool _isEnding = false;  // being destroyed
    Node* _parent = nullptr;
    Scene* _scene = nullptr;  // of a root node
    std::vector<Node*> _children;
    std::vector<Component*> _components;
    RectTransform* _rect = nullptr;

    Vector3 _localPosition{0};
    Quaternion _localRotation{1, 0, 0, 0};
    Vector3 _localScale{1};
    mutable Matrix4 _localToWorld{1};
    mutable std::uint64_t _poseVersion = 1;
    mutable bool _poseDirty = true;
};

template <class T>
T* Component::Get() const {
    return _node->Get<T>();
}

}  // namespace engine
