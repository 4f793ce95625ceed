/*
 * Runs the gallery panel. A change of the filter, the search text or a stored ePoster leads to
 * ReloadData, which queries with the current filter and _search and then renews the texts. Buttons
 * and the escape key do not hide the panel themselves: they toggle the UI state, whose flag leads
 * to ShowBookmarks or CloseBookmarks. Saving a view takes a path of its own, in which
 * _wasOpenedToSave keeps the gallery hidden behind the editor until the view is saved, cancelled
 * or closed. Initialize has to run first, since it sets up the store and connects the panels.
 */
#include "bookmarks/gallery/EPostersController.h"

#include "bookmarks/editing/EPosterEditPanel.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/gallery/EPosterFiltersPanel.h"
#include "bookmarks/gallery/EPosterGrid.h"
#include "bookmarks/gallery/EPosterQuery.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/work/EPosterTexts.h"
#include "bookmarks/work/EPosterWork.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "common/UserManager.h"
#include "engine/io/Desktop.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "interaction/EscapeKey.h"
#include "interaction/camera/CameraController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/layout/UprightPlace.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Format;

REGISTER_CLASS(EPostersController);

namespace {

BookmarkDatabase& Store() { return BookmarkDatabase::Instance(); }

// The same call opens and closes, so where either state is possible IsGalleryOpen is asked first.
void ToggleGallery() { UIStateManager::Instance().ClickedOnBookmarksButton(); }

bool IsGalleryOpen() { return UIStateManager::Instance().CurrentState().IsBookmarksPanelOpened(); }

// A bookmark without the field counts as "", so with one in folder "a" and one in none the set
// holds "a" and "".
IdSet ValuesOf(engine::OptionalText Bookmark::*field) {
    IdSet values;
    for (const BookmarkPtr& bookmark : Store().GetAllBookmarks()) values.insert(((*bookmark).*field).value_or(""));
    return values;
}

IdSet GetExistingIDs() { return ValuesOf(&Bookmark::customID); }
IdSet UsedFolders() { return ValuesOf(&Bookmark::folderID); }

bool IsBusyWithTheBody(const UIState& state) {
    return state.IsLabelsPanelOpened() || state.IsPaintPanelOpened() || state.IsInsertImagePanelOpened() ||
           state.IsLanguagePanelOpen() || state.IsGlobalSearchOpened() || state.IsColorizePanelOpened() ||
           state.IsStylesPanelOpened() || state.GetLearningPanelState().IsOpened;
}

// The ready-made source wins when both are set. With neither the label is empty.
std::string SourceLabel(const EPosterFilter& filter) {
    if (filter.Somavista) return Localized("Eposters_Somavista_Label");
    return filter.User ? Localized("Eposters_User_Label") : "";
}

// Its name, and its direction in the font of the icons.
std::pair<std::string, std::string> SortLabel(const EPosterFilter& filter) {
    // The date goes before the name: with ByDate ascending and ByName descending, the label speaks
    // of the date and has the sign "$".
    const bool isByDate = filter.ByDate != SortType::None;
    const SortType order = isByDate ? filter.ByDate : filter.ByName;
    if (order == SortType::None) return {"-", ""};
    return {Localized(isByDate ? "Eposters_ByDate_Label" : "Eposters_ByName_Label"),
            Format("<font=\"Somavista\">{0}</font>", order == SortType::Asc ? "$" : "Y")};
}

// The content may have a shorter one for a list that stands in its own order.
std::string SummaryFormat(const EPosterFilter& filter) {
    const bool isSorted = filter.ByDate != SortType::None || filter.ByName != SortType::None;
    // A sorted list does not ask for the shorter text, and an unsorted one may find it empty. Both
    // then end at the usual format.
    const std::string shorter = isSorted ? "" : Localized("EPosters_Filters_Display_Unsorted");
    return shorter.empty() ? Localized("EPosters_Filters_Display") : shorter;
}

std::string FolderPath(const EPosterFilter& filter) {
    // The folders are joined in the order of the filter: "Head" and "Eye" become "Head > Eye".
    std::vector<std::string> names;
    std::ranges::transform(filter.Folders, std::back_inserter(names), &NameOf);
    return names.empty() ? EPosterTexts::All() : engine::Join(names, " > ");
}

constexpr const char* Between = "  ·  ";  // the items of the summary

// What keeps others of the source from the list.
std::string Restrictions(const EPosterFilter& filter) {
    // Source, order and search text do not count here. MarkFilter asks only whether the result is
    // empty, so whatever is added here also marks the filter button. A language of 0 is a real
    // one; below 0 means all.
    std::vector<std::string> restrictions;
    if (filter.OnlyFavorites) restrictions.push_back(Localized("EPosters_OnlyFavorites"));
    if (filter.Language >= 0) restrictions.push_back(EPosterTexts::LanguageName(filter.Language));
    if (!filter.Folders.empty()) restrictions.push_back(FolderPath(filter));
    return engine::Join(restrictions, Between);
}

// Ends lines only between two items. Each has as many as the label has room for.
std::string InLines(const std::string& items, const engine::Label& label) {
    std::string lines, line;
    // If "a" and "b" fit together but "c" does not, "a  ·  b" goes to lines with a line end, and
    // "c" begins the next line, which the return adds. The first item of a line is taken without
    // measuring, so one that is wider than the label stands alone instead of leaving an empty line
    // before it.
    for (const std::string& item : engine::Split(items, Between)) {
        const std::string longer = line.empty() ? item : line + Between + item;
        const bool fits = line.empty() || label.SizeOf(longer).x <= label.GetNode()->Rect()->Width();
        if (!fits) lines.append(line).append("\n");
        line = fits ? longer : item;
    }
    return lines + line;
}

}  // namespace

EPostersController* EPostersController::Instance() { return PanelOfLayout<EPostersController>(); }

void EPostersController::Initialize() {
    // The filters panel is given the user's bookmarks and folders a few lines below, so the store
    // has to be ready by then.
    BookmarkDatabase::Init();
    _editPanel->Initalize();
    _editPanel->OnBookmarkChanged.Add(this, &EPostersController::OnBookmarkChanged);
    _editPanel->OnCancelled.Add(this, [this] {
        // The flag is cleared before the toggle. Closing cancels the editor once more, and should
        // that be reported here again, it finds false and does not toggle the gallery back open.
        if (std::exchange(_wasOpenedToSave, false) && IsGalleryOpen()) ToggleGallery();  // back to the scene
    });
    _filtersPanel->Initalize(!Store().GetUserBookmarks().empty(), UsedFolders());
    _filtersPanel->OnFilterChanged.Add(this, &EPostersController::ReloadData);
    _filtersPanel->OnShownChanged.Add(this, &EPostersController::MakeRoomForFilters);
    _gallery->OnSelectionChanged.Add(this, &EPostersController::UpdateEditButtons);
    _gallery->OnOpen.Add(this, &EPostersController::OpenSelected);
    BindButtons();
    HandleEscape(this, [this] { KeyboardShortcutsController_OnCancelInvoked(); });

    LocalizationManager::Instance().RegisterLocalizable(this);
    Localize();
    // A turned screen may change whether the page gives way, so its edge is set anew from the
    // remembered state.
    GlobalState::OnResolutionChange().Add(this, [this](const auto&) { MakeRoomForFilters(_areFiltersOpen); });
    FollowFlag(this, UIFlag::IsBookmarksPanelOpened, [this](bool isOn) { isOn ? ShowBookmarks() : CloseBookmarks(); });
}

void EPostersController::BindButtons() {
    BindClick(_exit, this, &ToggleGallery);
    // The identifiers are gathered at the click, not when binding, so they include those saved
    // since the start.
    BindClick(_addNew, this, [this] { _editPanel->CreateNew(GetExistingIDs()); });
    BindClick(_edit, this, [this] {
        if (_gallery->Selected()) _editPanel->Edit(_gallery->Selected(), GetExistingIDs());
    });
    BindClick(_delete, this, &EPostersController::AskToDelete);
    BindClick(_filter, this, [this] { _filtersPanel->IsShown() ? _filtersPanel->Close() : _filtersPanel->Show(); });
    BindClick(_filters, this, [this] { _filtersPanel->Show(); });
    BindClick(_exportCustom, this, &EPostersController::Export);

    BindClick(_searchButton, this, &EPostersController::BeginSearch);
    // Takes the text as typed, just as the end of editing does. It is _clearDisplaySearch that
    // empties the search.
    BindClick(_clearSearch, this, [this] { Search(_searchField->Text()); });
    BindClick(_clearDisplaySearch, this, [this] { _search.empty() ? BeginSearch() : Search(""); });
    _searchField->OnEditingEnded.Add(this, [this](std::string text) { Search(text); });
}

// --- coming and going ---

// To save, only the editor comes: the gallery is there when there is something to be found in it.
void EPostersController::ShowBookmarks() {
    if (!_wasOpenedToSave) ShowGallery();
}

void EPostersController::ShowGallery() {
    if (!ShowPanel()) return;
    // Asked at each opening and not once in Initialize, so that another user gets the right
    // buttons.
    SetActive(_exportCustom, UserManager::IsCurrentUserAdmin());
    EPosterPreviewLoader::Instance().Clear();
    Tracking::Instance().Send(&ITrackingService::BookmarksPanel, true);
    ReloadData();
}

void EPostersController::CloseBookmarks() {
    // Cleared before the editor is cancelled, or the handler of OnCancelled could take this for a
    // given-up save and toggle the gallery again.
    _wasOpenedToSave = false;
    _editPanel->Cancel();
    _filtersPanel->Close();
    ClosePanel([this] {
        _gallery->Reload({});
        EPosterPreviewLoader::Instance().Clear();
    });
}

void EPostersController::OpenAndCreateNew() {
    // With the gallery already open the toggle below would close it.
    if (IsGalleryOpen() || IsBusyWithTheBody(UIStateManager::Instance().CurrentState())) return;
    // Has to be set before the toggle, because ShowBookmarks reads it to decide that the gallery
    // stays hidden.
    _wasOpenedToSave = true;
    ToggleGallery();
    engine::RoutineRunner::Start(CreateNewWhenBodyRests(), this);
}

// A page that closes may send the camera back first, and the editor takes a picture of what it sees.
engine::Routine EPostersController::CreateNewWhenBodyRests() {
    // The frame gives a closing page time to start its camera move. Without it the wait below
    // could end before the move has begun.
    co_await engine::NextFrame();
    co_await engine::Until([] { return !CameraController::IsAnythingMoving(); });
    // The user may have closed everything during the wait. CloseBookmarks has then cleared the
    // flag, and the editor must not appear.
    if (_wasOpenedToSave && IsGalleryOpen()) _editPanel->CreateNew(GetExistingIDs());
}

void EPostersController::KeyboardShortcutsController_OnCancelInvoked() {
    if (_editPanel->IsShown()) return _editPanel->Leave();
    if (_filtersPanel->IsShown()) return _filtersPanel->Close();
    if (IsGalleryOpen()) ToggleGallery();
}

void EPostersController::MakeRoomForFilters(bool areShown) {
    // Remembered for MarkFilter and for a change of resolution, which tells nothing about the
    // filters.
    _areFiltersOpen = areShown;
    MarkFilter();
    // The offset is that of the right edge, so it is negative: filters 300 wide give -300. On an
    // upright screen the page keeps its full width. A layout may do without _page.
    if (_page) _page->Rect()->SetOffsetMax({areShown && !IsScreenUpright() ? -_filtersPanel->UISize().x : 0, 0});
}

// While they are open, and while they keep anything from the list.
void EPostersController::MarkFilter() {
    SetMarked(_filter, _areFiltersOpen || !Restrictions(_filtersPanel->CurrentFilter()).empty());
}

// --- what is done to ePosters ---

void EPostersController::OpenSelected() {
    // Taken before the toggle, since closing empties the grid and its selection may go with it.
    // With nothing selected the gallery just closes.
    const BookmarkPtr selected = _gallery->Selected();
    ToggleGallery();
    if (selected) EPosterWork::OpenAfterAsking(selected);
}

// It may have been selected some rows ago.
void EPostersController::AskToDelete() {
    const BookmarkPtr selected = _gallery->Selected();
    if (!selected) return;
    _gallery->BringIntoView(selected);
    // The answer comes later, so the ePoster itself is captured. Whatever is selected by then, the
    // one named in the question is deleted.
    EPosterTexts::AskToDelete(selected->name, [this, selected] { Delete(selected); });
}

void EPostersController::Delete(const BookmarkPtr& selected) {
    // The state of the button dates from the last selection, so the store is asked again now.
    if (!Store().CanDelete(selected)) return;
    // After a failure the row stays, as the ePoster is still stored.
    if (!EPosterTexts::TellIfFails("EPosters_DeleteFailed", [&] { Store().Delete(selected); })) return;
    // Only the row goes, without a new query. ReloadData is not run, so the note for an empty list
    // has to be set here as well.
    _gallery->Remove(selected);
    SetActive(_emptyList, _gallery->Bookmarks().empty());
}

void EPostersController::Export() {
    engine::Desktop::ChooseFolder(this, Localized("EPosters_ChooseExportFolder"),
                                  [](const std::optional<engine::Path>& folder) {
                                      if (folder) EPosterWork::Export(*folder);
                                  });
}

// The list turns to where it is, the newest first.
void EPostersController::OnBookmarkChanged(bool isNew, const Bookmark& bookmark) {
    // After "Save view" the gallery has not been shown yet. Clearing the flag here also keeps a
    // later cancel from closing it.
    if (std::exchange(_wasOpenedToSave, false)) {
        ShowGallery();
        UIAnimator()->FinishMove();  // behind the editor
    }
    // This replaces the user's filter as a whole: what is not named here takes the defaults of
    // EPosterFilter, not the former choice.
    _filtersPanel->SetFilter(
        {.Somavista = bookmark.isSomavista, .User = !bookmark.isSomavista, .ByName = SortType::None});
    _filtersPanel->SetUserUsedFolders(UsedFolders());
    if (isNew) Search("");  // it may not be what was searched for
    // Search reloads only when the text was another one, and an edit does not call it, so the list
    // is loaded here in any case.
    ReloadData();
}

// --- searching ---

void EPostersController::BeginSearch() {
    SetActive(_searchPanel, true);
    _searchField->FocusToReplace();
}

void EPostersController::Search(const std::string& text) {
    // Compares with the text from before. The end of editing and a click may both bring "hand":
    // the first loads the list, the second only puts field, panel and display in order.
    const bool isNew = std::exchange(_search, text) != text;
    _searchField->SetTextSilently(_search);
    SetActive(_searchPanel, false);
    UpdateSearchDisplay();
    if (isNew) ReloadData();
}

// --- what is shown ---

void EPostersController::ReloadData() {
    _gallery->Reload(FindEPosters(_filtersPanel->CurrentFilter(), _search));
    SetActive(_emptyList, _gallery->Bookmarks().empty());
    UpdateFilterDisplay();
}

void EPostersController::Localize() {
    // Both texts are composed from _search and the current filter, so a new language needs no new
    // query.
    UpdateSearchDisplay();
    UpdateFilterDisplay();
}

void EPostersController::UpdateSearchDisplay() {
    SetText(_searchDisplayField, _search.empty() ? Localized("EPosters_Search_Display_Empty")
                                                 : Format(Localized("EPosters_Search_Display"), _search));
    SetActive(_searchDisplayFull, !_search.empty());
    SetActive(_clearDisplaySearch, !_search.empty());
}

void EPostersController::UpdateFilterDisplay() {
    const EPosterFilter& filter = _filtersPanel->CurrentFilter();
    const auto [sort, direction] = SortLabel(filter);
    const std::string language =
        filter.Language < 0 ? EPosterTexts::All() : EPosterTexts::LanguageName(filter.Language);
    const std::string source = SourceLabel(filter), summary = SummaryFormat(filter);
    const std::string shown = filter.OnlyFavorites ? source + Between + Localized("EPosters_OnlyFavorites") : source;
    // The place of the language depends on the layout. Where the folders have a label of their own
    // it is {3}; elsewhere {3} is the folder path and the language is {4}. The format in the
    // content has to suit the layout.
    const std::string filters = _filterHierarchyDisplay
                                    ? Format(summary, shown, sort, direction, language)
                                    : Format(summary, shown, sort, direction, FolderPath(filter), language);
    const std::string folder = Format(Localized("EPosters_FilterHierarchy_Display_Path"), FolderPath(filter));
    // Two references to the same label mean one text for both. The first test keeps two absent
    // labels from counting as the same one, which would then be dereferenced below.
    const bool isOneText = _filterDisplay && _filterDisplay == _filterHierarchyDisplay;  // as on phones
    SetText(_filterDisplay, isOneText ? InLines(filters + Between + folder, *_filterDisplay) : filters);
    // Skipped for a shared label, where it would overwrite the text just set.
    if (!isOneText) SetText(_filterHierarchyDisplay, folder);
    std::string empty = Format(Localized("EPosters_Empty"), source);
    // The restrictions go on a second line, so that the user sees which filters may have emptied
    // the list.
    if (const std::string restrictions = Restrictions(filter); !restrictions.empty())
        empty += Format("\n{0}: {1}", Localized("EPosters_Filters"), restrictions);
    SetText(_emptyText, empty);
    MarkFilter();
}

void EPostersController::UpdateEditButtons() {
    const BookmarkPtr& selected = _gallery->Selected();
    // An admin may change a ready-made ePoster. In all other cases the filter decides: nothing may
    // be changed while it asks for the ready-made ones.
    const bool mayChange = selected && ((selected->isSomavista && UserManager::IsCurrentUserAdmin()) ||
                                        !_filtersPanel->CurrentFilter().Somavista);
    ButtonDecorator::Enable(_edit, mayChange);
    // With nothing selected mayChange is false, and the store is not asked about a null pointer.
    ButtonDecorator::Enable(_delete, mayChange && Store().CanDelete(selected));
}

}  // namespace atlas
