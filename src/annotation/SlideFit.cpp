/*
 * Keeps what this window shows of the slide, apart from the views of all windows, and brings the
 * two together. What the user does changes the shown view and marks it as arranged; ViewsWith
 * merges it into the others when the window changes, when a bookmark is stored or before labels
 * are set in rows. Late in each frame the notes follow the sheet, and Fit shows the slide anew if
 * the window has changed or a file has just been opened.
 */
#include "annotation/SlideFit.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/SceneInstance.h"
#include "annotation/StoredViews.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/looks/PassingView.h"
#include "engine/base/Single.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/Flight.h"
#include "interaction/camera/Sheet.h"
#include "interaction/isolation/SceneBehind.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(SlideFit);

using engine::Vector2;

SlideFit* SlideFit::Find() { return SceneInstance<SlideFit>(); }

// A scene without the tools has none before somebody asks.
SlideFit& SlideFit::Instance() {
    SlideFit* slide = Find();
    if (!slide) slide = engine::Node::Create("Slide")->Add<SlideFit>();
    // Whoever asks first gets a slide that has begun, so the shown view has a window and a camera
    // before it is used.
    if (!slide->_hasBegun) slide->Begin(SlideWindow::Present());
    return *slide;
}

// The tool, while it is open, leaves all places to the user.
void SlideFit::OnLateUpdate() {
    Instance().LieOnSheet();
    // Asking whether there is a LabelManager comes first, so that it is not called upon where
    // there is none.
    if (!engine::Single<LabelManager>::Exists() || !LabelManager::Instance().FollowStructures()) return;
    if (!UIStateManager::Instance().CurrentState().IsLabelsPanelOpened()) Fit();
}

// --- the window ---

void SlideFit::Begin(const SlideWindow& window) {
    _hasBegun = true;
    // The function holds no pointer to this component but searches for it at each call, so it
    // gives 0 once the scene has ended.
    Sheet::SetLabelsOutOfSight(
        [](const SheetPlace& sheet) { return Find() ? NotesOnSheet::LabelsOutOfSight(Find()->_shown, sheet) : 0; });
    _views = {};
    _sheet = {};
    _isOpening = _isBehind = false;
    BeginView({.window = window});
    _shown.TakeCamera();
}

void SlideFit::BeginView(SlideView view) {
    // The pose found here is what later poses are compared with to see whether the user has moved
    // anything. So the camera has to stand in its place before this is called, or its own move
    // would count as his.
    _shown = std::move(view);
    _found = SceneBehind::Pose();
    _isArranged = false;
}

void SlideFit::OpenAsIn(const Bookmark& bookmark) {
    _views = StoredViews::Of(bookmark, ShownWith(PresentPose()));
    // Makes the next Fit show these views even if the window is the same.
    _isOpening = true;
}

void SlideFit::Fit() {
    const SlideWindow now = SlideWindow::Present();
    if (_isOpening || !_shown.window.IsLike(now)) ShowIn(now);
    _shown.window.screen = now.screen;  // the same canvas may have more pixels
    _sheet.LieDown(_shown);
}

// Behind another scene, only the notes find their places: the camera follows when that has ended.
void SlideFit::ShowIn(const SlideWindow& window) {
    const Sheet::Flat flat;
    if (PassingScene::Current() == 0) CameraController::FinishMoves();
    // With nothing arranged over it, what the user looks at stays as near when he resizes the window.
    const bool isBare = _shown.places.empty() && PassingScene::Current() == 0;
    // The views of a file that is opening must stay as they were read. Otherwise, what was done in
    // the old window is merged in now, before the shown view is replaced.
    if (!std::exchange(_isOpening, false)) _views = isBare ? SlideViews() : ViewsWith(SceneBehind::Pose());
    // Set only after ViewsWith, which still needs to know whether the old window was behind
    // another scene.
    _isBehind = PassingScene::Current() != 0;
    SlideView view{.window = window};
    view.TakeCamera();
    if (!_views.All().empty()) view = _views.For(window);
    if (!_isBehind) view.Stand();
    BeginView(std::move(view));
    // Labels hold their free ends themselves, so these have to be handed back to them.
    for (const auto& [panel, end] : _shown.ends)
        if (auto* label = dynamic_cast<LabelView*>(panel)) label->MoveFreeEnd(end);
    if (!_isBehind) Sheet::PlanAnew();
}

void SlideFit::LieOnSheet() {
    // This runs once after the other scene: ShowIn clears the flag, as no scene is passing any
    // more, and now the camera comes along.
    if (_isBehind && PassingScene::Current() == 0 && !CameraController::IsAnythingMoving()) {
        ShowIn(_shown.window);
        _sheet.LieDown(_shown);
    }
    _sheet.GoAlong(_shown);
}

// --- what the user has done here ---

SlideView SlideFit::ShownWith(const SceneSetup& pose) const {
    SlideView view = _shown;
    view.isArranged |= _isArranged;
    view.ends.clear();
    // Free ends are read from the labels each time, since moving one does not write it into the
    // shown view.
    for (LabelView* label : LabelManager::Instance().GetAllLabels())
        if (label->FreeEnd()) view.ends[label] = *label->FreeEnd();
    view.camera = pose.cameraPosition;
    view.lensShift = pose.lensShift;
    return view;
}

// Home, where nothing is arranged, is each window's own.
SlideViews SlideFit::ViewsWith(const SceneSetup& pose) const {
    if (_shown.places.empty() && IsAtHome(pose)) return {};
    SceneSetup here = pose;
    if (_isBehind)
        here.cameraPosition = _shown.camera, here.lensShift = _shown.lensShift;  // not those of another window
    const SlideView view = ShownWith(here);
    const bool isTurned = !IsSameBody(pose, _found), isMoved = !_isBehind && !IsSameCamera(pose, _found);
    // If nothing was arranged, turned, moved or pulled since the slide was shown, the views go
    // back unchanged, so merely looking at it in a new window leaves no trace.
    if (!_views.All().empty() && !_isArranged && !isTurned && !isMoved && view.ends == _shown.ends) return _views;
    SlideViews views = _views;
    views.Keep(view, _shown, isTurned);
    return views;
}

void SlideFit::Store(Bookmark& bookmark, const SceneSetup& pose, bool isOwnScene) const {
    // An isolation is stored as a single view, without those of other windows.
    StoredViews::Store(isOwnScene ? ViewsWith(pose) : SlideViews({ShownWith(pose)}), bookmark);
}

CanvasPlace SlideFit::OwnPlace(const ArrangedPanel& note) const {
    const auto own = _shown.places.find(&note);
    return own == _shown.places.end() ? note.ShownPlace() : own->second;
}

void SlideFit::Add(ArrangedPanel& note) {
    note.EnsureCreated();  // the tools may be hidden, and only then it tells of its end
    const float scale = note.GoesWithScene() ? 1 : _shown.window.labelScale;
    if (scale != 1) note.ShowAt(note.ShownPlace(), scale);
    // The entry has to exist before KeepPosition, which ignores notes without one.
    _shown.places[&note] = NotesOnSheet::FlatPlaceOf(note);
    KeepPosition(note);
}

void SlideFit::KeepPosition(ArrangedPanel& note) {
    const auto own = _shown.places.find(&note);
    if (own == _shown.places.end()) return;  // an example of a label
    own->second.position = NotesOnSheet::FlatPlaceOf(note).position;
    // The other windows learn of the move as well; the size is left to KeepSize.
    _views.MoveElsewhere(note, _shown.window);
    _sheet.Keep(note);
    _isArranged = true;
}

void SlideFit::KeepSize(ArrangedPanel& note) {
    const auto own = _shown.places.find(&note);
    // Compared with the size the note was laid down with, so a label that has merely grown with
    // its words does not count as resized. KeepPosition replaces that entry, so after a resize
    // this has to be called first.
    if (own == _shown.places.end() || _sheet.HasSizeOf(note)) return;
    const Vector2 size = NotesOnSheet::FlatPlaceOf(note).size;
    _views.ResizeElsewhere(note, std::exchange(own->second.size, size), size);
    _sheet.Keep(note);
    _isArranged = true;
}

void SlideFit::Remove(const ArrangedPanel& note) {
    // Other views and the sheet may know a note that has no place here, so they are cleared before
    // the search.
    _views.Remove(note);
    _sheet.Remove(note);
    const auto own = _shown.places.find(&note);
    if (own == _shown.places.end()) return;
    _shown.places.erase(own);
    _shown.ends.erase(const_cast<ArrangedPanel*>(&note));
    // With the last note gone, the next label starts at full size again.
    if (_shown.places.empty()) _shown.window.labelScale = 1;
}

void SlideFit::ResizeLabels(float scale) {
    // The same scale again does not make the view count as arranged.
    if (_shown.window.labelScale == scale) return;
    _shown.window.labelScale = scale;
    _isArranged = true;
    for (const auto& [panel, place] : _shown.places) {
        if (panel->GoesWithScene()) continue;
        panel->ShowAt(panel->ShownPlace(), scale);
        _sheet.Keep(*panel);
    }
}

void SlideFit::ArrangeInRows(const engine::Rect& room) {
    const CameraController* controller = CameraController::Instance();
    if (!controller) return;
    CameraController::FinishMoves();
    // InRows moves the real camera to find the new view, so the pose before it is kept. The old
    // state goes into the views first, then the rows become the shown view; Take puts the scene
    // back, and the flight leads from there to the new camera.
    const SceneSetup present = PresentPose();
    const Sheet::Flat flat;
    _views = ViewsWith(present);
    BeginView(InRows(ShownWith(present), room));
    _isArranged = true;
    _sheet.LieDown(_shown);
    Take(present);
    Flight flight;
    flight.MoveCamera({_shown.camera, _shown.lensShift});
    flight.Begin(controller->isolateTransitionDuration, controller->isolateAnimationCurve);
}

}  // namespace atlas
