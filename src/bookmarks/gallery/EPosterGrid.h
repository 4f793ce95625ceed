// The gallery's list, beside a scroll view: as many columns as fit, and cells only for the ePosters in view.
#pragma once

#include "bookmarks/gallery/EPosterCell.h"

namespace atlas {

class EPosterGrid : public engine::Component {
public:
    // From the top, with nothing selected.
    void Reload(BookmarkList bookmarks);
    void Remove(const BookmarkPtr& bookmark);
    void BringIntoView(const BookmarkPtr& bookmark);  // moves no further than it takes
    const BookmarkList& Bookmarks() const { return _bookmarks; }

    const BookmarkPtr& Selected() const { return _selected; }  // null: none
    void Select(BookmarkPtr bookmark);

    engine::Event<> OnSelectionChanged;
    engine::Event<> OnOpen;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(EPosterGrid, (engine::Component), (), (),
                         (_cellTemplate, _leastCellWidth, _pictureRatio, _textHeight, _gap, _margin))

private:
    // Where the cards stand in the present view.
    struct Arrangement {
        int columns;
        engine::Vector2 first, size, step;
        engine::Vector2 PlaceOf(int index) const {
            return first + engine::Vector2(index % columns, index / columns) * step;
        }
    };
    Arrangement Arranged() const;
    void Refresh();
    EPosterCell& CellOf(const BookmarkPtr& bookmark);
    EPosterCell& MakeCell();

    BookmarkList _bookmarks;
    BookmarkPtr _selected;
    std::vector<engine::Ref<EPosterCell>> _cells;  // idle ones too

    engine::Ref<engine::Node> _cellTemplate;  // anchored by its upper left corner
    float _leastCellWidth = 272;
    float _pictureRatio = 1.6f;
    float _textHeight = 68;
    float _gap = 16;
    float _margin = 24;  // at the sides and below
};

}  // namespace atlas
