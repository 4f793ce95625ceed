// Where a node is: positions, rotations and scales, local and in the world.
#include "engine/rays/ShapeBoxes.h"
#include "engine/scene/Node.h"
#include "engine/scene/Places.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

// Zero counts as positive, since a sign of 0 would wipe out parts of a rotation in Mirrored.
float SignOf(float value) { return value < 0 ? -1.0f : 1.0f; }
Vector3 SignsOf(Vector3 v) { return {SignOf(v.x), SignOf(v.y), SignOf(v.z)}; }

// A rotation as it looks when the axes with negative signs are turned round.
Quaternion Mirrored(Quaternion q, Vector3 signs) {
    // Each axis part takes the signs of the other two axes. Signs of (-1, 1, 1) keep x and negate
    // y and z, so a turn about z goes the other way; (-1, -1, 1) keeps the turn about z.
    return Quaternion(q.w, signs.y * signs.z * q.x, signs.x * signs.z * q.y, signs.x * signs.y * q.z);
}

// Signs are left out, as mirroring does not skew: (2, -2, 2) is even.
bool IsEven(Vector3 scale) { return std::abs(scale.x) == std::abs(scale.y) && std::abs(scale.y) == std::abs(scale.z); }

bool IsUnturned(Quaternion rotation) { return rotation.x == 0 && rotation.y == 0 && rotation.z == 0; }

Vector3 Diagonal(const glm::mat3& matrix) { return {matrix[0].x, matrix[1].y, matrix[2].z}; }

float Divide(float value, float by, float otherwise) { return by == 0 ? otherwise : value / by; }

Matrix4 Compose(Vector3 position, Quaternion rotation, Vector3 scale) {
    // The same as translation * rotation * scale: each column is a turned axis times its scale,
    // the last one the position.
    const glm::mat3 axes = glm::mat3_cast(rotation);
    return {Vector4(axes[0] * scale.x, 0), Vector4(axes[1] * scale.y, 0), Vector4(axes[2] * scale.z, 0),
            Vector4(position, 1)};
}

// An axis squeezed flat (a scale of 0) has no way back: everything on it lands at 0.
glm::mat3 InverseOfFlat(glm::mat3 axes) {
    for (int i = 0; i < 3; ++i) {
        // For axes at right angles, dividing by the squared length and transposing gives the
        // inverse: (0, 2, 0) becomes (0, 0.5, 0), and 2 * 0.5 is 1. A flat axis stays 0 instead of
        // dividing by 0.
        const float square = glm::dot(axes[i], axes[i]);
        axes[i] = square == 0 ? Vector3(0) : axes[i] / square;
    }
    return glm::transpose(axes);
}

Matrix4 InverseOf(const Matrix4& matrix) {
    const glm::mat3 axes(matrix);
    const glm::mat3 inverse = glm::determinant(axes) == 0 ? InverseOfFlat(axes) : glm::inverse(axes);
    Matrix4 result(inverse);
    // From world = axes * local + position follows local = inverse * world - inverse * position;
    // the last part is the new position column.
    result[3] = Vector4(-(inverse * Vector3(matrix[3])), 1);
    return result;
}

}  // namespace

// A mirrored parent turns its children the other way round.
struct Node::Turn {
    Quaternion rotation{1, 0, 0, 0};
    Vector3 signs{1};
};

// Walks up to the root on each call and multiplies rotations and signs apart from the matrix, in
// which a mirrored or flat axis would hide the rotation.
Node::Turn Node::WorldTurn() const {
    if (!_parent) return {_localRotation, SignsOf(_localScale)};
    const Turn above = _parent->WorldTurn();
    // Below an unturned parent with signs (-1, 1, 1), a child turned by 30 degrees about z stands
    // at -30 in the world. Two mirrors of the same axis cancel out.
    return {above.rotation * Mirrored(_localRotation, above.signs), above.signs * SignsOf(_localScale)};
}

// A node whose place is out of date has only such nodes below it, so the walk stops there.
void Node::PoseChanged() {
    if (_poseDirty) return;
    _poseDirty = true;
    _rect ? RectTransform::NoteChange() : Places::Changed();
    for (Node* child : _children) child->PoseChanged();
}

const Matrix4& Node::LocalToWorld() const {
    if (_rect) _rect->Settle();
    if (!_poseDirty) return _localToWorld;
    const Matrix4 local = Compose(LocalPosition(), _localRotation, _localScale);
    // Asking the parent brings all nodes above up to date first. Without this a current node could
    // lie below an outdated one, and PoseChanged would stop too early.
    _localToWorld = _parent ? _parent->LocalToWorld() * local : local;
    _poseDirty = false;
    // Counts recalculations, not changes: three moves with no look in between raise it by one.
    ++_poseVersion;
    return _localToWorld;
}

Matrix4 Node::WorldToLocal() const { return InverseOf(LocalToWorld()); }

std::uint64_t Node::PoseVersion() const {
    // Needed before reading, because the version rises only when the pose is worked out.
    LocalToWorld();
    return _poseVersion;
}

bool Node::IsMirrored() const {
    bool mirrored = false;
    // Each level with a negative product flips the result, so two mirrored levels cancel out. A
    // scale of (-1, -1, 1) is no mirror but half a turn, and a 0 counts as not mirrored.
    for (const Node* node = this; node; node = node->_parent)
        mirrored ^= node->_localScale.x * node->_localScale.y * node->_localScale.z < 0;
    return mirrored;
}

// --- local ---

Vector3 Node::LocalPosition() const { return _rect ? _rect->PivotInParent() : _localPosition; }

void Node::SetLocalPosition(Vector3 position) {
    if (_rect)
        _rect->SetPivotInParent(position);
    else if (position == _localPosition)
        return;
    _localPosition = position;
    PoseChanged();
    // After PoseChanged, so that whoever asks for the pose from here gets the new one.
    ShapeBoxes::Moved(*this);
}

void Node::SetLocalRotation(Quaternion rotation) {
    if (rotation == _localRotation) return;
    _localRotation = rotation;
    PoseChanged();
    ShapeBoxes::Moved(*this);
}

void Node::SetLocalScale(Vector3 scale) {
    if (scale == _localScale) return;
    _localScale = scale;
    PoseChanged();
    ShapeBoxes::Moved(*this);
}

// --- world ---

Vector3 Node::Position() const { return Vector3(LocalToWorld()[3]); }

void Node::SetPosition(Vector3 position) { SetLocalPosition(_parent ? _parent->PointToLocal(position) : position); }

Quaternion Node::Rotation() const { return WorldTurn().rotation; }

void Node::SetRotation(Quaternion rotation) {
    if (!_parent) return SetLocalRotation(rotation);
    const Turn above = _parent->WorldTurn();
    // Solves the formula of WorldTurn for the local rotation. Mirrored with the same signs undoes
    // itself, since each sign times itself is 1.
    SetLocalRotation(Mirrored(glm::inverse(above.rotation) * rotation, above.signs));
}

Vector3 Node::WorldScale() const {
    if (!_parent) return _localScale;
    const Vector3 above = _parent->WorldScale();
    // Scales simply multiply while the axes stay in line: (2, 2, 2) above and (1, 3, 1) here give
    // (2, 6, 2). Otherwise the matrix is skewed, and its diagonal in the node's own axes is taken.
    if (IsEven(above) || IsUnturned(_localRotation)) return above * _localScale;
    return Diagonal(glm::mat3_cast(glm::inverse(Rotation())) * glm::mat3(LocalToWorld()));
}

// Where a turned node lies below an unevenly scaled one, this comes as near as three numbers can.
void Node::SetWorldScale(Vector3 scale) {
    if (!_parent) return SetLocalScale(scale);
    Vector3 above = _parent->WorldScale();
    if (!IsEven(above) && !IsUnturned(_localRotation)) {
        // With a local scale of 1, WorldScale measures what the nodes above contribute along this
        // node's turned axes.
        SetLocalScale(Vector3(1));
        above = WorldScale();
    }
    // A wanted 6 below a 2 gives 3. Below a 0 no value would help, so that axis keeps its present
    // local scale.
    SetLocalScale({Divide(scale.x, above.x, _localScale.x), Divide(scale.y, above.y, _localScale.y),
                   Divide(scale.z, above.z, _localScale.z)});
}

void Node::SetWorldPose(Vector3 position, Quaternion rotation, Vector3 scale) {
    // The rotation goes first, since SetWorldScale measures along the axes that it gives.
    SetRotation(rotation);
    SetWorldScale(scale);
    SetPosition(position);
}

// --- moving and turning ---

void Node::Translate(Vector3 movement, bool inOwnAxes) {
    SetPosition(Position() + (inOwnAxes ? DirectionToWorld(movement) : movement));
}

void Node::Rotate(Vector3 eulerDegrees, bool inOwnAxes) { RotateBy(FromEuler(eulerDegrees), inOwnAxes); }

void Node::Rotate(Vector3 axis, float degrees, bool inOwnAxes) { RotateBy(AngleAxis(degrees, axis), inOwnAxes); }

void Node::RotateBy(Quaternion rotation, bool inOwnAxes) {
    if (inOwnAxes)
        SetLocalRotation(glm::normalize(_localRotation * rotation));
    else
        SetRotation(glm::normalize(rotation * Rotation()));
}

void Node::RotateAround(Vector3 worldPoint, Vector3 worldAxis, float degrees) {
    const Quaternion rotation = AngleAxis(degrees, worldAxis);
    // Half a turn about z around (1, 0, 0) takes a node from (3, 0, 0) to (-1, 0, 0); the node
    // itself then turns by the same amount.
    SetPosition(worldPoint + rotation * (Position() - worldPoint));
    RotateBy(rotation, false);
}

void Node::LookAt(Vector3 worldPoint, Vector3 up) {
    const Vector3 direction = Normalize(worldPoint - Position());
    // A point at the node's own position gives no direction, and the rotation stays.
    if (direction != Vector3(0)) SetRotation(LookRotation(direction, up));
}

// --- into and out of local space ---

Vector3 Node::PointToWorld(Vector3 local) const { return Vector3(LocalToWorld() * Vector4(local, 1)); }
Vector3 Node::PointToLocal(Vector3 world) const { return Vector3(WorldToLocal() * Vector4(world, 1)); }
// Only turned, so the length stays. VectorToWorld also applies the scale, PointToWorld the
// position as well.
Vector3 Node::DirectionToWorld(Vector3 local) const { return Rotation() * local; }
Vector3 Node::VectorToWorld(Vector3 local) const { return glm::mat3(LocalToWorld()) * local; }
Vector3 Node::VectorToLocal(Vector3 world) const { return glm::mat3(WorldToLocal()) * world; }

}  // namespace engine
