/*
 * Keeps the tree of nodes and the list of components on each node. Every change of place goes
 * through Attach and Detach, which edit the list of siblings, raise the tree version and tell the
 * parent's rect. Callbacks are left to NodeLife, which is called after the tree is in order, so
 * that they find a finished structure. A node's local position is handed over to its rect when one
 * is added, and taken back when the rect goes.
 */
#include "engine/scene/Node.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/rays/ShapeBoxes.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Places.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {
std::uint64_t treeVersion = 1;
// What matters is the call, which runs while statics are initialised and teaches the log to show a
// node as its path; the comma only supplies a value for the constant.
[[maybe_unused]] const bool logNamesNodes = (Log::NameNodesBy([](const Node& node) { return node.Path(); }), true);
}  // namespace

std::uint64_t Node::TreeVersion() { return treeVersion; }
void Node::TreeChanged() { ++treeVersion; }

Node::Node(std::string_view name) : _name(name) {}
Node::~Node() = default;

Node* Node::Create(std::string_view name, Node* parent) {
    // Without a parent there must be an active scene, since its pointer is dereferenced here.
    if (!parent) return Create(name, *SceneManager::Active());
    auto* node = new Node(name);
    node->Attach(parent, nullptr);
    NodeLife::Refresh(*node);
    return node;
}

Node* Node::Create(std::string_view name, Scene& scene) {
    auto* node = new Node(name);
    node->Attach(nullptr, &scene);
    NodeLife::Refresh(*node);
    return node;
}

Node* Node::CreateRect(std::string_view name, Node* parent) {
    Node* node = Create(name, parent);
    node->Add<RectTransform>();
    return node;
}

void Node::Destroy() { NodeLife::Destroy(*this); }

std::string Node::Path() const { return (_parent ? _parent->Path() : "") + "/" + _name; }

void Node::SetLayer(int layer) {
    if (layer < 0 || layer > 31) throw std::out_of_range("a layer lies between 0 and 31, not " + std::to_string(layer));
    // The exchange returns the old layer, so an equal value reports no change.
    if (std::exchange(_layer, layer) != layer) Places::Changed();
}

void Node::SetLayerWithChildren(int layer) {
    SetLayer(layer);
    for (Node* child : _children) child->SetLayerWithChildren(layer);
}

void Node::SetActive(bool active) {
    if (_activeSelf == active) return;
    // Flag and tree version change before Refresh, so that callbacks already see the new state.
    _activeSelf = active;
    SiblingsChanged();
    NodeLife::Refresh(*this);
}

// --- the tree ---

std::vector<Node*>& Node::Siblings() const { return _parent ? _parent->_children : _scene->_roots; }

// Without a parent the scene must not be null, because Siblings then takes the scene's list of
// roots. A node below a parent holds no scene itself; GetScene finds it at the root.
void Node::Attach(Node* parent, Scene* scene) {
    _parent = parent;
    _scene = scene;
    Siblings().push_back(this);
    PoseChanged();
    SiblingsChanged();
}

void Node::Detach() {
    ShapeBoxes::Changed(*this);
    std::vector<Node*>& siblings = Siblings();
    const auto place = std::find(siblings.rbegin(), siblings.rend(), this);
    // A reverse iterator's base lies one place behind its element, hence the step: for b in [a, b,
    // c], place.base() is at c and next(place).base() at b.
    siblings.erase(std::next(place).base());
    SiblingsChanged();
}

// A move runs this twice: from Detach, while _parent is still the old one, and from Attach for the
// new one.
void Node::SiblingsChanged() {
    TreeChanged();
    if (_parent && _parent->_rect) _parent->_rect->ChildrenChanged();
}

void Node::ComponentsChanged() {
    if (_rect && !IsGone()) _rect->ComponentsChanged();
}

void Node::SetParent(Node* parent, bool keepWorldPose) {
    if (parent == _parent) return;
    Move(parent, parent ? nullptr : GetScene(), keepWorldPose);
}

void Node::Move(Node* parent, Scene* scene, bool keepWorldPose) {
    if (IsGone()) return;
    // IsBelow is also true for the node itself, so this refuses the node as its own parent as well
    // as anything below it, which would close a ring.
    if (parent && (parent->IsGone() || parent->IsBelow(this))) {
        LogError("The node cannot be moved below \"" + parent->Path() + "\"", this);
        return;
    }
    // Read before Detach and Attach, because the world pose depends on the parent that is about to
    // change.
    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 scale = WorldScale();
    Detach();
    Attach(parent, scene);
    if (keepWorldPose) SetWorldPose(position, rotation, scale);
    RectsMayHaveChangedSize();
    NodeLife::ParentChanged(*this);
    NodeLife::Refresh(*this);
}

Scene* Node::GetScene() const {
    const Node* node = this;
    while (node->_parent) node = node->_parent;
    return node->_scene;
}

Node* Node::Root() {
    Node* node = this;
    while (node->_parent) node = node->_parent;
    return node;
}

bool Node::IsBelow(const Node* ancestor) const {
    for (const Node* node = this; node; node = node->_parent)
        if (node == ancestor) return true;
    return false;
}

int Node::SiblingIndex() const {
    const std::vector<Node*>& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    if (IsGone()) return;
    std::vector<Node*>& siblings = Siblings();
    const auto from = std::find(siblings.begin(), siblings.end(), this);
    // Clamping sends negative indices to the front and large ones to the end; SetAsLastSibling
    // relies on this.
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from == to) return;
    // Only the nodes between the two places shift, by one each. In [a, b, c, d], moving a to 2
    // gives [b, c, a, d], and moving d to 1 gives [a, d, b, c].
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    SiblingsChanged();
}

void Node::SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }

// Names may contain "/": a name that is the whole path counts before the path is cut.
Node* Node::Find(std::string_view path) const {
    for (Node* child : _children)
        if (child->_name == path) return child;
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    const std::string_view rest = slash == std::string_view::npos ? "" : path.substr(slash + 1);
    // A path that ends here yields the parent itself, which is null for a root.
    if (first == "..") return _parent && !rest.empty() ? _parent->Find(rest) : _parent;
    if (rest.empty()) return nullptr;
    // Siblings may share a name, so the search goes on when the first match lacks the rest. For
    // "A/B/C" each child "A" is asked for "B/C".
    for (Node* child : _children)
        if (child->_name == first)
            if (Node* found = child->Find(rest)) return found;
    return nullptr;
}

Node* Node::FindDeep(std::string_view name) const {
    for (Node* child : _children) {
        if (child->_name == name) return child;
        if (Node* found = child->FindDeep(name)) return found;
    }
    return nullptr;
}

// --- components ---

// Without any callback.
Component& Node::Append(const TypeInfo& type) {
    Component* component = type.CreateComponent();
    if (!component) throw std::invalid_argument(type.Name() + " is no component that can be added to a node");
    // The constructor has already run, so a component cannot reach its node or type from there.
    component->_node = this;
    component->_type = &type;
    _components.push_back(component);
    if (type.Index() == typeid(RectTransform)) {
        _rect = static_cast<RectTransform*>(component);
        PoseChanged();
        ShapeBoxes::Changed(*this);
    }
    return *component;
}

Component* Node::Add(const TypeInfo& type) {
    // A node has at most one rect; adding another returns the one it has.
    if (_rect && type.Index() == typeid(RectTransform)) return _rect;
    Component& component = Append(type);
    if (_rect == &component) {
        // From now on the rect supplies the local position, so a place set earlier is passed on to
        // it. A zero position leaves the rect's own values alone.
        if (_localPosition != Vector3(0)) _rect->SetPivotInParent(_localPosition);
        _rect->SizeMayHaveChanged();
    }
    ComponentsChanged();
    // A destroyed node keeps its memory until the end of the frame and can still be given
    // components; their life ends at once.
    if (IsDestroyed()) NodeLife::EndLife(component);
    if (_activeInHierarchy) {
        NodeLife::Create(component);
        NodeLife::Enable(component);
    }
    return &component;
}

// The component must still be intact: if it is the rect, it hears of the change and is then asked
// for its pivot, so that the node stays in place without it.
void Node::Forget(const Component& component) {
    ShapeBoxes::Changed(*this);
    std::erase(_components, &component);
    ComponentsChanged();
    if (_rect != &component) return;
    _localPosition = _rect->PivotInParent();
    _rect = nullptr;
    PoseChanged();
}

void Node::RectsMayHaveChangedSize() {
    // The walk stops at the first rect on each branch; nodes without one are passed through.
    if (_rect) return _rect->SizeMayHaveChanged();
    for (Node* child : Children()) child->RectsMayHaveChangedSize();
}

}  // namespace engine
