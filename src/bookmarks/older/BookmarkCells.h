// The cells of the simple list of bookmarks: two side by side in each row.
#pragma once

#include "common/saved/Bookmark.h"
#include "ui/lists/TableViewCell.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class PreviewView;

class BookmarkListCell : public engine::Component {
public:
    void Decorate(int index, const Bookmark& bookmark);

    int buttonIndex = 0;  // of its bookmark in the list
    engine::Ref<engine::Button> button, deleteButton, favoriteButton;
    engine::Ref<PreviewView> rawImage;
    engine::Ref<engine::Label> title, titleCreatedId;
    std::string favoriteImage = "star-filled", favoriteNOImage = "star";  // icons

    BOOST_DESCRIBE_CLASS(BookmarkListCell, (engine::Component),
                         (button, deleteButton, favoriteButton, rawImage, title, titleCreatedId, favoriteImage,
                          favoriteNOImage),
                         (), ())
};

class BookmarkDoubleCell : public TableViewCell {
public:
    engine::Ref<BookmarkListCell> cellOne, cellTwo;

    BOOST_DESCRIBE_CLASS(BookmarkDoubleCell, (TableViewCell), (cellOne, cellTwo), (), ())
};

}  // namespace atlas
