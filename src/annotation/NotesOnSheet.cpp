/*
 * Moves labels and pictures along with the sheet. Plan works out where each note rests once the
 * sheet has reached its goal, and Lay brings the notes there, wholly or by a share of the way.
 * GoAlong is meant to be called again and again while the sheet moves; what the user changes
 * meanwhile has to be told by Keep or Remove, or the next Lay would pull the note back to its old
 * plan.
 */
#include "annotation/NotesOnSheet.h"

#include "annotation/ArrangedPanel.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

using engine::Vector2;

namespace {

// The way of the sheet counts in halves of the canvas height: on a canvas 800 high, 0.1 becomes 40
// units.
SlideMap OnCanvas(const SheetPlace& sheet) { return {sheet.scale, sheet.way * SlideWindow::Present().canvas.y / 2.0f}; }

}  // namespace

SlideMap NotesOnSheet::Map() { return OnCanvas(Sheet::Place()); }

CanvasPlace NotesOnSheet::FlatPlaceOf(const ArrangedPanel& note) {
    const SlideMap sheet = Map();
    const CanvasPlace shown = note.ShownPlace();
    if (note.GoesWithScene()) return {sheet.ToSlide(shown.position), shown.size / sheet.scale};
    // A label keeps its size on the sheet and only its middle travels, so the middle is mapped
    // back. With a scale of 0.5 and no way, a label 100 wide whose left edge is at 50 has its
    // middle at 100; that lies at 200 on the flat sheet, and its left edge at 150.
    const Vector2 toMiddle =
        (0.5f - note.GetNode()->Rect()->Pivot()) * shown.size * Vector2(note.GetNode()->LocalScale());
    return {sheet.ToSlide(shown.position + toMiddle) - toMiddle, shown.size};
}

int NotesOnSheet::LabelsOutOfSight(const SlideView& view, const SheetPlace& sheet) {
    return atlas::LabelsOutOfSight(view, OnCanvas(sheet));
}

void NotesOnSheet::Plan(const SlideView& view) {
    _sheet = OnCanvas(Sheet::Goal());
    _notes = OnSheet(view, *_sheet);
}

void NotesOnSheet::LieDown(const SlideView& view) {
    Plan(view);
    Lay(0);
}

void NotesOnSheet::GoAlong(const SlideView& view) {
    const bool isPlannedAnew = _sheet != OnCanvas(Sheet::Goal());
    if (isPlannedAnew) Plan(view);
    const float left = Sheet::Flat::IsThere() ? 0 : Sheet::ShareLeft();
    // With the whole way still left and the old plan valid, there is nothing to move.
    if (isPlannedAnew || left < 1) Lay(left);
}

// Of whose way so much is left.
void NotesOnSheet::Lay(float left) const {
    for (const auto& [panel, note] : _notes) {
        if (panel->IsAside()) continue;
        const CanvasPlace shown = panel->ShownPlace();
        // Each step starts from where the note is shown now, so left is the share of the remaining
        // way: two steps with 0.5 leave a quarter. With 0 it stands exactly at its place.
        panel->ShowAt(
            {glm::mix(note.place.position, shown.position, left), glm::mix(note.place.size, shown.size, left)},
            note.scale);
        panel->SetWaits(note.waits);
    }
}

void NotesOnSheet::Keep(ArrangedPanel& note) { _notes[&note] = {note.ShownPlace(), note.GetNode()->LocalScale().x}; }

bool NotesOnSheet::HasSizeOf(const ArrangedPanel& note) const {
    const auto lying = _notes.find(&note);
    return lying != _notes.end() && lying->second.place.size == note.Size();
}

void NotesOnSheet::ShowAgain(ArrangedPanel& note) const {
    if (const auto lying = _notes.find(&note); lying != _notes.end())
        note.ShowAt(lying->second.place, lying->second.scale);
}

void NotesOnSheet::Remove(const ArrangedPanel& note) {
    if (const auto lying = _notes.find(&note); lying != _notes.end()) _notes.erase(lying);
}

}  // namespace atlas
