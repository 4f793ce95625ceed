// Looks at the scene from its node's pose, along the forward axis, and draws what it sees onto the screen or into a
// texture. Conversions between the world and the picture use the poses of this moment, also while the camera is
// disabled, and need no OpenGL context.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/Component.h"

namespace engine {

class Renderer;

inline constexpr unsigned AllLayers = ~0u;
inline constexpr unsigned LayerBit(int layer) { return 1u << layer; }

// What stands straight before a camera with another lens lies beside the middle of its picture, or is smaller, but is
// still seen from its front.
struct Lens {
    Vector2 shift{0};  // where the middle of the picture looks, in the world at distance 1, to the right and up
    float reach = 1;   // so many times as much is seen as the field of view tells
};

// What a camera wipes before it draws. Depth always goes with the stencil.
enum class CameraClear { ColorAndDepth, Depth, Nothing };

class Camera final : public Component {
public:
    // The first enabled camera whose node has the tag "MainCamera"; null when there is none.
    static Camera* Main();
    // The enabled ones in the order in which they draw: those with a texture first, then by order number.
    static std::vector<Camera*> Enabled();
    // The one that is drawing now, for the hooks; else null.
    static Camera* Current();

    bool IsOrthographic() const { return _orthographic; }
    void SetOrthographic(bool orthographic) { _orthographic = orthographic; }
    float FieldOfView() const { return _fieldOfView; }  // vertical, degrees
    void SetFieldOfView(float degrees) { _fieldOfView = degrees; }
    // From so many times as far away it sees the same as a camera with the usual field of view. Distances in settings
    // are those of the usual one, so they go with any lens when they are multiplied with this.
    float FocalLength() const;
    Vector3 ForLens(Vector3 place) const { return place * Vector3(1, 1, FocalLength()); }  // of such a setting
    const Lens& GetLens() const { return _lens; }  // only a perspective camera uses it
    void SetLens(const Lens& lens) { _lens = lens; }
    void SetOrthographicSize(float size) { _orthographicSize = size; }  // half its height in the world
    float Near() const { return _near; }
    void SetNear(float distance) { _near = distance; }
    float Far() const { return _far; }
    void SetFar(float distance) { _far = distance; }
    unsigned LayerMask() const { return _layerMask; }
    void SetLayerMask(unsigned mask) { _layerMask = mask; }
    void SetOrder(int order) { _order = order; }  // a higher number draws over a lower one
    CameraClear Clear() const { return _clear; }
    void SetClear(CameraClear clear) { _clear = clear; }
    Color BackgroundColor() const { return _backgroundColor; }
    void SetBackgroundColor(Color color) { _backgroundColor = color; }
    // Lies behind everything that the camera draws: covers the picture, cropped, never stretched.
    const std::shared_ptr<Texture>& BackgroundPicture() const { return _backgroundPicture; }
    void SetBackgroundPicture(std::shared_ptr<Texture> picture) { _backgroundPicture = std::move(picture); }
    // Null: the screen.
    const std::shared_ptr<RenderTarget>& Target() const { return _target; }
    void SetTarget(std::shared_ptr<RenderTarget> target) { _target = std::move(target); }

    // Draws inside the call, also while the camera is disabled.
    void Draw() { Draw(false); }
    void DrawInto(const std::shared_ptr<RenderTarget>& target);
    static void DrawAll();  // for the frame loop

    // Pixels of the target; the aspect follows it at once.
    int PixelWidth() const;
    int PixelHeight() const;
    Vector2 PixelSize() const { return {PixelWidth(), PixelHeight()}; }
    float Aspect() const;

    // Pixels from the lower left; z is the distance along the forward axis, negative behind the camera.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    // The same with the picture as the square from (0, 0) to (1, 1).
    Vector3 WorldToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 viewport) const;
    // Points and offsets.
    Vector2 ScreenToViewport(Vector2 screen) const { return screen / PixelSize(); }
    // Starts on the near plane.
    Ray ScreenRay(Vector2 screen) const;

    // Into the camera's space: x right, y up, z forward.
    Matrix4 WorldToCamera() const;
    // From there to OpenGL's clip space.
    Matrix4 Projection() const;
    // The six sides of what the camera sees, pointing inwards.
    std::array<Plane, 6> Frustum() const;
    bool Sees(const Bounds& worldBounds) const;
    static bool IsInside(const Bounds& worldBounds, const std::array<Plane, 6>& frustum);
    // Half the picture's height in the world, at a distance.
    float HalfHeight(float distance) const;

    // Whether the camera's mask, frustum and detail settings let it draw the renderer now.
    bool Draws(const Renderer& renderer) const;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Camera, (Component), (), (),
                         (_orthographic, _fieldOfView, _orthographicSize, _near, _far, _layerMask, _order, _clear,
                          _backgroundColor, _backgroundPicture, _target))

private:
    // `mayStand`: a picture that would come out as it is already there is left standing.
    void Draw(bool mayStand);
    const RenderTarget* TargetNow() const;
    Vector2 HalfSize(float distance) const;  // of the picture
    Vector2 ShiftAt(float distance) const;   // of its middle from the axis

    static constexpr float UsualFieldOfView = 60;

    bool _orthographic = false;
    float _fieldOfView = UsualFieldOfView;
    Lens _lens;
    float _orthographicSize = 5;
    float _near = 0.3f;
    float _far = 1000;
    unsigned _layerMask = AllLayers;
    int _order = 0;
    CameraClear _clear = CameraClear::ColorAndDepth;
    Color _backgroundColor = Black;
    std::shared_ptr<Texture> _backgroundPicture;
    std::shared_ptr<RenderTarget> _target;
    std::shared_ptr<RenderTarget> _targetForNow;  // while it draws into another one
};

BOOST_DESCRIBE_ENUM(CameraClear, ColorAndDepth, Depth, Nothing)

}  // namespace engine
