// The base of every list cell. A table lends it to one row after the other, places it, and moves it when rows are
// inserted or removed.
#pragma once

#include "ui/panels/Panel.h"

namespace atlas {

class Tweener;

// Kinds of rows, for lists with several templates. Scene files store the numbers.
enum class TableViewCellType { Item, Group };
BOOST_DESCRIBE_ENUM(TableViewCellType, Item, Group)

class TableViewCell : public engine::Component {
public:
    TableViewCellType cellType = TableViewCellType::Item;
    int size = 100;   // along the scroll axis; counts for lists with several templates
    float speed = 1;  // seconds of a move

    // --- for the table ---
    // A cell keeps the anchors of its first row.
    void SetAnchors(engine::TextAnchor corner);
    void SetAlpha(float alpha);
    void Show(engine::Vector2 offset);
    // Only pinned cells take part in the moves of a change: pinned where they are, they are then shifted to their
    // places.
    void Pin(engine::Vector2 offset);
    Tweener* Shift(engine::Vector2 offset);  // null for one that is not pinned
    Tweener* InsertBy(engine::Vector2 offset, engine::Vector2 hiddenAnchoredPosition);
    Tweener* RemoveBy(engine::Vector2 goalAnchoredPosition);
    void StopMove();
    // Runs when the present move has ended, also when it is cut short because the row has left the view; never when
    // another move takes its place.
    void WhenMoved(Tweener* move, std::function<void()> call);
    bool IsMoving() const { return static_cast<bool>(_whenMoved); }
    std::function<void()> TakeMovedCall() { return std::exchange(_whenMoved, nullptr); }

    BOOST_DESCRIBE_CLASS(TableViewCell, (engine::Component), (cellType, size, speed), (), ())

private:
    Panel& ThePanel();
    Panel::PositionPtr GetPosition(std::string_view name, engine::TextAnchor corner);
    Tweener* WithSpeed(Tweener* move) const;

    engine::Ref<Panel> _panel;
    Panel::PositionPtr _pinPosition;
    Panel::PositionPtr _showPosition;
    std::function<void()> _whenMoved;
};

}  // namespace atlas
