#include "annotation/SlideFit.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/SlideLayout.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/looks/PassingView.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/PassingMoves.h"
#include "interaction/camera/ScenePose.h"
#include "selection/SelectPanelController.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

namespace {

// How far before the camera lies what the labels name, or else the middle of the body.
float DepthOfNamed(const Slide& slide, const SceneSetup& pose, Vector3 forward) {
    float sum = 0, count = 0;
    for (const auto& [panel, place] : slide.places)
        if (const LabelView* label = LabelView::Pointing(panel))
            sum += glm::dot(label->AnchorPoint() - pose.cameraPosition, forward), ++count;
    const Vector3 middle = count > 0 ? Vector3(0) : ObjectZoomer::GetRotationPivot();
    return std::max(count > 0 ? sum / count : glm::dot(middle - pose.cameraPosition, forward), 1.0f);
}

// Where that is seen after a move of the camera.
SlideMap MapOfMove(const Slide& slide, const SceneSetup& from, const SceneSetup& to) {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera || (from.cameraPosition == to.cameraPosition && from.lensShift == to.lensShift)) return {};
    const engine::Node& node = *camera->GetNode();
    const Vector3 move = to.cameraPosition - from.cameraPosition;
    const float before = DepthOfNamed(slide, from, node.ForwardAxis()),
                after = std::max(before - glm::dot(move, node.ForwardAxis()), 1.0f), scale = before / after;
    const Vector2 aside(glm::dot(move, node.RightAxis()), glm::dot(move, node.UpAxis()));
    const float unit = SlideWindow::Present().canvas.y / (2 * std::tan(glm::radians(camera->FieldOfView()) / 2));
    return {scale, unit * (scale * from.lensShift - aside / after - to.lensShift)};
}

float WayBetween(const SceneSetup& one, const SceneSetup& other) {
    constexpr float LensCounts = 100;
    return glm::distance(one.cameraPosition, other.cameraPosition) +
           LensCounts * glm::distance(one.lensShift, other.lensShift);
}

bool IsSame(const SlideMap& one, const SlideMap& other) {
    return std::abs(one.scale - other.scale) < 1e-4f && glm::distance(one.way, other.way) < 0.01f;
}

// What the page of a tablet only touches comes out from there.
void LeaveEdgeOfPage(ShownSlide& shown) {
    const SelectPanelController* page = SelectPanelController::Instance();
    if (!page) return;
    const Vector2 corner = shown.window.ToCanvas(StandingCards::ShownPlaceOf(*page->GetNode()).Min());
    const float edge = corner.x - LabelView::MarginOnCanvas;
    for (auto& [panel, note] : shown.notes) {
        const float width = note.place.size.x * note.scale,
                    covered = note.place.position.x + (1 - panel->GetNode()->Rect()->Pivot().x) * width - edge;
        if (covered > 0 && covered < width / 2) note.place.position.x -= covered;
    }
}

}  // namespace

SlideFit& SlideFit::Instance() { return engine::Single<SlideFit>::Instance(); }

SlideFit::SlideFit() { Begin(SlideWindow::Present()); }

void SlideFit::Begin(const SlideWindow& arrangedFor) {
    _slide = {arrangedFor, LastingPose()};
    _shown.reset();
    _movedHere.clear();
    _picture = {};
    _wideSlide.reset();
}

void SlideFit::Fit() {
    const SlideWindow now = SlideWindow::Present();
    if (!_shown || _shown->window.canvas != now.canvas) ShowIn(now);
    _shown->window.screen = now.screen;  // the same canvas may have more pixels
    for (const auto& [panel, note] : OnPicture().notes) panel->ShowAt(note.place, note.scale);
}

void SlideFit::FitAnew() {
    if (_shown) ShowIn(_shown->window);
    Fit();
}

void SlideFit::ShowIn(const SlideWindow& window) {
    const bool isOpenedInOwn = !_shown && window.canvas == _slide.window.canvas;
    const bool mayMoveCamera = PassingScene::Current() == 0 && !isOpenedInOwn;
    FollowCamera();
    std::optional<MoveForWindow> camera;  // which stands where the slide has it now
    if (mayMoveCamera) camera.emplace();
    _slide.pose = LastingPose();
    _shown = FitInto(window, _slide);
    _movedHere.clear();
    if (mayMoveCamera && !IsPresent(_shown->pose)) Take(_shown->pose);
}

// --- where the picture makes way for a page ---

ShownSlide SlideFit::OnPicture() const {
    if (IsSame(_picture, {})) return InSight(*_shown);
    ShownSlide shown = *_shown;
    for (auto& [panel, note] : shown.notes) {
        note.place.position = _picture.FromSlide(note.place.position);
        if (panel->GoesWithScene())
            note.place.size *= _picture.scale;
        else
            note.scale *= _picture.scale;
    }
    if (GlobalState::IsPhone()) return shown;  // its cards give way to the page
    shown = InSight(std::move(shown));
    LeaveEdgeOfPage(shown);
    return shown;
}

SlideMap SlideFit::Scene() const {
    const SlideMap scene = _shown ? _shown->scene : SlideMap();
    return {scene.scale * _picture.scale, _picture.FromSlide(scene.way)};
}

// Each note has as much of its way left as the camera.
void SlideFit::FollowPicture() {
    const SceneSetup now = PresentPose(), goal = GoalPose();
    const float left = WayBetween(now, goal), before = WayBetween(std::exchange(_camera, now), goal);
    const bool hasFlown = std::exchange(_isFlying, left > 0) || _isFlying;
    const SlideMap picture = MapOfMove(_slide, PassingMoves::SeenInWindow(LastingPose()), goal);
    if (!_shown || (!hasFlown && IsSame(picture, _picture))) return;
    if (!hasFlown && !GlobalState::IsPhone()) return KeepOnPicture(picture);
    _picture = picture;
    const float share = hasFlown && before > 0 ? std::min(left / before, 1.0f) : 0;
    for (const auto& [panel, note] : OnPicture().notes) {
        const CanvasPlace shown = panel->ShownPlace();
        const float scale = panel->GetNode()->LocalScale().x;
        panel->ShowAt(
            {glm::mix(note.place.position, shown.position, share), glm::mix(note.place.size, shown.size, share)},
            glm::mix(note.scale, scale, share));
    }
}

// The user has moved the camera on from where it had made way, and so the picture does not come back.
void SlideFit::KeepOnPicture(const SlideMap& picture) {
    const Vector2 kept = std::exchange(_picture, picture).way - picture.way;
    for (auto& [panel, place] : _slide.places) place.position += kept;
    for (auto& [panel, note] : _shown->notes) note.place.position += kept;
}

// A scene without labels and pictures belongs to the window in which the user has last moved the camera.
void SlideFit::FollowCamera() {
    const bool isMoved = glm::distance(LastingPose().cameraPosition, _slide.pose.cameraPosition) > 0.01f;
    if (_slide.places.empty() && _shown && isMoved) _slide.window = _shown->window;
}

SlideWindow SlideFit::ArrangedFor() {
    FollowCamera();
    return _slide.window;
}

CanvasPlace SlideFit::OwnPlace(const ArrangedPanel& note) const {
    const auto own = _slide.places.find(&note);
    return own == _slide.places.end() ? note.ShownPlace() : own->second;
}

void SlideFit::ShowAgain(ArrangedPanel& note) const {
    const ShownSlide::Note& shown = _shown->notes.find(&note)->second;
    note.ShowAt({_picture.FromSlide(shown.place.position), shown.place.size}, shown.scale);
}

// --- what a phone keeps for the desk ---

void SlideFit::KeepWideSlideOf(const Bookmark& bookmark) {
    if (GlobalState::IsPhone()) _wideSlide = WideSlide::Of(bookmark);
}

std::optional<Bookmark::StoredSlide> SlideFit::StoredWideSlide() const {
    return _wideSlide ? std::optional(_wideSlide->Stored()) : std::nullopt;
}

// Before the phone arranges it. The canvases of all phones are equally wide.
void SlideFit::KeepWideSlide() {
    const bool isOfPhone = !_shown || _slide.window.canvas.x == _shown->window.canvas.x;
    if (GlobalState::IsPhone() && !isOfPhone && !_wideSlide) _wideSlide.emplace(_slide);
}

// --- what the user does ---

void SlideFit::Add(ArrangedPanel& note) {
    note.EnsureCreated();  // the tools may be hidden, and only then it tells of its end
    const CanvasPlace place{_picture.ToSlide(note.ShownPlace().position), note.Size()};
    _slide.places[&note] = place;
    if (!_shown) return;
    const float scale = note.GoesWithScene() ? 1 : ScaleOfLabels();
    if (scale != 1) note.ShowAt(note.ShownPlace(), scale);
    _shown->notes[&note] = {place, scale};
    KeepPosition(note);
    if (_wideSlide) _wideSlide->Add(note, _slide.places.at(&note));
}

void SlideFit::KeepPosition(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;  // an example of a label
    KeepWideSlide();
    own->second.position = _picture.ToSlide(note.ShownPlace().position);
    if (!_shown) return;
    ShownSlide::Note& shown = _shown->notes.at(&note);
    shown.place.position = own->second.position;
    own->second.position -= shown.way;
    _movedHere.insert(&note);
    if (IsArrangedAnew(GlobalState::IsPhone())) ArrangeAnew();
    if (_wideSlide) _wideSlide->Follow(note, _slide.places.at(&note));
}

void SlideFit::KeepSize(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;
    if (_shown && _shown->notes.at(&note).place.size == note.Size()) return;
    KeepWideSlide();
    if (_wideSlide) _wideSlide->KeepSize(note);
    own->second.size = note.Size();
    if (!_shown) return;
    _shown->notes.at(&note).place.size = note.Size();
    _movedHere.insert(&note);
    if (IsArrangedAnew(GlobalState::IsPhone() && note.GoesWithScene())) ArrangeAnew();
}

void SlideFit::Remove(const ArrangedPanel& note) {
    const auto removeFrom = [&](auto& notes) {
        if (const auto found = notes.find(&note); found != notes.end()) notes.erase(found);
    };
    removeFrom(_slide.places);
    if (_wideSlide) _wideSlide->Remove(note);
    if (_shown) removeFrom(_shown->notes);
    _movedHere.erase(&note);
}

void SlideFit::ResizeLabels(float scale) {
    if (!_shown) return;
    for (auto& [panel, note] : _shown->notes) {
        if (panel->GoesWithScene()) continue;
        note.scale = scale;
        panel->ShowAt(panel->ShownPlace(), scale);
    }
    if (_shown->window.canvas == _slide.window.canvas) _slide.window.labelScale = scale;
}

void SlideFit::ArrangeInRows(const engine::Rect& room) {
    if (!_shown) return;
    KeepWideSlide();
    {
        const MoveForWindow camera;
        _slide.pose = LastingPose();
        _shown = InRows(SlideWindow::Present(), _slide, room);
    }
    const CameraController* controller = CameraController::Instance();
    Flight flight;
    flight.MoveCamera({_shown->pose.cameraPosition, _shown->pose.lensShift});
    flight.Begin(controller->isolateTransitionDuration, controller->isolateAnimationCurve);
    for (const auto& [panel, note] : _shown->notes) panel->ShowAt(note.place, note.scale);
    ArrangeAnew();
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

// The slide is now what this window shows.
void SlideFit::ArrangeAnew() {
    for (LabelView* label : LabelManager::Instance().GetAllLabels()) label->KeepFreeEndAsShown(_shown->scene);
    _slide.window = _shown->window;
    _slide.window.labelScale = ScaleOfLabels();
    for (auto& [panel, place] : _slide.places) {
        ShownSlide::Note& shown = _shown->notes.at(panel);
        if (!panel->GoesWithScene())
            shown.place = {_picture.ToSlide(panel->ShownPlace().position), panel->Size()};  // clear of the cards
        shown.way = {0, 0};
        place = shown.place;
    }
    const SlideMap scene = std::exchange(_shown->scene, {});
    const SceneSetup before = LastingPose();
    MoveForWindow::KeepForGood();
    _slide.pose = LastingPose();
    if (!_wideSlide) return;
    _wideSlide->Leave(scene, before, _slide.pose);
    for (const auto& [panel, place] : _slide.places) _wideSlide->Follow(*panel, place);
}

}  // namespace atlas
