/*
 * Moves a cell between two named positions of its panel, one for showing its row and one for
 * holding it still before a shift. SetAnchors has to run before the cell is shown, pinned, shifted
 * or inserted, because it creates both. The call for the end of a move is kept in the cell, not in
 * the tweener, so stopping or taking it over leaves the tweener's handler with nothing to run.
 */
#include "ui/lists/TableViewCell.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "ui/motion/Tweener.h"

namespace atlas {

using engine::TextAnchor;
using engine::Vector2;

REGISTER_CLASS(TableViewCell);

Panel& TableViewCell::ThePanel() {
    if (!_panel) _panel = GetNode()->GetOrAdd<Panel>();
    return *_panel;
}

Panel::PositionPtr TableViewCell::GetPosition(std::string_view name, TextAnchor corner) {
    // A position the panel already has wins, and the corner passed in is then ignored.
    if (Panel::PositionPtr known = ThePanel().FindPosition(name)) return known;
    const auto position = std::make_shared<Panel::Position>(Panel::Position{std::string(name), corner, corner});
    ThePanel().AddPosition(position);
    return position;
}

void TableViewCell::SetAnchors(TextAnchor corner) {
    _showPosition = GetPosition("ShowPanel", corner);
    _pinPosition = GetPosition("Pin", corner);
}

void TableViewCell::SetAlpha(float alpha) {
    if (auto* graphic = Get<engine::Graphic>()) graphic->SetRendererAlpha(alpha);
}

void TableViewCell::Show(Vector2 offset) {
    StopMove();
    _showPosition->offset = offset;
    ThePanel().SetPosition(_showPosition, false);
}

// --- moves ---

void TableViewCell::StopMove() {
    // The waiting call is dropped without running; whoever still needs it takes it with
    // TakeMovedCall first, as the table does.
    _whenMoved = nullptr;
    ThePanel().StopTransition();
}

// One that is moving goes on from where it is.
void TableViewCell::Pin(Vector2 offset) {
    // A second Pin changes nothing, so the first offset stays.
    if (ThePanel().CurrentPosition() == _pinPosition) return;
    const std::optional<Vector2> place =
        ThePanel().InTransition() ? std::optional(GetNode()->Rect()->AnchoredPosition()) : std::nullopt;
    StopMove();
    _pinPosition->offset = offset;
    ThePanel().SetPosition(_pinPosition, false);
    // Pinning has put the cell at the offset; this puts it back where its broken-off move had
    // brought it, so it doesn't jump.
    if (place) ThePanel().SetPosition(*place, false);
}

Tweener* TableViewCell::Shift(Vector2 offset) {
    if (ThePanel().CurrentPosition() != _pinPosition) return nullptr;
    _showPosition->offset = offset;
    return WithSpeed(ThePanel().SetPosition(_showPosition, true));
}

Tweener* TableViewCell::InsertBy(Vector2 offset, Vector2 hiddenAnchoredPosition) {
    _showPosition->offset = offset;
    ThePanel().SetPosition(hiddenAnchoredPosition, false);
    return WithSpeed(ThePanel().SetPosition(_showPosition, true));
}

Tweener* TableViewCell::RemoveBy(Vector2 goalAnchoredPosition) {
    // This also clears the waiting call, so WhenMoved belongs after RemoveBy, with the tweener it
    // returns.
    StopMove();
    return WithSpeed(ThePanel().SetPosition(goalAnchoredPosition, true));
}

Tweener* TableViewCell::WithSpeed(Tweener* move) const {
    move->duration = speed;
    return move;
}

void TableViewCell::WhenMoved(Tweener* move, std::function<void()> call) {
    _whenMoved = std::move(call);
    move->completedEvent.Add(this, [this](EasingControl&) {
        // The call is taken out before it runs, so it runs once at most and may itself register
        // another for a new move.
        if (const auto moved = TakeMovedCall()) moved();
    });
}

}  // namespace atlas
