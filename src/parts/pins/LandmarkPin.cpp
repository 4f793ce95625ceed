/*
 * Stands a pin on the stored place of a bone's part and keeps its size on the screen.
 * SetupAndRender hangs it on the bone's node; SetActive then settles highlight, colours and size
 * in that order, since Render depends on the highlight. Afterwards OnLateUpdate corrects size and
 * facing and lets a highlighted head pulse, while PointTo and SetIsAway change direction and
 * visibility from outside. A change of highlight raises an event, on which LandmarkHighlighter
 * moves its effect to the head or takes it back.
 */
#include "parts/pins/LandmarkPin.h"

#include "body/looks/Flickering.h"
#include "body/model/ModelObject.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "engine/rays/RayShape.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Pulse.h"
#include "engine/ui/Canvas.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(LandmarkPin);
REGISTER_CLASS(LandmarkHighlighter);

using engine::Color;
using engine::Vector3;

namespace {

constexpr std::string_view ColorShaderKey = "_TintColor";
constexpr Color MidGrey{0.5f, 0.5f, 0.5f, 1};  // white, in the shader of the heads
constexpr engine::Quaternion Upright{1, 0, 0, 0};
constexpr float FootDepth = 0.3f;  // how far below the surface a stored place may lie

void Tint(engine::Renderer& renderer, Color color) { renderer.OwnMaterial()->SetColor(ColorShaderKey, color); }

// How long a unit of the canvas is at this place in the world.
float CanvasUnitAt(const engine::Camera& camera, Vector3 place) {
    const engine::Canvas* canvas = MainCanvas();
    // A place behind the camera would have a negative depth; the near distance as the least keeps
    // the size above zero.
    const float distance = std::max(camera.WorldToScreen(place).z, camera.Near());
    // The height of the view there, divided by its pixels, times the pixels of a canvas unit: 10
    // high on 1000 pixels with a factor of 2 gives 0.02.
    return 2 * camera.HalfHeight(distance) / camera.PixelSize().y * (canvas ? canvas->ScaleFactor() : 1);
}

}  // namespace

void LandmarkPin::SetupAndRender(const ModelObject& modelObject, SkeletalPartPtr part, bool mirror,
                                 std::function<void()> onClick, bool highlighted) {
    _part = std::move(part);
    _onClick = std::move(onClick);
    _isMirrored = mirror;
    const Vector3 side(mirror ? -1 : 1, 1, 1);
    GetNode()->SetParent(modelObject.SceneNode(), false);
    GetNode()->SetLocalPosition(_part->HitPosition * side);
    // Forward leads into the bone, which is why OutOfBone and PointTo work with its negative.
    GetNode()->SetLocalRotation(engine::LookRotation(-_part->HitNormal * side));
    // A pin that is used again still has the turn from its last PointTo.
    Pivot->SetLocalRotation(Upright);
    _isAway = false;
    SetActive(true, highlighted, false);
}

void LandmarkPin::SetActive(bool active, bool isHighlighted, bool isThereSelection) {
    _isThereSelection = isThereSelection;
    GetNode()->SetActive(active);
    // Switching a pin off ends its highlight too, so that HighlightingEnd is raised for it.
    SetIsHighlighted(active && isHighlighted);
    if (!active || !_part) return;
    Render(*_part);
    FaceCamera();
}

void LandmarkPin::SetIsHighlighted(bool isHighlighted) {
    if (std::exchange(_isHighlighted, isHighlighted) == isHighlighted) return;
    HeadPivot->SetLocalScale(Vector3(isHighlighted ? highlightedScaleMax : 1));
    (isHighlighted ? HighlightingBegin : HighlightingEnd).Raise(*this);
}

Vector3 LandmarkPin::OutOfBone() const { return engine::Normalize(Size->VectorToWorld(-engine::Forward)); }

float LandmarkPin::Length() const { return glm::distance(GetNode()->Position(), HeadPivot->Position()); }

float LandmarkPin::HeadRadius() const { return HeadOutline->GetNode()->WorldScale().y / 2; }

void LandmarkPin::PointTo(Vector3 way) {
    const engine::Quaternion turn = engine::LookRotation(-engine::Normalize(Size->VectorToLocal(way)));
    if (engine::Angle(turn, Pivot->LocalRotation()) < 0.01f) return;
    Pivot->SetLocalRotation(turn);
    // The turn takes the nodes below the pivot with it, so they have to be faced to the camera
    // again.
    FaceCamera();
}

void LandmarkPin::SetIsAway(bool isAway) {
    if (std::exchange(_isAway, isAway) != isAway && _part) Render(*_part);
}

// Looks at the place above the foot: a thin bone may be no thicker than the foot is deep.
bool LandmarkPin::IsSeenFrom(Vector3 eye) const {
    const Vector3 place = GetNode()->Position() + FootDepth * OutOfBone();
    const unsigned layers = engine::Rays::UsualLayers & ~engine::LayerBit(LayerMapping::LandmarkPins);
    return !engine::Rays::CastModel({eye, engine::Normalize(place - eye)}, glm::distance(eye, place), layers);
}

void LandmarkPin::Render(const SkeletalPartHierarchy& part) {
    // Read once and kept, since the line may be tinted clear below and needs a colour to come back
    // to.
    if (!_lineSelectedColor) _lineSelectedColor = Line->SharedMaterial()->GetColor(ColorShaderKey);
    // A highlighted pin is drawn even when it was set away; another one only while nothing is
    // selected and it isn't away.
    const bool isSeen = _isHighlighted || (!_isThereSelection && !_isAway);
    // Halved because the shader of the heads shows 0.5 as full: (1, 0.5, 0) becomes (0.5, 0.25,
    // 0).
    _originalHeadColor = (part.GetColor() * 0.5f).WithAlpha(isSeen ? 1 : 0);
    Tint(*Head, _originalHeadColor);
    Tint(*HeadOutline, engine::White.WithAlpha(isSeen ? 1 : 0));
    Tint(*Line, isSeen ? *_lineSelectedColor : engine::Clear);
    // A pin that nobody sees must not take the tap that is meant for the part behind it.
    if (auto* shape = HeadOutline->Get<engine::RayShape>()) shape->SetEnabled(isSeen);
}

void LandmarkPin::ClickedOnPin() {
    // A copy: the choice may set this pin up for another part.
    if (const std::function<void()> onClick = _onClick) onClick();
}

void LandmarkPin::OnLateUpdate() {
    FaceCamera();
    if (_isHighlighted) Pulse();
}

// What is right already is left alone, so that the picture of the body can stand.
void LandmarkPin::FaceCamera() {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    const float unit = CanvasUnitAt(*camera, GetNode()->Position());
    // The scale that the node has in the world is divided out: a unit of 0.02 under a scale of 0.5
    // needs 0.04. The absolute value keeps the size positive where that scale is negative.
    const Vector3 scale(unit / std::abs(GetNode()->WorldScale().y));
    if (!engine::Same(Size->LocalScale(), scale)) Size->SetLocalScale(scale);
    Line->SetWidthMultiplier(unit);
    const engine::Node& eye = *camera->GetNode();
    const engine::Quaternion facing =
        engine::LookRotation(-eye.ForwardAxis(), eye.UpAxis()) * engine::AngleAxis(1, engine::Right);
    for (engine::Node* node : ObjectsRotateToCamera)
        if (!engine::Same(node->Rotation(), facing)) node->SetRotation(facing);
}

void LandmarkPin::Pulse() {
    const float time = engine::TimeWithinBeat(HihglihtedTiming);
    const float light = FlickerTiming::Current().flickeringHighlitedPartCurve.Evaluate(time);
    // Light 0 leaves the part's colour and 1 gives MidGrey. _originalHeadColor itself stays as it
    // is, so each frame blends from the same colour.
    Tint(*Head, engine::Lerp(_originalHeadColor, MidGrey, Color(light, light, light).ToSRGB().r));
}

void LandmarkHighlighter::OnCreated() {
    if (!targetPin) targetPin = GetNode()->GetAbove<LandmarkPin>();
    if (!targetPin || !visualEffect) return;
    visualEffect->SetActive(false);
    targetPin->HighlightingBegin.Add(this, [this](LandmarkPin& pin) {
        visualEffect->SetActive(true);
        visualEffect->SetParent(pin.Head->GetNode(), false);
        visualEffect->SetLocalPosition({0, 0, -0.01f});
        visualEffect->SetLocalRotation(Upright);
    });
    // The effect returns to its own node, so that it doesn't stay behind on the head.
    targetPin->HighlightingEnd.Add(this, [this](LandmarkPin&) {
        visualEffect->SetActive(false);
        visualEffect->SetParent(GetNode(), false);
    });
}

}  // namespace atlas
