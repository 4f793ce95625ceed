// The way in which the rows of a list run: down, up, to the right or to the left. Knows where each row's cell belongs
// and which rows the view shows.
#pragma once

#include <optional>

#include "engine/base/Maths.h"
#include "ui/lists/Spacer.h"

namespace engine {
class ScrollView;
}

namespace atlas {

class TableViewCell;

class Flow {
public:
    enum class Direction { TopToBottom, BottomToTop, LeftToRight, RightToLeft };
    // The rows begin at the side to which the view's content is anchored.
    static Direction DirectionOf(const engine::ScrollView& view);

    Flow(const engine::ScrollView& view, const ISpacer& spacer);

    // Makes the content as long as all rows.
    void SizeContent() const;
    void ConfigureCell(TableViewCell& cell, int index) const;
    Point GetVisibleCellRange() const;
    int FirstRow() const;  // at the beginning of the view; none that exists when the list is empty
    // The place of a row's cell, moved on by the padding.
    engine::Vector2 GetCellOffset(int index, int padding = 0) const;
    // The view's normalised position that brings the row to the beginning of the view; none when everything is seen.
    std::optional<float> ScrollPositionOf(int index) const;

private:
    struct Way;
    static const Way Ways[];
    int ViewExtent() const;
    int ViewStart() const;

    const engine::ScrollView& _view;
    const ISpacer& _spacer;
    const Way& _way;
};

}  // namespace atlas
