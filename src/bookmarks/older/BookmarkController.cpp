/*
 * Shows all bookmarks in a table of two columns, where they can be opened, deleted, marked as
 * favorites or added. The cells refer to positions in _savedBookmarks, a copy of the store's list,
 * so deleting, marking and saving each end in ReloadData, which takes the list anew and redraws
 * the table. The panel comes and goes with the flag of the UI state, which Close toggles.
 */
#include "bookmarks/older/BookmarkController.h"

#include "body/model/BodyModelManager.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/older/BookmarkCells.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/work/EPosterTexts.h"
#include "bookmarks/work/EPosterWork.h"
#include "common/Tracking.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "interaction/SceneCommands.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/lists/TableView.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BookmarkController);

void BookmarkController::Initialize() {
    _newBookmarkPanel->Initalize();
    BindClick(DoneButton, this, &BookmarkController::Close);
    m_tableView->cellSize = GetHeightForRowInTableView();
    m_tableView->cellCountForTableView = [this](TableView&) { return GetNumberOfRowsForTableView(); };
    m_tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) {
        // Row 2 shows the bookmarks 4 and 5.
        Fill(*cell.Get<BookmarkDoubleCell>()->cellOne, 2 * row);
        Fill(*cell.Get<BookmarkDoubleCell>()->cellTwo, 2 * row + 1);
    };
    FollowFlag(this, UIFlag::IsBookmarksPanelOpened, [this](bool isOn) { isOn ? ShowBookmarks() : CloseBookmarks(); });
}

void BookmarkController::ShowBookmarks() {
    if (!ShowPanel()) return;
    Tracking::Instance().Send(&ITrackingService::BookmarksPanel, true);
    ReloadData();
}

void BookmarkController::CloseBookmarks() {
    ClosePanel([] { EPosterPreviewLoader::Instance().Clear(); });
}

void BookmarkController::Close() { UIStateManager::Instance().ClickedOnBookmarksButton(); }

void BookmarkController::ReloadData() {
    _savedBookmarks = BookmarkDatabase::Instance().GetAllBookmarks();
    m_tableView->Reload(true, false);
}

void BookmarkController::Fill(BookmarkListCell& cell, int index) {
    // With five bookmarks the right cell of the last row asks for index 5, which does not exist.
    // It is hidden before At could throw, and shown again when it is filled for a full row.
    const bool exists = index < std::ssize(_savedBookmarks);
    SetActive(&cell, exists);
    if (!exists) return;
    cell.Decorate(index, *At(index));
    BindClick(cell.button, this, [this, &cell] { DidSelectRow(cell.buttonIndex); });
    BindClick(cell.deleteButton, this, [this, &cell] { DidClickOnDeleteRow(cell.buttonIndex); });
    BindClick(cell.favoriteButton, this, [this, &cell] { DidClickOnFavoriteRow(cell.buttonIndex); });
}

void BookmarkController::DidSelectRow(int index) {
    engine::LogInfo(engine::Format("Selected bookmark {0}: {1}", index, At(index)->name));
    EPosterWork::OpenAfterAsking(At(index));
    Close();
}

void BookmarkController::DidClickOnDeleteRow(int index) {
    // The preview is forgotten before the deletion is tried, so also when that fails.
    EPosterPreviewLoader::Instance().Forget(At(index)->TexturePreviewFullPath());
    EPosterTexts::TellIfFails("EPosters_DeleteFailed", [&] { BookmarkDatabase::Instance().Delete(At(index)); });
    ReloadData();
}

void BookmarkController::DidClickOnFavoriteRow(int index) {
    // The change is made to a copy. If the store refuses it, the listed bookmark is untouched and
    // the reload shows the old star.
    Bookmark edited = *At(index);
    edited.favorite = !edited.favorite;
    EPosterTexts::TellIfFails("EPosters_SaveFailed", [&] { BookmarkDatabase::Instance().Change(At(index), edited); });
    ReloadData();
}

void BookmarkController::CreateNewBookmark() {
    _newBookmarkPanel->ShowPanel([this](const auto* choice) { SaveNew(choice); });
}

void BookmarkController::SaveNew(const NewBookmarkPanelController::Choice* choice) {
    if (!choice) return engine::LogInfo("Name not defined - cancelled");
    Tracking::Instance().Send(&ITrackingService::BookmarkCreateNew);
    // The scene is read only now, after the dialog, while the picture was taken before the dialog
    // appeared.
    const auto bookmark = std::make_shared<Bookmark>(BookmarkFactory::CreateBookmarkOfWhatIsSeen(
        BodyModelManager::Instance().GetBodyModel(), choice->name, choice->description, choice->customID));
    // The picture may be null, and the bookmark is saved all the same. The list is reloaded after
    // a failure too.
    EPosterTexts::TellIfFails("EPosters_SaveFailed",
                              [&] { BookmarkDatabase::Instance().Save(bookmark, choice->picture); });
    ReloadData();
}

}  // namespace atlas
