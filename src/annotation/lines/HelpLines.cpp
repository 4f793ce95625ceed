/*
 * Keeps a centre node at the middle of the selection or of the whole body, and arranges a button
 * for each of six directions around it. Changes of the selection move the centre. In each frame
 * the late update advances the drawing progress, chooses the radius and places the buttons; after
 * the main camera the circles are drawn with this same radius and progress. A click on a button
 * hands its direction to the zoomer.
 */
#include "annotation/lines/HelpLines.h"

#include "annotation/SceneInstance.h"
#include "annotation/lines/HelpLinesDrawer.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/ObjectIds.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/camera/ObjectZoomer.h"
#include "state/FollowState.h"
#include "ui/panels/StandingCards.h"
#include "ui/panels/UICanvas.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Vector3;

REGISTER_CLASS(HelpLineText);
REGISTER_CLASS(HelpLines);

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// An empty list stands for the whole body, which ResetPosition makes use of.
engine::Bounds BoundsOf(const ModelObjectList& selected) {
    return selected.empty() ? Body().GetBodyModel().GetBounds() : ObjectZoomer::GetBounds(selected);
}

}  // namespace

void HelpLineText::Decorate(engine::Color textColor) { text->SetColor(textColor); }

HelpLines* HelpLines::Instance() { return SceneInstance<HelpLines>(); }

engine::Node* HelpLines::HelpLinesCanvasContainer() const {
    return GlobalState::IsPhone() ? _phoneHelpLinesCanvasContainer : _tabletHelpLinesCanvasContainer;
}

void HelpLines::OnStart() {
    ResetPosition();
    FollowState(this, [this](const UIState& state) {
        const SelectionState& selection = *state.BodySelectionState();
        // In isolation the centre stays where it was, whatever is selected.
        if (!selection.IsIsolationMode()) Center().SetPosition(BoundsOf(selection.Selected()).center);
    });
}

// The node is kept once it is known. A node of that name under the body is taken before a new one
// is made.
engine::Node& HelpLines::Center() {
    engine::Node* body = Body().BodyModelNode();
    if (!_center && body) _center = body->Find(HelpLinesNodeName);
    if (!_center) _center = engine::Node::Create(HelpLinesNodeName, body);
    return *_center;
}

void HelpLines::ResetPosition() { Center().SetPosition(BoundsOf({}).center); }

// Each call sets the progress back, so the circles grow from nothing again. The buttons are made
// at the first activation, before the loop that switches them on, and later calls use the same
// ones.
void HelpLines::SetIsActive(bool isActive) {
    _isActive = isActive;
    _drawingLerp = 0;
    if (isActive && _canvasTexts2d.empty()) CreateButtons();
    for (const HelpLineText* button : _canvasTexts2d) SetActive(button, isActive);
}

void HelpLines::PlanFade() {
    _plannedFadingAnimation.Stop();
    _plannedFadingAnimation = StartRoutine(FadeAfterTime());
}

engine::Routine HelpLines::FadeAfterTime() {
    engine::LogInfo(engine::Format("Planned fading animation waiting: {0}", StartFadeAfterTime));
    co_await engine::RealSeconds(StartFadeAfterTime);
    engine::LogInfo("Planned fading animation starting");
    // The canvas is looked up only after the wait; without one there is no fade.
    if (UICanvas* canvas = UICanvas::Instance()) canvas->Fade(FadingOutTime);
}

void HelpLines::CreateButtons() {
    using enum DirectionTerm;
    for (const DirectionTerm direction : {Anterior, LateralLeft, LateralRight, Posterior, Inferior, Superior}) {
        const std::string name(engine::EnumName(direction));
        engine::Node* node = engine::Node::Copy(helpLineTextTemplate->GetNode(), HelpLinesCanvasContainer());
        node->SetName(name);
        auto* button = node->Get<HelpLineText>();
        button->direction = direction;
        // The key follows from the name of the enumerator, as in HelpLines_Anterior, so renaming
        // one changes the key.
        SetTextKey(button->text, "HelpLines_" + name);
        BindClick(button->button, this, [this, button] { DidClickOnTextButton(*button); });
        _canvasTexts2d.emplace_back(button);
    }
}

void HelpLines::DidClickOnTextButton(const HelpLineText& helpLineText) const {
    engine::LogInfo("Button clicked: " + std::string(engine::EnumName(helpLineText.direction)));
    // Isolated objects come before selected ones, and the root of the body stands in when there
    // are neither.
    ModelObjectList objects = Body().IsolatedObjects().empty() ? Body().SelectedObjects() : Body().IsolatedObjects();
    if (objects.empty()) objects = {Body().GetBodyModel().RootObject};
    ObjectZoomer().IsolationFocus(objects, {.direction = helpLineText.direction});
}

// Extents of 10, 85 and 20 give 90: the largest one and a margin of 5.
float HelpLines::GetRadius() const {
    const Vector3 extents = BoundsOf(Body().SelectedObjects()).extents;
    return std::max({extents.x, extents.y, extents.z}) + 5;
}

// They do not fade by themselves, so the curve counts only at its two ends.
engine::Color HelpLines::CalculateColor(ThemeColor themeColor) const {
    return Decoration::Instance().GetColor(themeColor).WithAlpha(fadingCurve.Evaluate(_isActive ? 1 : 0));
}

// --- every frame ---

void HelpLines::OnLateUpdate() {
    if (!_isActive) return;
    // With a drawSpeed of 1 and frames of 0.02 the circles are closed after 25 frames. The cap
    // keeps the progress at 1 from then on.
    _drawingLerp = std::min(_drawingLerp + engine::Clock::FrameTime() * drawSpeed, 1.0f);
    const engine::Camera* camera = GlobalState::MainCamera();
    if (camera && camera->IsActiveAndEnabled()) PlaceButtons(*camera);
}

// What is smaller on the screen than a button stands free between them, within wider circles.
bool HelpLines::MakeRoom(const engine::Camera& camera) {
    constexpr float LeastRadius = 1.1f;  // in widths of a button
    const Vector3 middle = Center().Position(), aside = middle + camera.GetNode()->RightAxis();
    // Pixels that one unit of the world covers at the centre. The second point lies along the
    // camera's right axis, so the view does not foreshorten the distance.
    const float unit =
        glm::distance(engine::Vector2(camera.WorldToScreen(middle)), engine::Vector2(camera.WorldToScreen(aside)));
    // There is a first button here, since SetIsActive makes them before a late update gets this
    // far.
    const float width = _canvasTexts2d.front()->GetNode()->Rect()->WorldRect().width;
    _radius = GetRadius();
    const bool isSmall = _radius * unit < LeastRadius * width;
    // A radius of 8 at 5 pixels per unit covers 40 pixels; with buttons 100 wide it must cover
    // 110, so it becomes 22. A unit of 0 cannot be divided by and leaves the radius alone.
    if (isSmall && unit > 0) _radius = LeastRadius * width / unit;
    return isSmall;
}

// Towards the middle of the screen, until no panel lies over the button.
Vector3 HelpLines::BesidePanels(const engine::Node& button, Vector3 place) {
    constexpr float Step = 0.01f;  // of the screen's width
    const float width = static_cast<float>(engine::Device::ScreenWidth());
    const engine::Rect now = button.Rect()->WorldRect();
    // From the node's position to the lower left corner of its rectangle, so that places can be
    // tried without moving the button.
    const engine::Vector2 corner = now.Min() - engine::Vector2(button.Position());
    // Only x changes, since the caller still needs the depth in z. On a screen 1000 wide a button
    // at 200 tries 200, 210 and so on up to 480; if none is free it stays at 200.
    for (Vector3 aside = place; std::abs(aside.x - width / 2) > width * Step;
         aside.x += aside.x < width / 2 ? width * Step : -width * Step)
        if (StandingCards::IsFree({aside.x + corner.x, aside.y + corner.y, now.width, now.height}, &button))
            return aside;
    return place;
}

void HelpLines::PlaceButtons(const engine::Camera& camera) {
    // Has to come first, because it sets the radius that placeOf uses.
    const bool keepsMiddleFree = MakeRoom(camera);
    const auto middle = engine::Vector2(camera.WorldToScreen(Center().Position()));
    const auto placeOf = [&](const HelpLineText* button) {
        return camera.WorldToScreen(Center().Position() + DirectionPosition(Center(), button->direction) * _radius);
    };
    // The side that faces the user lies over the opposite one, of which nothing peeks out.
    const auto depthOf = [&](const HelpLineText* button) { return placeOf(button).z; };
    // The farthest comes first and the nearest last, as later siblings are drawn on top. Siblings
    // are moved only when the order has changed, and the stable sort keeps buttons of equal depth
    // from swapping.
    if (!std::ranges::is_sorted(_canvasTexts2d, std::greater(), depthOf)) {
        std::ranges::stable_sort(_canvasTexts2d, std::greater(), depthOf);
        for (const HelpLineText* button : _canvasTexts2d) button->GetNode()->SetAsLastSibling();
    }
    std::vector<engine::Rect> nearer;
    // From the nearest to the farthest, so each button is tested against the seen ones before it.
    // A hidden button is not added to them and therefore hides no other.
    for (auto next = _canvasTexts2d.rbegin(); next != _canvasTexts2d.rend(); ++next) {
        HelpLineText* button = *next;
        engine::Node* node = button->GetNode();
        const Vector3 place = BesidePanels(*node, placeOf(button));
        // Behind the camera z is not positive, and the projected place is of no use. Shifts of up
        // to 0.01 pixels are not written.
        if (place.z > 0 && glm::distance(engine::Vector2(place), engine::Vector2(node->Position())) > 0.01f)
            node->SetPosition({place.x, place.y, 0});
        const engine::Rect rect = node->Rect()->WorldRect();
        // Where the circles had to be widened, a button over the centre would cover the small
        // structure itself.
        const bool isSeen = place.z > 0 && !(keepsMiddleFree && rect.Contains(middle)) &&
                            std::ranges::none_of(nearer, [&](const auto& r) { return r.Overlaps(rect); });
        node->SetActive(isSeen && _isSeen);
        if (isSeen) nearer.push_back(rect);
        button->Decorate(CalculateColor(textButtonColor));
    }
}

// The circles give way together with their buttons.
void HelpLines::OnAfterCamera(engine::Camera& camera) {
    // Other cameras also come through here and must not get the circles.
    if (!_isActive || !_isSeen || camera.GetNode()->Tag() != "MainCamera" || !HelpLinesCanvasContainer()->ActiveSelf())
        return;
    const HelpLinesDrawer drawer{.lineCount = lineCount, .fill = fill, .lineColor = CalculateColor(color)};
    drawer.DrawHelpLines(Center(), _radius, _drawingLerp);
}

}  // namespace atlas
