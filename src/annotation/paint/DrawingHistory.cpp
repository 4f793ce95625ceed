/*
 * Compares the drawing with a copy of its last recorded state and keeps the replaced rectangles as
 * steps. Undo and redo swap a rectangle with that copy and with the drawing.
 */
#include "annotation/paint/DrawingHistory.h"

namespace atlas {

using engine::Image;

namespace {

void Paste(const Image& patch, Image& into, Texel at) {
    auto row = patch.Pixels().begin();
    for (int y = 0; y < patch.Height(); ++y, row += patch.Width())
        std::copy_n(row, patch.Width(), &into.At(at.x, at.y + y));
}

}  // namespace

DrawingHistory::DrawingHistory(Drawing& drawing, int capacity)
    : _drawing(drawing), _capacity(static_cast<std::size_t>(std::max(capacity, 1))), _recorded(drawing.pixels) {
    drawing.notRecorded = {};
}

void DrawingHistory::Record() {
    const TexelArea area = std::exchange(_drawing.notRecorded, {});
    if (area.IsEmpty()) return;
    Image before = area.CutFrom(_recorded);
    const Image after = area.CutFrom(_drawing.pixels);
    // Painting over with the same pixels makes no step and leaves undone ones in place.
    if (before == after) return;

    Paste(after, _recorded, area.min);
    _steps.resize(_standing);
    _steps.push_back({area, std::move(before)});
    if (_steps.size() > _capacity) _steps.pop_front();
    _standing = _steps.size();
}

void DrawingHistory::Undo() {
    // Strokes not yet recorded become a step first, and this is then the one undone.
    Record();
    if (_standing > 0) Exchange(_steps[--_standing]);
}

void DrawingHistory::Redo() {
    Record();
    if (_standing < _steps.size()) Exchange(_steps[_standing++]);
}

void DrawingHistory::Extend(const TexelArea& area) {
    // Must precede Drawing::Extend, which forgets the unrecorded area.
    Record();
    _drawing.Extend(area);
    _recorded = _drawing.pixels;
    for (Step& step : _steps) step.area = {step.area.min - area.min, step.area.max - area.min};
}

void DrawingHistory::Exchange(Step& step) {
    // The swap leaves the opposite state in the step, so the same call serves both directions.
    const Image patch = std::exchange(step.other, step.area.CutFrom(_recorded));
    Paste(patch, _recorded, step.area.min);
    Paste(patch, _drawing.pixels, step.area.min);
    _drawing.notUploaded.Add(step.area);
}

}  // namespace atlas
