// A simple list of all bookmarks, in two columns. The gallery has taken its place in both layouts.
#pragma once

#include "bookmarks/older/NewBookmarkPanelController.h"
#include "bookmarks/store/BookmarkFolder.h"

namespace atlas {

class BookmarkListCell;
class TableView;

class BookmarkController : public PanelController {
public:
    void Initialize();
    void ReloadData();
    // As of the last ReloadData; what changes in the store later is not in it.
    const BookmarkList& SavedBookmarkFiles() const { return _savedBookmarks; }

    // Rounds up, so that an odd last bookmark gets a row: 5 give 6 / 2 = 3, 4 give 5 / 2 = 2, and
    // none gives 0.
    int GetNumberOfRowsForTableView() const { return static_cast<int>(_savedBookmarks.size() + 1) / 2; }
    int GetHeightForRowInTableView() const { return tableItemCellHeight; }  // the same for all
    // Here and in the next two the index is that of a bookmark, not of a table row: the right cell
    // of row 2 passes 5.
    void DidSelectRow(int index);
    void DidClickOnDeleteRow(int index);
    void DidClickOnFavoriteRow(int index);
    void CreateNewBookmark();
    void Close();

    engine::Ref<engine::Button> DoneButton;
    // Initialize copies it to the table, so a later change does nothing by itself.
    int tableItemCellHeight = 50;

    BOOST_DESCRIBE_CLASS(BookmarkController, (PanelController), (DoneButton, tableItemCellHeight, CreateNewBookmark),
                         (), (m_tableView, _newBookmarkPanel))

private:
    void ShowBookmarks();
    void CloseBookmarks();
    void Fill(BookmarkListCell& cell, int index);
    void SaveNew(const NewBookmarkPanelController::Choice* choice);
    BookmarkPtr At(int index) const { return _savedBookmarks.at(static_cast<std::size_t>(index)); }

    engine::Ref<TableView> m_tableView;
    engine::Ref<NewBookmarkPanelController> _newBookmarkPanel;
    BookmarkList _savedBookmarks;
};

}  // namespace atlas
