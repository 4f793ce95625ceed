/*
 * Turns typed text into rows and keeps the panel in step with the open flag of the UI state. A
 * change of the input field passes through SetSearchFilterText to Search, which asks the index,
 * makes the rows and renders them; the table reads them through the callbacks set in BindList. The
 * index and the groups are built on first use: a replaced body drops both, changed names drop the
 * index. Initialize has to come first, as it binds the field, the list and the listeners. Search
 * stops a running choice before it replaces the rows, because that choice holds a row number.
 */
#include "browsing/search/GlobalSearchController.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModelManager.h"
#include "browsing/search/GlobalSearchCell.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "content/database/DataControl.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/lists/MultiTemplateTableView.h"
#include "ui/lists/WhenShown.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(GlobalSearchController);
REGISTER_CLASS(PhoneGlobalSearchController);

namespace {

// Counted in characters, not bytes: a single "é" takes two bytes in UTF-8 and is still too short.
constexpr std::size_t FewestLetters = 2;

bool IsOpened() { return UIStateManager::Instance().CurrentState().IsGlobalSearchOpened(); }

void CloseSearch() {
    if (IsOpened()) UIStateManager::Instance().ChangeGlobalSearchOpened(false);
}

// Punctuation does not count in names, and is not taken; a name that is pasted loses it. The blank that keeps the words
// of a side on one line is one like others.
std::string WithoutPunctuation(std::string_view text) {
    // Blanks are unified before the rest is erased, or a tab would vanish and join two words:
    // "m.", a tab and "biceps" become "m biceps". Decoding first lets a letter of several bytes be
    // judged as one.
    std::u32string characters = engine::ToUtf32(text);
    std::ranges::replace_if(characters, engine::IsWhiteSpace, U' ');
    std::erase_if(characters, [](char32_t character) {
        return !engine::IsLetter(character) && character != ' ' && !(character >= '0' && character <= '9');
    });
    return engine::FromUtf32(characters);
}

// Whatever is not Male counts as the other case here and gives Male.
Sex OtherSex() { return SexObjectDataManager::Instance().CurrentSex() == Sex::Male ? Sex::Female : Sex::Male; }

}  // namespace

GlobalSearchController* GlobalSearchController::Instance() { return PanelOfLayout<GlobalSearchController>(); }

void GlobalSearchController::Initialize() {
    // A second call does nothing, so no listener is added twice.
    if (std::exchange(_initialized, true)) return;
    BindList();
    _inputField->OnValueChanged.Add(this, &GlobalSearchController::SetSearchFilterText);
    BindClick(ClosePanelButton, this, &CloseSearch);
    BindClick(DiscardInputTextButton, this, [this] {
        _inputField->SetText("");
        _inputField->Focus();
    });
    FollowFlag(this, UIFlag::IsGlobalSearchOpened, [this](bool isOpened) { FollowOpened(isOpened); });
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping&) { ForgetBody(); });
    DataControl::Instance().OnRowSaved.Add(this, [this] { ForgetNames(); });
    LocalizationManager::Instance().RegisterLocalizable(this);
}

void GlobalSearchController::BindList() {
    // The search still works without a list; Render and MarkRow check for it as well.
    if (!_tableView) return engine::LogError("I dont know why but table view is null in object " + GetNode()->Name());
    _tableView->cellCountForTableView = [this](TableView&) {
        engine::LogInfo([this] { return "cell count: " + engine::ToText(_filteredCells.size()); });
        return static_cast<int>(_filteredCells.size());
    };
    // Row numbers are used unchecked here. They are valid as long as they come from the count that
    // the callback above gave for the same list.
    _tableView->sizeForCellInTableView = [this](TableView&, int row) {
        return _tableView->SizeOfCellType(_filteredCells[row]->searchCellType);
    };
    _tableView->typeOfCellsIndexesForTableView = [this](TableView&) {
        std::vector<TableViewCellType> types;
        for (const SearchRow& row : _filteredCells) types.push_back(row->searchCellType);
        return types;
    };
    _tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) {
        if (row >= std::ssize(_filteredCells)) return;  // of a list that is about to be rendered anew
        cell.Get<GlobalSearchCell>()->Decorate(_filteredCells[row], row, [this](int index) { DidSelectRow(index); });
        if (auto* item = cell.Get<GlobalSearchItemCell>()) item->Highlight(_searchedText);
    };
}

// --- opening and closing ---

void GlobalSearchController::FollowOpened(bool isOpened) {
    if (GlobalState* state = GlobalState::Instance()) state->SetAreShostcutsDisabled(isOpened);
    SetShown(isOpened);
    Tracking::Instance().Send(&ITrackingService::SearchPanel, isOpened);
    // _choice ends with the panel, but doWait does not: on the phone the search closes while the
    // camera still turns to the part. The scroll position is kept for the next opening.
    if (!isOpened) {
        _taps.Release();
        _choice.Stop();
        _inputField->EndEditing();
        if (_scrollView) _lastScrollPosition = _scrollView->VerticalPosition();
        return;
    }
    _taps.Take(nullptr, [](engine::Vector2) { CloseSearch(); });
    // Has to precede the scrolling, since Render hands the list over for a reload.
    Search();  // the sex may have changed meanwhile
    if (_scrollView) _scrollView->SetVerticalPosition(_lastScrollPosition);
    _inputField->FocusToReplace();
}

// The shortcuts are off while it is open.
void GlobalSearchController::OnUpdate() {
    if (engine::Input::WasPressed(engine::Key::Escape)) CloseSearch();
}

// --- searching ---

const ModelsHierarchy& GlobalSearchController::Groups() {
    // The reference is good until ForgetBody resets the groups, so callers ask anew and do not
    // keep it.
    if (!_modelsHierarchy) _modelsHierarchy.emplace().Preload();
    return *_modelsHierarchy;
}

// Both routines hold objects of the old body and are stopped before the caches go. The index goes
// with the groups, as its candidates point to them.
void GlobalSearchController::ForgetBody() {
    _choice.Stop();
    doWait.Stop();
    _modelsHierarchy.reset();
    _index.reset();
    SearchAgain();
}

// Comes after the structures have forgotten their names, which a listener of the language's event could not count on.
void GlobalSearchController::Localize() { ForgetNames(); }

void GlobalSearchController::ForgetNames() {
    // The index holds the names as prepared texts, so it must be built anew. The groups belong to
    // the body and stay.
    _index.reset();
    SearchAgain();
}

// A closed search does so when it opens.
void GlobalSearchController::SearchAgain() {
    if (IsOpened()) return Search();
    // The old rows go even without a new search, so none with old units or names is left in a
    // closed panel.
    ClearResults();
}

void GlobalSearchController::ClearResults() {
    ResetSelection();
    _filteredCells.clear();
    _matchCount = 0;
}

void GlobalSearchController::SetSearchFilterText(std::string text) {
    const std::string typed = WithoutPunctuation(text);
    // Written back silently, or the correction would come in here again as a change.
    if (typed != text) _inputField->SetTextSilently(typed);
    text = engine::Trim(typed);
    // Blanks at the ends make no new search: after "femur", typing "femur " trims to the same text
    // and the results stay.
    if (text == _searchedText) return;
    _searchedText = std::move(text);
    Search();
}

// Also called without a change of the text, when the panel opens or the body or names have
// changed. Text that is too short leaves an empty list, and Render then shows why. The index is
// built at the first text that is long enough.
void GlobalSearchController::Search() {
    _choice.Stop();
    ClearResults();
    if (engine::ToUtf32(_searchedText).size() >= FewestLetters) {
        if (!_index) _index.emplace(SearchIndex::StructuresOf(BodyModelManager::Instance().GetBodyModel()), Groups());
        const auto matches = _index->Search(_searchedText);
        _matchCount = static_cast<int>(matches.size());
        _filteredCells = MakeSearchRows(matches, _searchedText);
    }
    Render();
}

// The other body may have what this one lacks.
std::string_view GlobalSearchController::Message() const {
    if (_searchedText.empty()) return "Search_InputToSearch";
    if (engine::ToUtf32(_searchedText).size() < FewestLetters) return "Search_MoreLetters";
    // The other sex is searched only when this one gave no rows. With a male body, a name found
    // only in the female index entries gives "Search_OnlyInFemale". The test of _index comes first
    // because a text may be searched before there is one.
    if (!_index || !_filteredCells.empty() || _index->Search(_searchedText, OtherSex()).empty())
        return "Search_NothingFound";
    return OtherSex() == Sex::Male ? "Search_OnlyInMale" : "Search_OnlyInFemale";
}

void GlobalSearchController::Render() {
    SetActive(DiscardInputTextButton, !_searchedText.empty());
    SetActive(_emptyList, _filteredCells.empty());
    SetTextKey(SearchMessage, Message());
    if (_tableView) WhenShown::Render(*_tableView->GetNode(), [this] { _tableView->Reload(true, true); });
}

// --- the chosen row ---

void GlobalSearchController::MarkRow(int index) {
    // The former row is released first, so at most one is marked. The list is refreshed only if
    // the row is in view.
    ResetSelection();
    _previouslySelectedCell = _filteredCells[index];
    _previouslySelectedCell->Selected = true;
    if (_tableView && IsInside(_tableView->visibleRange(), index)) _tableView->Refresh(index);
}

void GlobalSearchController::ResetSelection() {
    // Emptied and read in one step; calling it again, or with nothing marked, does nothing.
    if (const SearchRow row = std::exchange(_previouslySelectedCell, nullptr)) row->Selected = false;
}

}  // namespace atlas
