/*
 * Keeps the list of enabled cameras, draws them in order and converts between world, viewport and
 * screen. `DrawAll` and `DrawInto` both end in `Draw`, which makes the camera current, runs the
 * hooks and leaves the picture to a `CameraPainter`. The conversions, the projection and the
 * frustum all rest on `HalfHeight` and the lens shift, so a change to one of them must be matched
 * in the others or picking will drift from the picture.
 */
#include "engine/render/Camera.h"

#include "engine/app/Device.h"
#include "engine/render/Overlay.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/scene/NodeLife.h"

namespace engine {

REGISTER_CLASS(Camera);

namespace {

// In the order of enabling, which decides between cameras that are otherwise equal.
std::vector<Camera*> enabled;
Camera* current = nullptr;

// Gives a variable its old value back at the end of the scope.
template <class T>
class Meanwhile {
public:
    Meanwhile(T& variable, T value) : _variable(variable), _before(std::exchange(variable, std::move(value))) {}
    // Runs on exceptions, too, so a failed drawing leaves neither a stale current camera nor a
    // stale target.
    ~Meanwhile() { _variable = std::move(_before); }
    Meanwhile(const Meanwhile&) = delete;
    Meanwhile& operator=(const Meanwhile&) = delete;

private:
    T& _variable;
    T _before;
};

// Keeps a distance from the plane through the camera, where everything would lie infinitely far out.
float AwayFromZero(float distance) {
    constexpr float least = 1e-6f;
    // Keeps the sign, so points just behind the camera stay behind: -1e-9 becomes -1e-6.
    return std::abs(distance) < least ? std::copysign(least, distance) : distance;
}

}  // namespace

void Camera::OnEnabled() { enabled.push_back(this); }
void Camera::OnDisabled() { std::erase(enabled, this); }

Camera* Camera::Current() { return current; }

// The first in drawing order if several have the tag; null if none has.
Camera* Camera::Main() {
    for (Camera* camera : Enabled())
        if (camera->GetNode()->Tag() == "MainCamera") return camera;
    return nullptr;
}

std::vector<Camera*> Camera::Enabled() {
    std::vector<Camera*> cameras = enabled;
    std::stable_sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        // False sorts before true, so cameras with a target draw before those on the screen, and
        // their pictures are ready by then. Within each group the lower order goes first.
        return std::pair(a->_target == nullptr, a->_order) < std::pair(b->_target == nullptr, b->_order);
    });
    return cameras;
}

// --- drawing ---

void Camera::DrawAll() {
    Graphics::Statistics() = {};
    // A copy, so hooks that enable or disable cameras don't disturb the loop.
    const std::vector<Camera*> cameras = Enabled();
    for (Camera* camera : cameras) {
        const auto sharesTarget = [&](const Camera* other) { return other->_target == camera->_target; };
        // The count includes the camera itself, so 1 means that no other shares its target.
        const bool isAlone = std::count_if(cameras.begin(), cameras.end(), sharesTarget) == 1;
        if (camera->IsActiveAndEnabled()) camera->Draw(isAlone);  // a hook may have changed that
    }
    ScreenPicture::ClearOld();
}

void Camera::DrawInto(const std::shared_ptr<RenderTarget>& target) {
    const Meanwhile scope(_targetForNow, target);
    Draw(true);
}

void Camera::Draw(bool mayStand) {
    // The former camera comes back at the end, so a hook may draw another camera in the middle of
    // this one.
    const Meanwhile scope(current, this);
    NodeLife::SendBeforeCamera(*this);
    // Read after the hooks, so a target that they set counts already for this picture.
    const std::shared_ptr<RenderTarget> target = _targetForNow ? _targetForNow : _target;  // a hook may let go of it
    CameraPainter painter(*this, target.get(), mayStand);
    // The hooks run at least once, and again for as long as the painter asks, so what they draw
    // must bear repeating.
    do {
        NodeLife::SendAfterCamera(*this);
        if (!target) DebugLines::Draw();
    } while (painter.NeedsOverlaysAgain());
}

// --- the picture's size ---

const RenderTarget* Camera::TargetNow() const { return _targetForNow ? _targetForNow.get() : _target.get(); }

int Camera::PixelWidth() const { return TargetNow() ? TargetNow()->Width() : Device::ScreenWidth(); }
int Camera::PixelHeight() const { return TargetNow() ? TargetNow()->Height() : Device::ScreenHeight(); }

float Camera::Aspect() const {
    // A size of 0, as of a minimized window, counts as 1 and cannot cause a division by zero.
    return static_cast<float>(std::max(PixelWidth(), 1)) / static_cast<float>(std::max(PixelHeight(), 1));
}

float Camera::FocalLength() const {
    // 1 at the usual field of view and larger when zoomed in: half the tangent gives 2.
    return _orthographic ? 1 : std::tan(glm::radians(UsualFieldOfView) / 2) / std::tan(glm::radians(_fieldOfView) / 2);
}

// --- from and to the world ---

Matrix4 Camera::WorldToCamera() const {
    const Matrix4 turn = glm::mat4_cast(glm::conjugate(GetNode()->Rotation()));
    // Moves first and turns second, as the matrix on the right acts first. The node's scale is
    // left out.
    return glm::translate(turn, -GetNode()->Position());
}

Matrix4 Camera::Projection() const {
    if (!_orthographic) {
        // Gets the angle back from the half height so that the lens reach is included: a tangent
        // of 0.5 with a reach of 2 gives 1, thus 90 degrees.
        Matrix4 projection = glm::perspectiveLH_NO(2 * std::atan(HalfHeight(1)), Aspect(), _near, _far);
        // Depth ends up as the divisor, so a term that grows with depth moves the picture evenly.
        // A point aside by shift times depth lands in the middle, in agreement with `ShiftAt`.
        projection[2][0] = -projection[0][0] * _lens.shift.x;
        projection[2][1] = -projection[1][1] * _lens.shift.y;
        return projection;
    }
    const float width = _orthographicSize * Aspect();
    return glm::orthoLH_NO(-width, width, -_orthographicSize, _orthographicSize, _near, _far);
}

float Camera::HalfHeight(float distance) const {
    if (_orthographic) return _orthographicSize;
    return std::tan(glm::radians(_fieldOfView) / 2) * _lens.reach * distance;
}

Vector2 Camera::HalfSize(float distance) const { return HalfHeight(distance) * Vector2(Aspect(), 1); }
Vector2 Camera::ShiftAt(float distance) const { return _orthographic ? Vector2(0) : _lens.shift * distance; }

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector3 seen = glm::conjugate(GetNode()->Rotation()) * (world - GetNode()->Position());
    const float depth = AwayFromZero(seen.z);
    const Vector2 aside = Vector2(seen) - ShiftAt(depth);
    // The middle is 0.5, and a point a full half size aside is at 1 / 2 + 0.5 = 1. The true depth
    // is returned, not the adjusted one, so callers can tell by a negative z that the point is
    // behind.
    return {aside / HalfSize(depth) / 2.0f + 0.5f, seen.z};
}

// The z is the distance from the camera, not a depth buffer value. At 0 a perspective camera gives
// its own position for every point.
Vector3 Camera::ViewportToWorld(Vector3 viewport) const {
    const Vector2 aside = (Vector2(viewport) * 2.0f - 1.0f) * HalfSize(viewport.z) + ShiftAt(viewport.z);
    return GetNode()->Position() + GetNode()->Rotation() * Vector3(aside, viewport.z);
}

Vector3 Camera::WorldToScreen(Vector3 world) const { return WorldToViewport(world) * Vector3(PixelSize(), 1); }
Vector3 Camera::ScreenToWorld(Vector3 screen) const { return ViewportToWorld(screen / Vector3(PixelSize(), 1)); }

Ray Camera::ScreenRay(Vector2 screen) const {
    const Vector3 start = ScreenToWorld({screen, _near});
    if (_orthographic) return {start, GetNode()->ForwardAxis()};
    // Aims through a point at least 1 away, because with a tiny near distance the difference of
    // two almost equal positions would be mostly rounding error.
    return {start, glm::normalize(ScreenToWorld({screen, std::max(_near, 1.0f)}) - GetNode()->Position())};
}

std::array<Plane, 6> Camera::Frustum() const {
    const Matrix4 rows = glm::transpose(Projection() * WorldToCamera());
    std::array<Plane, 6> sides;
    for (int i = 0; i < 6; ++i) {
        // A point is inside while -w <= x <= w, which gives row 3 plus row 0 and row 3 minus row
        // 0, and likewise for y and z. The order is left, right, bottom, top, near, far, with
        // normals pointing inwards.
        const Vector4 side = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
        const float length = glm::length(Vector3(side));
        sides[static_cast<std::size_t>(i)] = {Vector3(side) / length, side.w / length};
    }
    return sides;
}

bool Camera::Sees(const Bounds& worldBounds) const { return IsInside(worldBounds, Frustum()); }

// Says no only when the box is wholly behind one plane: center at -3 with a reach of 2 is out,
// with a reach of 4 it is not. A box past a corner of the frustum can still pass.
bool Camera::IsInside(const Bounds& bounds, const std::array<Plane, 6>& frustum) {
    for (const Plane& side : frustum) {
        const float reach = glm::dot(glm::abs(side.normal), bounds.extents);
        if (glm::dot(side.normal, bounds.center) + side.distance < -reach) return false;
    }
    return true;
}

bool Camera::Draws(const Renderer& renderer) const {
    // The frustum is worked out anew on each call, so that test stands last, after the cheaper
    // ones.
    return renderer.IsActiveAndEnabled() && (_layerMask & LayerBit(renderer.GetNode()->Layer())) &&
           renderer.IsOfDrawnDetail(*this) && Sees(renderer.WorldBounds());
}

}  // namespace engine
