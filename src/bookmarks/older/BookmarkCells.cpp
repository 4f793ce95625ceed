/*
 * Puts a bookmark's name, number, star and preview into one cell of the two-column list.
 */
#include "bookmarks/older/BookmarkCells.h"

#include "bookmarks/editing/PreviewView.h"
#include "engine/ui/Button.h"
#include "engine/ui/IconView.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BookmarkListCell);
REGISTER_CLASS(BookmarkDoubleCell);

void BookmarkListCell::Decorate(int index, const Bookmark& bookmark) {
    // The click handlers read this when clicked, so a cell that is filled again for another row
    // acts on the bookmark it shows now.
    buttonIndex = index;
    SetText(title, bookmark.name.value_or(""));
    SetText(titleCreatedId, engine::Format("#{0}", bookmark.id));
    favoriteButton->GetNode()->GetBelow<engine::IconView>()->SetIcon(bookmark.favorite ? favoriteImage
                                                                                       : favoriteNOImage);
    rawImage->Load(bookmark);
}

}  // namespace atlas
