/*
 * Finds places in one window for labels and pictures that come from another one. Add hands a note
 * straight to free room if both windows are of one kind; else it translates its place and lets it
 * wait in a list until Place. All results go into the view given to the constructor, which is held
 * by reference and has to outlive this object. Working out the translation moves the real camera.
 */
#include "annotation/NewNotes.h"

#include "annotation/ArrangedPanel.h"
#include "annotation/FreeRoom.h"
#include "annotation/SlideLayout.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LabelsPositionControl.h"
#include "annotation/pictures/GroundOfPictures.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

// The depth of the named structures has to be measured with the camera where the other window has
// it, and what is seen here with the camera of this view, hence the two Stand calls in this order.
// The camera stays at the second place. A depth below 1, as of something behind the camera, counts
// as 1.
SlideMap NewNotes::SceneOf(const SlideView& from) const {
    from.Stand();
    const engine::Vector3 named = LabelManager::Instance().MiddleOfNamed();
    const GroundOfPictures ground(from.window, std::max(GlobalState::MainCamera()->WorldToViewport(named).z, 1.0f));
    _view.Stand();
    return ground.SeenIn(_view.window);
}

void NewNotes::Add(ArrangedPanel& note, const SlideView& from) {
    // The note must have a place in the other view, for the result of the search is not checked.
    const CanvasPlace& there = from.places.find(&note)->second;
    if (from.window.GetKind() == _view.window.GetKind()) return PlaceInFreeRoom(note, there);
    // A phone's rows tell nothing of where a label belongs on the desk.
    const bool isArrangedAnew =
        from.window.IsOfPhone() != _view.window.IsOfPhone() && !note.GoesWithScene() && note.GetNode()->ActiveSelf();
    (isArrangedAnew ? _labels : _others)
        .emplace_back(&note, CanvasPlace{SceneOf(from).FromSlide(there.position), there.size});
}

void NewNotes::AddEnd(ArrangedPanel& label, const SlideView& from) {
    _view.ends[&label] = SceneOf(from).FromSlide(from.ends.find(&label)->second);
}

// Labels go first, since PlaceLabels passes those it cannot place on to the others, which the next
// loop takes.
void NewNotes::Place() {
    if (!_labels.empty()) PlaceLabels();
    for (const auto& [note, wanted] : _others) PlaceInFreeRoom(*note, wanted);
    const ByNote<Rect> boxes = ChosenBoxes(_view);
    for (const auto& [note, box] : boxes) {
        // Of two notes that overlap, the one made later gives way, and only to a label: if numbers
        // 3 and 7 overlap, 7 moves. The boxes compared are those from before this loop, while
        // PlaceInFreeRoom reads the present ones.
        const auto isUnder = [&, own = note, place = box](const auto& other) {
            return other.first->Number() < own->Number() && !other.first->GoesWithScene() &&
                   other.second.Overlaps(place);
        };
        if (!note->GoesWithScene() && std::ranges::any_of(boxes, isUnder))
            PlaceInFreeRoom(*note, _view.places.at(note));
    }
}

// As the tool for labels does.
void NewNotes::PlaceLabels() {
    const LabelToolsPanelController* tool = LabelToolsPanelController::Instance();
    const auto* control = tool ? tool->GetNode()->Get<LabelsPositionControl>() : nullptr;
    constexpr std::size_t Most = 30;  // it would think for seconds about more, and makes no more itself
    if (!control || _labels.size() > Most) {
        _others.insert(_others.end(), _labels.begin(), _labels.end());
        return;
    }
    const SlideWindow& window = _view.window;
    std::vector<Rect> others;
    // The label tool works in drawn pixels, so boxes go there by ToScreen and come back by
    // ToCanvas.
    for (const auto& [note, box] : ChosenBoxes(_view))
        others.push_back(Rect::FromCorners(window.ToScreen(box.Min()), window.ToScreen(box.Max())));
    const auto pointOf = [](const ArrangedPanel* panel) -> std::optional<Vector2> {
        const LabelView* label = LabelView::Pointing(panel);
        if (!label) return std::nullopt;
        return Vector2(GlobalState::MainCamera()->WorldToScreen(label->AnchorPoint()));
    };
    const auto heightOf = [&](const auto& label) { return pointOf(label.first).value_or(Vector2(0)).y; };
    // From the top down by what they point at; a label that points at nothing counts as height 0.
    // The labels handed over keep this order, so that box i of the layout belongs to label i here.
    std::ranges::stable_sort(_labels, std::greater(), heightOf);
    std::vector<LabelsPositionControl::Label> labels;
    for (const auto& [note, place] : _labels)
        labels.push_back({note->SizeHere(place.size) * window.screen / window.canvas, pointOf(note)});
    const LabelsPositionControl::Layout layout =
        others.empty() ? control->Arranged(labels, {1, 0.85f, 0.7f, 0.55f}) : control->Beside(labels, others);
    // The scale holds for all labels of the window, so it is taken over only when no other note
    // stands there that it would resize.
    if (others.empty()) _view.window.labelScale = layout.scale;
    for (std::size_t i = 0; i < _labels.size(); ++i) {
        const auto& [note, place] = _labels[i];
        // The place of a label is stored by its upper left corner, and y grows upwards, hence the
        // left edge with the upper one.
        if (const std::optional<Rect>& box = layout.boxes[i])
            _view.places[note] = {window.ToCanvas({box->x, box->Max().y}), place.size};
        else
            _others.push_back(_labels[i]);
    }
}

void NewNotes::PlaceInFreeRoom(ArrangedPanel& note, const CanvasPlace& wanted) {
    constexpr float Air = 12;
    const Vector2 half = _view.window.canvas / 2.0f - LabelView::MarginOnCanvas;
    FreeRoom room(Rect::FromCorners(-half, half), CardsOnCanvas(_view.window, StandingCards::Places(), Air));
    for (const auto& [other, box] : ChosenBoxes(_view))
        if (other != &note) room.Take(box);
    // The wish is written down first, so it remains for a hidden note, which needs no room, and
    // where no free room is found.
    CanvasPlace& place = _view.places[&note] = wanted;
    if (!note.GetNode()->ActiveSelf()) return;
    const float scale = note.GoesWithScene() ? 1 : _view.window.labelScale;
    const Vector2 size = note.SizeHere(wanted.size) * scale,
                  low = wanted.position - note.GetNode()->Rect()->Pivot() * size;
    const Rect box{low.x, low.y, size.x, size.y};
    // The box starts at its lower left corner, the position at the pivot. Adding only the way
    // between the two corners keeps the pivot right: from a corner at (10, 10) to one at (10, 60),
    // the position rises by 50.
    if (const std::optional<Rect> free = room.Nearest(box)) place.position += free->Min() - box.Min();
}

}  // namespace atlas
