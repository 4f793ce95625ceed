#include "annotation/SlideFit.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/SlideLayout.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/looks/PassingView.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/PassingMoves.h"
#include "interaction/camera/ScenePose.h"
#include "selection/SelectPanelController.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Vector2;

namespace {

// Of all that the picture shows, when the camera's lens shifts so.
Vector2 WayOfPicture(Vector2 from, Vector2 to) {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return {0, 0};
    return (from - to) * SlideWindow::Present().canvas.y / (2 * std::tan(glm::radians(camera->FieldOfView()) / 2));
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
    _way = {0, 0};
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
    ShownSlide shown = *_shown;
    for (auto& [panel, note] : shown.notes) note.place.position += _way;
    shown = InSight(std::move(shown));
    if (_way.x < 0) LeaveEdgeOfPage(shown);
    return shown;
}

SlideMap SlideFit::Scene() const {
    SlideMap scene = _shown ? _shown->scene : SlideMap();
    scene.way += _way;
    return scene;
}

// Each note has as much of its way left as the camera.
void SlideFit::FollowPicture() {
    const Vector2 lens = PresentPose().lensShift, goal = GoalPose().lensShift,
                  own = PassingMoves::SeenInWindow(LastingPose()).lensShift;
    const float left = glm::distance(goal, lens), before = glm::distance(goal, std::exchange(_lens, lens));
    const Vector2 way = WayOfPicture(own, goal);
    constexpr float Unseen = 0.01f;
    if (!_shown || (before == 0 && glm::distance(way, _way) < Unseen)) return;
    if (before == 0) return KeepOnPicture(way);
    _way = way;
    for (const auto& [panel, note] : OnPicture().notes) {
        const Vector2 toGo = panel->ShownPlace().position - note.place.position;
        panel->ShowAt({note.place.position + toGo * std::min(left / before, 1.0f), note.place.size}, note.scale);
    }
}

// The user has moved the camera on from where it had made way, and so the picture does not come back.
void SlideFit::KeepOnPicture(Vector2 way) {
    const Vector2 kept = std::exchange(_way, way) - way;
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
    note.ShowAt({shown.place.position + _way, shown.place.size}, shown.scale);
}

// --- what the user does ---

void SlideFit::Add(ArrangedPanel& note) {
    note.EnsureCreated();  // the tools may be hidden, and only then it tells of its end
    const CanvasPlace place{note.ShownPlace().position - _way, note.Size()};
    _slide.places[&note] = place;
    if (!_shown) return;
    _shown->notes[&note] = {place, note.GoesWithScene() ? 1 : ScaleOfLabels()};
    KeepPosition(note);
}

void SlideFit::KeepPosition(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;  // an example of a label
    own->second.position = note.ShownPlace().position - _way;
    if (!_shown) return;
    ShownSlide::Note& shown = _shown->notes.at(&note);
    shown.place.position = own->second.position;
    own->second.position -= shown.way;
    _movedHere.insert(&note);
    if (IsArrangedAnew(GlobalState::IsPhone())) ArrangeAnew();
}

void SlideFit::KeepSize(ArrangedPanel& note) {
    const auto own = _slide.places.find(&note);
    if (own == _slide.places.end()) return;
    if (_shown && _shown->notes.at(&note).place.size == note.Size()) return;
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
    if (_shown) removeFrom(_shown->notes);
    _movedHere.erase(&note);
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
            shown.place = {panel->ShownPlace().position - _way, panel->Size()};  // clear of the cards
        shown.way = {0, 0};
        place = shown.place;
    }
    _shown->scene = {};
    MoveForWindow::KeepForGood();
    _slide.pose = LastingPose();
}

}  // namespace atlas
