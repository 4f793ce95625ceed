// The pointer of a label: its knob, its line, and the structure that it follows.
#include "annotation/NotesOnSheet.h"
#include "annotation/labels/LabelFadeAnimator.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LinePointerDragger.h"
#include "annotation/lines/HelpLines.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/Polyline.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/Sheet.h"
#include "state/UIStateManager.h"
#include "ui/panels/StandingCards.h"
#include "ui/theme/Decoration.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Node;
using engine::Vector2;
using engine::Vector3;

namespace {

Vector2 NearestChild(const Node& parent, Vector2 point) {
    Vector2 nearest{0};
    float least = engine::Infinity;
    for (int i = 0; i < parent.ChildCount(); ++i) {
        const Vector2 place = parent.Child(i)->Position();
        if (glm::distance(place, point) >= least) continue;
        least = glm::distance(place, point);
        nearest = place;
    }
    return nearest;
}

}  // namespace

// The lines of all labels lie under all boxes, with their origin at the lower left of the screen.
void LabelView::CreatePointerLine() {
    const HelpLines* helpLines = HelpLines::Instance();
    if (_exampleProtoype || !helpLines) return;
    Node* node = Node::CreateRect("PointerLine", helpLines->HelpLinesCanvasContainer());
    node->Rect()->SetAnchors(Vector2(0), Vector2(0));
    node->Rect()->SetPivot(Vector2(0));
    node->Rect()->SetAnchoredPosition(Vector2(0));
    _pointerLineRenderer = node->Add<engine::Polyline>();
    _pointerLineRenderer->SetLineWidth(1.5f);
}

engine::Polyline* LabelView::PointerLine() const { return _pointerLineRenderer; }

void LabelView::UpdateLines() {
    if (!_pointerLineRenderer) return;
    if (_isPointerHidden) return _pointerLineRenderer->SetPoints({});
    const Vector2 end = PointerPosition();
    const Vector2 scale = _pointerLineRenderer->GetNode()->WorldScale();
    _pointerLineRenderer->SetPoints({NearestChild(*LineAnchorParent, end) / scale, end / scale});
    const bool isSeen = _isEditMode || !_isButton;
    _pointerLineRenderer->SetColor(isSeen ? Decoration::Instance().GetColor(ThemeColor::TextLight) : engine::Clear);
}

// --- the knob ---

Vector2 LabelView::PointerPosition() const { return LinePointerDragger->GetNode()->Position(); }

// A knob that is there already is left alone, so that the screen is not drawn again.
void LabelView::SetPointerPosition(Vector2 position) {
    if (glm::distance(position, PointerPosition()) > 0.01f) LinePointerDragger->GetNode()->SetPosition({position, 0});
}

void LabelView::KeepPointerDuring(const std::function<void()>& changeOfBox) {
    const Vector2 pointer = PointerPosition();
    changeOfBox();
    _isPointerHidden ? TakePointerHome() : SetPointerPosition(pointer);
    UpdateLines();
}

void LabelView::OnPointerDragged() {
    DiscardWorldAnchor();
    _isPointerDragged = true;
    _isPointerHidden = false;
    UpdateLines();
    _labelViewBodyRaycaster.SelectModelObject(PointerPosition());
}

void LabelView::OnPointerDropped() {
    _isPointerDragged = false;
    const std::optional<LabelViewBodyRaycaster::Hit> hit = _labelViewBodyRaycaster.LastSelected();
    _labelViewBodyRaycaster.Reset();
    hit ? PointAt(hit->structure, hit->point) : PointWhereKnobIs();
}

void LabelView::DiscardPointerPosition() {
    if (_isPointerDragged || !LinePointerDragger->IsDraggingEnabled()) return;
    _isPointerHidden = true;
    DiscardWorldAnchor();
    TakePointerHome();
    UpdateLines();
}

// At the upper corner towards the middle of the screen: cards stand at its sides.
void LabelView::TakePointerHome() {
    engine::RectTransform* knob = LinePointerDragger->GetNode()->Rect();
    const engine::Rect box = GetNode()->Rect()->WorldRect();
    Vector2 home = AnchorButtonMultiplier * knob->Size();
    if (2 * box.Center().x > static_cast<float>(engine::Device::ScreenWidth())) home.x = -Size().x - home.x;
    knob->SetAnchoredPosition(home);
}

// --- a gap between structures ---

void LabelView::PointIntoGap(Vector2 end) {
    _freeEnd = end;
    _isPointerHidden = false;
    RefreshFreeEnd();
}

void LabelView::PointWhereKnobIs() {
    PointIntoGap(NotesOnSheet::Map().ToSlide(SlideWindow::Present().ToCanvas(PointerPosition())));
}

// A window that does not show the place has it at its edge, where the knob can be reached.
void LabelView::RefreshFreeEnd() {
    const Vector2 place = SlideWindow::Present().ToScreen(NotesOnSheet::Map().FromSlide(*_freeEnd));
    SetPointerPosition(glm::clamp(place, Vector2(0), Vector2(engine::Device::ScreenSize())));
    UpdateLines();
}

// --- the structure ---

void LabelView::SetWorldPointerAnchor(const ModelObjectPtr& modelObject, Vector3 offset) {
    _modelAnchor = modelObject;
    _modelAnchorOffset = offset;
    _freeEnd.reset();
    SetActive(IsNotAnchored, !_modelAnchor);
    RefreshWorldAnchor();
    if (_modelAnchor) OnWorldAnchorChangeHandler.Raise(*this, modelObject);
}

void LabelView::PointAt(const ModelObjectPtr& modelObject, Vector3 point) {
    SetWorldPointerAnchor(modelObject, modelObject->SceneNode()->VectorToLocal(modelObject->WorldPivot() - point));
}

void LabelView::DiscardWorldAnchor() {
    _modelAnchor = nullptr;
    _modelAnchorOffset = Vector3(0);
    _freeEnd.reset();
    SetActive(IsNotAnchored, true);
    SetActive(ColorizeButton, false);
    _fadeAnimator->FadeIn();
}

void LabelView::FindAnchorAgain() {
    if (!_modelAnchor) return;
    _modelAnchor = BodyModelManager::Instance().FindBy(_modelAnchor->ObjectId());
    if (_modelAnchor) return;
    DiscardWorldAnchor();
    PointWhereKnobIs();
}

const LabelView* LabelView::Pointing(const ArrangedPanel* panel) {
    const auto* label = dynamic_cast<const LabelView*>(panel);
    return label && label->ModelAnchor() ? label : nullptr;
}

Vector3 LabelView::AnchorPoint() const {
    return _modelAnchor->WorldPivot() - _modelAnchor->SceneNode()->VectorToWorld(_modelAnchorOffset);
}

bool LabelView::IsModelAnchorVisible() const {
    const Vector3 place = GlobalState::MainCamera()->WorldToScreen(AnchorPoint());
    const Vector2 screen = engine::Device::ScreenSize();
    return place.z > 0 && place.x >= 0 && place.x <= screen.x && place.y >= 0 && place.y <= screen.y;
}

void LabelView::RefreshWorldAnchor() {
    if (!_modelAnchor || !_modelAnchor->SceneNode() || _isPointerDragged) return;
    _isPointerHidden = false;
    const Vector3 place = GlobalState::MainCamera()->WorldToScreen(AnchorPoint());
    if (place.z > 0) SetPointerPosition(place);  // behind the camera it has no place on the screen
    UpdateLines();
}

bool LabelView::FollowStructure() {
    const bool isThere = !_modelAnchor || !LabelViewBodyRaycaster::IsAway(*_modelAnchor);
    if (isThere == GetNode()->ActiveSelf()) return false;
    GetNode()->SetActive(isThere);
    if (_pointerLineRenderer) _pointerLineRenderer->GetNode()->SetActive(isThere);
    return true;
}

void LabelView::OnLateUpdate() {
    ShowWhereSeen();
    if (_freeEnd) return RefreshFreeEnd();
    if (!_modelAnchor || !_modelAnchor->SceneNode()) return;
    RefreshWorldAnchor();
    SetActive(ColorizeButton, HasControls() && CanColorize());
}

// Most of it, so that no edge or pencil looks out beside the panel. The label tool leaves all of them to the user.
bool LabelView::LiesUnderPanel() const {
    constexpr int Grid = 3;
    if (Sheet::Flat::IsThere() || UIStateManager::Instance().CurrentState().IsLabelsPanelOpened()) return false;
    const std::vector<engine::Rect> panels = StandingCards::OpenPanels();
    if (panels.empty()) return false;
    const engine::Rect box = GetNode()->Rect()->WorldRect();
    int covered = 0;
    for (int i = 0; i < Grid * Grid; ++i) {
        const Vector2 point = box.Min() + box.Size() * (Vector2(i % Grid, i / Grid) + 0.5f) / float(Grid);
        covered += std::ranges::any_of(panels, [&](const engine::Rect& panel) { return panel.Contains(point); });
    }
    return 2 * covered > Grid * Grid;
}

// What comes out from under a panel was there all the time. A picture that is taken of the scene does not wait for it
// to fade in, either.
void LabelView::ShowWhereSeen() {
    const bool pointsAway = _modelAnchor && _modelAnchor->SceneNode() && !IsModelAnchorVisible(),
               wasUnderPanel = std::exchange(_isUnderPanel, LiesUnderPanel());
    _waits || pointsAway || _isUnderPanel ? _fadeAnimator->FadeOut() : _fadeAnimator->FadeIn();
    if (Sheet::Flat::IsThere() || (wasUnderPanel && !_isUnderPanel)) _fadeAnimator->Finish();
}

void LabelView::SetWaits(bool waits) {
    _waits = waits;
    ShowWhereSeen();
}

}  // namespace atlas
