#include "annotation/SlideFit.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/SceneInstance.h"
#include "annotation/SlideLayout.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/looks/PassingView.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/Flight.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/camera/WayOfWindow.h"
#include "interaction/isolation/SceneBehind.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(SlideFit);

using engine::Vector2;
using engine::Vector3;

namespace {

SlideMap OnCanvas(const engine::SheetPlace& sheet) {
    return {sheet.scale, sheet.way * SlideWindow::Present().canvas.y / 2.0f};
}

SlideMap SheetNow() {
    const engine::Camera* camera = GlobalState::MainCamera();
    return camera ? OnCanvas(camera->Sheet()) : SlideMap();
}

// As it would lie on the flat sheet.
CanvasPlace FromSheet(const ArrangedPanel& note) {
    const SlideMap sheet = SheetNow();
    const CanvasPlace shown = note.ShownPlace();
    if (note.GoesWithScene()) return {sheet.ToSlide(shown.position), shown.size / sheet.scale};
    const Vector2 toMiddle =
        (0.5f - note.GetNode()->Rect()->Pivot()) * shown.size * Vector2(note.GetNode()->LocalScale());
    return {sheet.ToSlide(shown.position + toMiddle) - toMiddle, shown.size};
}

}  // namespace

SlideFit* SlideFit::Find() { return SceneInstance<SlideFit>(); }

// A scene without the tools has none before somebody asks.
SlideFit& SlideFit::Instance() {
    SlideFit* slide = Find();
    if (!slide) slide = engine::Node::Create("Slide")->Add<SlideFit>();
    if (!slide->_hasBegun) slide->Begin(SlideWindow::Present());
    return *slide;
}

// The tool, while it is open, leaves all places to the user.
void SlideFit::OnLateUpdate() {
    Instance().LieOnSheet();
    if (!engine::Single<LabelManager>::Exists() || !LabelManager::Instance().FollowStructures()) return;
    if (!UIStateManager::Instance().CurrentState().IsLabelsPanelOpened()) Fit();
}

void SlideFit::Begin(const SlideWindow& arrangedFor) {
    _hasBegun = true;
    _slide = {arrangedFor, LastingPose()};
    _shown.reset();
    _lying.reset();
    _movedHere.clear();
    _wideSlide.reset();
    _lastView.reset();
}

void SlideFit::Fit() {
    const SlideWindow now = SlideWindow::Present();
    if (!_shown || _shown->window.canvas != now.canvas) ShowIn(now);
    _shown->window.screen = now.screen;  // the same canvas may have more pixels
    LieDown(0);
}

void SlideFit::FitAnew() {
    if (_shown) ShowIn(_shown->window);
    Fit();
}

void SlideFit::ShowIn(const SlideWindow& window) {
    if (_shown && _slide.places.empty() && PassingScene::Current() == 0) BelongTo(window);
    const bool isOpenedInOwn = !_shown && window.canvas == _slide.window.canvas;
    _isFittedBehind = PassingScene::Current() != 0;
    const bool mayMoveCamera = !_isFittedBehind && !isOpenedInOwn;
    const Sheet::Flat flat;
    const std::optional<LastView> before = std::exchange(_lastView, std::nullopt);
    if (before && mayMoveCamera) return ShowAsBefore(*before);
    if (mayMoveCamera) StandOnSlide();
    _slide.pose = SceneBehind::Pose();
    _shown = FitInto(window, _slide);
    _movedHere.clear();
    if (!mayMoveCamera) return;
    const Vector3 onSlide = _slide.pose.cameraPosition, inWindow = _shown->pose.cameraPosition,
                  named = LabelManager::Instance().MiddleOfNamed();
    WayOfWindow::Present() = {onSlide, inWindow, _shown->pose.lensShift - _slide.pose.lensShift,
                              WayOfWindow::DepthFrom(inWindow, named) / WayOfWindow::DepthFrom(onSlide, named)};
    Take(_shown->pose);
    Sheet::PlanAnew();
}

void SlideFit::ShowAsBefore(const LastView& view) {
    CameraController::FinishMoves();
    _shown = view.shown;
    WayOfWindow::Present() = view.way;
    Take(_shown->pose);
    _slide.pose = LastingPose();
    Sheet::PlanAnew();
}

// Where the camera stands without this window's own way.
void SlideFit::StandOnSlide() {
    CameraController::FinishMoves();
    Take(LastingPose());
    WayOfWindow::Present() = {};
}

// --- on the sheet ---

void SlideFit::LieOnSheet() {
    FollowCamera();
    if (!_shown) return;
    if (_isFittedBehind && PassingScene::Current() == 0 && !CameraController::IsAnythingMoving()) FitAnew();
    const bool isPlannedAnew = !_lying || _lying->sheet != OnCanvas(Sheet::Goal());
    const float left = Sheet::Flat::IsThere() ? 0 : Sheet::ShareLeft();
    if (isPlannedAnew || left < 1) LieDown(left, isPlannedAnew);
}

// All of them go along with the sheet, of whose way so much is left.
void SlideFit::LieDown(float left, bool isPlannedAnew) {
    if (isPlannedAnew) {
        const SlideMap sheet = OnCanvas(Sheet::Goal());
        _lying = {sheet, OnSheet(*_shown, sheet).notes};
    }
    for (const auto& [panel, note] : _lying->notes) {
        if (panel->IsAside()) continue;
        const CanvasPlace shown = panel->ShownPlace();
        panel->ShowAt(
            {glm::mix(note.place.position, shown.position, left), glm::mix(note.place.size, shown.size, left)},
            note.scale);
        panel->SetWaits(note.waits);
    }
}

// Both of the scene and of what lies over it.
SlideMap SlideFit::Scene() const {
    const SlideMap scene = _shown ? _shown->scene : SlideMap(), sheet = SheetNow();
    return {scene.scale * sheet.scale, sheet.FromSlide(scene.way)};
}

// A scene without labels and pictures belongs to the window in which the user has last moved the camera, and to one that
// he has resized with it.
void SlideFit::FollowCamera() {
    if (!_slide.places.empty() || !_shown || _shown->window.canvas == _slide.window.canvas) return;
    const SceneSetup pose = SceneBehind::Pose();
    if (glm::distance(pose.cameraPosition, _slide.pose.cameraPosition) < 0.01f) return;
    BelongTo(_shown->window);
}

void SlideFit::BelongTo(const SlideWindow& window) {
    _slide.window = window;
    WayOfWindow::Present() = {};
    _slide.pose = LastingPose();
}

CanvasPlace SlideFit::OwnPlace(const ArrangedPanel& note) const {
    const auto own = _slide.places.find(&note);
    return own == _slide.places.end() ? note.ShownPlace() : own->second;
}

void SlideFit::ShowAgain(ArrangedPanel& note) const {
    if (!_lying) return;  // another scene is coming
    if (const auto lying = _lying->notes.find(&note); lying != _lying->notes.end())
        note.ShowAt(lying->second.place, lying->second.scale);
}

// --- what files hold besides the slide ---

void SlideFit::OpenAsIn(const Bookmark& bookmark) {
    if (GlobalState::IsPhone()) _wideSlide = WideSlide::Of(bookmark);
    _lastView = LastView::Of(bookmark);
}

void SlideFit::Store(Bookmark& bookmark, const SceneSetup& pose, const WayOfWindow& way) const {
    bookmark.cameraPosition = PoseForOthers(pose, way).cameraPosition;
    if (_wideSlide) bookmark.arrangement->wideSlide = _wideSlide->Stored(pose.cameraPosition);
    if (IsFitted()) bookmark.arrangement->lastView = LastView{*_shown, way}.Stored(way.ToWindow(pose).cameraPosition);
}

// Without labels and pictures, the slide becomes that of the window by itself.
bool SlideFit::IsFitted() const {
    return _shown && !_slide.places.empty() && _shown->window.canvas != _slide.window.canvas;
}

SceneSetup SlideFit::PoseForOthers() const { return PoseForOthers(LastingPose(), WayOfLastingPose()); }

SceneSetup SlideFit::PoseForOthers(SceneSetup pose, const WayOfWindow& way) const {
    if (!IsFitted()) return pose;
    pose.cameraPosition = way.ToOthers(way.ToWindow(pose).cameraPosition, LabelManager::Instance().MiddleOfNamed(),
                                       _shown->window.Aspect(), _slide.window.Aspect());
    return pose;
}

// Before the phone arranges it. The canvases of all phones are equally wide.
void SlideFit::KeepWideSlide() {
    const bool isOfPhone = !_shown || _slide.window.canvas.x == _shown->window.canvas.x;
    if (GlobalState::IsPhone() && !isOfPhone && !_wideSlide) _wideSlide.emplace(_slide);
}

// --- what the user does ---

void SlideFit::Add(ArrangedPanel& note) {
    note.EnsureCreated();  // the tools may be hidden, and only then it tells of its end
    _slide.places[&note] = FromSheet(note);
    if (!_shown) return;
    const float scale = note.GoesWithScene() ? 1 : ScaleOfLabels();
    if (scale != 1) note.ShowAt(note.ShownPlace(), scale);
    _shown->notes[&note] = {FromSheet(note), scale};
    KeepPosition(note);
    if (_wideSlide) _wideSlide->Add(note, _slide.places.at(&note));
}

void SlideFit::KeepPosition(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;  // an example of a label
    KeepWideSlide();
    own->second.position = FromSheet(note).position;
    if (!_shown) return;
    ShownSlide::Note& shown = _shown->notes.at(&note);
    shown.place.position = own->second.position;
    own->second.position -= shown.way;
    if (note.GoesWithScene()) own->second.position = WithinSlide(own->second, shown.place);
    KeepLying(note);
    _movedHere.insert(&note);
    if (IsArrangedAnew(GlobalState::IsPhone())) ArrangeAnew(PoseForOthers());
    if (_wideSlide) _wideSlide->Follow(note, _slide.places.at(&note));
}

void SlideFit::KeepSize(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;
    const Vector2 size = FromSheet(note).size;
    if (_shown && _shown->notes.at(&note).place.size == size) return;
    KeepWideSlide();
    if (_wideSlide) _wideSlide->KeepSize(note);
    own->second.size = size;
    if (!_shown) return;
    _shown->notes.at(&note).place.size = size;
    KeepLying(note);
    _movedHere.insert(&note);
    if (IsArrangedAnew(GlobalState::IsPhone() && note.GoesWithScene())) ArrangeAnew(PoseForOthers());
}

// A picture that the user moves in another window reaches no further over the edges of its slide than here.
Vector2 SlideFit::WithinSlide(const CanvasPlace& own, const CanvasPlace& here) const {
    if (_shown->window.canvas == _slide.window.canvas) return own.position;
    const Vector2 beyond = glm::max(glm::abs(here.position) + (here.size - _shown->window.canvas) / 2.0f, 0.0f),
                  most = glm::abs(_slide.window.canvas - own.size) / 2.0f + beyond;
    return glm::clamp(own.position, -most, most);
}

// Where the user has it now.
void SlideFit::KeepLying(ArrangedPanel& note) {
    if (_lying) _lying->notes[&note] = {note.ShownPlace(), note.GetNode()->LocalScale().x};
}

void SlideFit::Remove(const ArrangedPanel& note) {
    const auto removeFrom = [&](auto& notes) {
        if (const auto found = notes.find(&note); found != notes.end()) notes.erase(found);
    };
    const bool wasThere = _slide.places.contains(&note);
    removeFrom(_slide.places);
    if (wasThere && _slide.places.empty()) _slide.window.labelScale = 1;
    if (_wideSlide) _wideSlide->Remove(note);
    if (_shown) removeFrom(_shown->notes);
    if (_lying) removeFrom(_lying->notes);
    _movedHere.erase(&note);
}

void SlideFit::ResizeLabels(float scale) {
    if (!_shown) return;
    for (auto& [panel, note] : _shown->notes) {
        if (panel->GoesWithScene()) continue;
        note.scale = scale;
        panel->ShowAt(panel->ShownPlace(), scale);
        KeepLying(*panel);
    }
    if (_shown->window.canvas == _slide.window.canvas) _slide.window.labelScale = scale;
}

void SlideFit::ArrangeInRows(const engine::Rect& room) {
    const CameraController* controller = CameraController::Instance();
    if (!_shown || !controller) return;
    KeepWideSlide();
    CameraController::FinishMoves();
    const SceneSetup present = PresentPose();
    const SceneSetup before = PoseForOthers();
    const Sheet::Flat flat;
    StandOnSlide();
    _slide.pose = LastingPose();
    _shown = InRows(SlideWindow::Present(), _slide, room);
    Take(_shown->pose);
    ArrangeAnew(before);
    LieDown(0);
    Take(present);
    Flight flight;
    flight.MoveCamera({_shown->pose.cameraPosition, _shown->pose.lensShift});
    flight.Begin(controller->isolateTransitionDuration, controller->isolateAnimationCurve);
}

float SlideFit::ScaleOfLabels() const {
    for (const auto& [panel, note] : _shown->notes)
        if (!panel->GoesWithScene()) return note.scale;
    return _slide.window.labelScale;
}

// What is arranged in a window that has room for all of the slide makes it one for that window. A smaller one only adds
// to it, except on phones: these arrange all of it in their own way, so nothing would stay where the user moves it.
bool SlideFit::IsArrangedAnew(bool isOfPhone) const {
    if (_shown->window.canvas == _slide.window.canvas) return false;
    return isOfPhone || _shown->window.HasRoomFor(_slide.window) || _movedHere.size() == _slide.places.size();
}

// The slide is now what this window shows. On the one before, the camera stood there.
void SlideFit::ArrangeAnew(const SceneSetup& before) {
    for (LabelView* label : LabelManager::Instance().GetAllLabels()) label->KeepFreeEndAsShown(_shown->scene);
    _slide.window = _shown->window;
    _slide.window.labelScale = ScaleOfLabels();
    const ShownSlide inSight = InSight(*_shown);
    for (auto& [panel, place] : _slide.places) {
        ShownSlide::Note& shown = _shown->notes.at(panel);
        if (!_movedHere.contains(panel)) shown.place = inSight.notes.at(panel).place;  // clear of the cards
        shown.way = {0, 0};
        place = shown.place;
    }
    const SlideMap scene = std::exchange(_shown->scene, {});
    WayOfWindow::Present() = {};
    _slide.pose = LastingPose();
    if (!_wideSlide) return;
    _wideSlide->Leave(scene, before, _slide.pose);
    for (const auto& [panel, place] : _slide.places) _wideSlide->Follow(*panel, place);
}

}  // namespace atlas
