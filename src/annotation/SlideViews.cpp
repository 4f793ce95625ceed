/*
 * Keeps one list of views, ordered by when they were kept, and derives from it what a window
 * shows. Keep marks the other views as led and drops their changed line ends; the edits of single
 * notes erase or resize places there. For notices these traces later and mends a copy: it brings
 * the camera along, fetches notes from newer views and keeps what the labels point at in sight.
 * The list must hold at least one view before For is called.
 */
#include "annotation/SlideViews.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/NewNotes.h"
#include "annotation/SlideLayout.h"
#include "annotation/SlideSight.h"
#include "annotation/labels/LabelManager.h"
#include "body/looks/PassingView.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ScenePose.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;
using Kind = SlideWindow::Kind;

namespace {

// What a camera looks at: the middle of its picture, as far away as what the slide speaks of.
struct Aim {
    Vector3 middle{0};
    float distance = 1;

    // The distance is a depth along the forward axis, not the length of the ray, because Way has a
    // forward part of 1. Camera undoes this exactly, provided that the main camera is not turned
    // in between.
    static Aim Of(Vector3 camera, Vector2 lensShift) {
        constexpr float Nearest = 1;
        const Vector3 named = LabelManager::Instance().MiddleOfNamed();
        const float distance = std::max(glm::dot(named - camera, Node().ForwardAxis()), Nearest);
        return {camera + Way(lensShift) * distance, distance};
    }
    Vector3 Camera(Vector2 lensShift) const { return middle - Way(lensShift) * distance; }

private:
    static const engine::Node& Node() { return *GlobalState::MainCamera()->GetNode(); }
    static Vector3 Way(Vector2 lensShift) {
        return Node().ForwardAxis() + lensShift.x * Node().RightAxis() + lensShift.y * Node().UpAxis();
    }
};

bool StandAlike(const SlideView& one, const SlideView& other) {
    return glm::distance(one.camera, other.camera) < 0.01f && glm::distance(one.lensShift, other.lensShift) < 1e-4f;
}

std::optional<Vector2> EndOf(const SlideView& view, const ArrangedPanel* label) {
    const auto end = view.ends.find(label);
    return end == view.ends.end() ? std::nullopt : std::optional(end->second);
}

// The picture moves and grows as it has done there.
Vector3 LedAlong(const SlideView& view, const SlideView& from, const SlideView& to) {
    const Vector3 start = view.led.value_or(view.camera);
    // When just the body was turned, the camera stays, but Keep still stores the result as `led`,
    // so For no longer returns that view unchanged.
    if (StandAlike(from, to)) return start;
    const Aim before = Aim::Of(from.camera, from.lensShift), now = Aim::Of(to.camera, to.lensShift),
              own = Aim::Of(start, view.lensShift);
    // If the distance went from 10 to 5, a view at 20 goes to 10, and a middle 2 to the right of
    // the old one ends 1 to the right of the new one.
    const float scale = now.distance / before.distance;
    return Aim{now.middle + (own.middle - before.middle) * scale, own.distance * scale}.Camera(view.lensShift);
}

}  // namespace

// --- finding ---

const SlideView* SlideViews::Find(const SlideWindow& window) const {
    const auto own = std::ranges::find_if(_views, [&](const SlideView& view) { return view.window.IsLike(window); });
    return own == _views.end() ? nullptr : &*own;
}

const SlideView& SlideViews::FirstFor(const SlideWindow& window) const {
    const SlideView* first = nullptr;
    int most = -1;
    // Arranged counts 2 and the same kind 1, so an arranged view of another kind beats an
    // unarranged one of this kind. On a tie the later view wins.
    for (const SlideView& view : _views)
        if (const int worth = 2 * view.isArranged + (view.window.GetKind() == window.GetKind()); worth >= most)
            first = &view, most = worth;
    return *first;
}

const SlideView& SlideViews::NewestWith(const ArrangedPanel& note, SlideWindow::Kind kind) const {
    const SlideView* newest = nullptr;
    // A later view replaces the one found unless that would give up the wanted kind. Some view
    // must hold the note, as AddNewNotes ensures by asking for notes of the last view.
    for (const SlideView& view : _views)
        if (view.places.contains(&note) &&
            (!newest || view.window.GetKind() == kind || newest->window.GetKind() != kind))
            newest = &view;
    return *newest;
}

const SlideView& SlideViews::LookedAtLast() const {
    const auto last = std::find_if(_views.rbegin(), _views.rend(), [](const SlideView& view) { return !view.led; });
    return last == _views.rend() ? _views.back() : *last;
}

// --- another window ---

SlideView SlideViews::For(const SlideWindow& window) const {
    const SlideView* own = Find(window);
    const std::size_t count = _views.back().places.size();
    // Equal counts of places and ends tell that no note was added or taken away here since.
    const bool isOwn = own && !own->led && own->places.size() == count && own->ends.size() == _views.back().ends.size();
    if (isOwn && !own->isCrowded) return *own;
    // From here on views are made to stand in the real window to be measured, so the present pose
    // is taken back at the end.
    const SceneSetup present = PresentPose();
    // An own view without notes is of no use once the slide has some, so it is begun anew from
    // another.
    const bool isKnown = own && own->places.empty() == (count == 0);
    SlideView view;
    if (isKnown) {
        view = WithCameraLed(*own);
    } else {
        const SlideView first = WithCameraLed(FirstFor(window));
        first.Stand();
        const bool isOfPhone = first.window.IsOfPhone() && !window.IsOfPhone();
        // What stands in rows there has room beside the body here.
        view = isOfPhone ? SlideView{window, first.camera, first.lensShift} : FitInto(window, first);
    }
    view.window.screen = window.screen;
    view.Stand();
    AddNewNotes(view);
    // A view that is merely crowded keeps its camera. What was left outside counts only if the
    // camera has not been led since.
    if (PassingScene::Current() == 0 && !isOwn) KeepPointsInSight(view, isKnown && !own->led ? own : nullptr);
    Take(present);
    return view;
}

// No nearer than it takes to show as much as the window in which the user has looked at it last, and the picture stays
// where it was as far as that is in it.
SlideView SlideViews::WithCameraLed(SlideView view) const {
    if (!view.led) return view;
    const SlideView& last = LookedAtLast();
    const Aim led = Aim::Of(*view.led, view.lensShift), left = Aim::Of(view.camera, view.lensShift),
              seen = Aim::Of(last.camera, last.lensShift);
    // With led at 4, left at 10 and seen at 6, the camera goes to 6.
    const float distance = std::max(led.distance, std::min(left.distance, seen.distance));
    const engine::Camera& lens = *GlobalState::MainCamera();
    const engine::Node& node = *lens.GetNode();
    // This is how much further the picture reaches on each side at the new distance. The middle
    // may move that far towards where it was left and still show all that the led picture would.
    // It is 0 when the led distance is kept.
    const Vector2 spare =
        (distance - led.distance) * std::tan(glm::radians(lens.FieldOfView()) / 2) * Vector2(view.window.Aspect(), 1);
    const Vector3 way = left.middle - led.middle;
    const Vector2 aside =
        glm::clamp(Vector2(glm::dot(way, node.RightAxis()), glm::dot(way, node.UpAxis())), -spare, spare);
    view.camera =
        Aim{led.middle + aside.x * node.RightAxis() + aside.y * node.UpAxis(), distance}.Camera(view.lensShift);
    return view;
}

void SlideViews::AddNewNotes(SlideView& view) const {
    NewNotes notes(view);
    for (const auto& [note, place] : _views.back().places)
        if (!view.places.contains(note)) notes.Add(*note, NewestWith(*note, view.window.GetKind()));
    notes.Place();
    // Ends come from the last view, because Keep has erased those that changed from the others.
    for (const auto& [label, end] : _views.back().ends)
        if (!view.ends.contains(label)) notes.AddEnd(*label, _views.back());
}

// Whatever the user has last seen of what the labels point at, unless he has left it outside here.
void SlideViews::KeepPointsInSight(SlideView& view, const SlideView* asLeft) const {
    const SlideView& last = LookedAtLast();
    if (last.window.IsLike(view.window) || !GlobalState::MainCamera()) return;
    // SlideSight measures through the live camera, so this view has to stand first. The same holds
    // for `view` below, after LeaveOutside has let another one stand.
    last.Stand();
    SlideSight points(last.window, ChosenBoxes(last), SlideSight::What::Points);
    if (asLeft) points.LeaveOutside(*asLeft);
    view.Stand();
    points.MoveCamera(ChosenBoxes(view));
    view.TakeCamera();
}

// --- what the user does ---

void SlideViews::Keep(SlideView view, const SlideView& from, bool isTurned) {
    constexpr std::size_t Most = 8;
    std::erase_if(_views, [&](const SlideView& old) { return old.window.IsLike(view.window); });
    for (SlideView& other : _views) {
        if (isTurned || !StandAlike(from, view)) other.led = LedAlong(other, from, view);
        // An end that was moved, added or removed differs as an optional too, so one comparison
        // covers all three.
        std::erase_if(other.ends, [&](const auto& end) { return EndOf(from, end.first) != EndOf(view, end.first); });
    }
    view.led.reset();
    view.isCrowded = false;
    _views.push_back(std::move(view));
    if (_views.size() <= Most) return;
    // The view just added is left out of the search. The oldest one not arranged by hand goes, or
    // the oldest of all if the others are all arranged.
    const auto newest = _views.end() - 1,
               onlySeen = std::find_if(_views.begin(), newest, std::not_fn(&SlideView::isArranged));
    _views.erase(onlySeen == newest ? _views.begin() : onlySeen);
}

void SlideViews::MoveElsewhere(const ArrangedPanel& note, const SlideWindow& here) {
    for (SlideView& view : _views) {
        if (view.window.IsLike(here) || view.window.IsOfPhone() != here.IsOfPhone()) continue;
        // The missing place makes For fetch it again, from the newest view of the same kind that
        // has the note.
        if (const auto place = view.places.find(&note); place != view.places.end()) view.places.erase(place);
    }
}

// A label is as large as its words need, and a picture as the user has enlarged it.
void SlideViews::ResizeElsewhere(const ArrangedPanel& note, Vector2 before, Vector2 now) {
    for (SlideView& view : _views) {
        const auto place = view.places.find(&note);
        if (place == view.places.end()) continue;
        Vector2& size = place->second.size;
        // Going from 100 to 150 wide here turns 200 into 300 there. `before` must not be 0 in
        // either direction.
        if (note.GoesWithScene())
            size *= now / before;
        else
            size = glm::distance(size, before) < 1 ? now : note.SizeElsewhere(size);
        // Keeps For from returning the view as it is, though its counts still match.
        view.isCrowded = true;
    }
}

void SlideViews::Remove(const ArrangedPanel& note) {
    for (SlideView& view : _views) {
        if (const auto place = view.places.find(&note); place != view.places.end()) view.places.erase(place);
        if (const auto end = view.ends.find(&note); end != view.ends.end()) view.ends.erase(end);
    }
}

}  // namespace atlas
