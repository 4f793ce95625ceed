/*
 * Keeps one filter and a set of controls in line with each other. When the user changes a control,
 * UpdateFilter reads them all into a new filter, SetFilter writes it back to them without events
 * and drops what they cannot show, and then OnFilterChanged is raised. SetFilter alone raises
 * nothing, which lets new folders, another language or the opening of the panel refill the
 * controls quietly. Initalize has to come first; it restores the saved filter, and the end of the
 * panel saves it again.
 */
#include "bookmarks/gallery/EPosterFiltersPanel.h"

#include "bookmarks/work/EPosterTexts.h"
#include "common/SettingsStore.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/IconView.h"
#include "engine/ui/Toggle.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/ThreeStateToggle.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(EPosterFiltersPanel);

namespace {

SortType OrderOf(ThreeStateToggle& sort) { return static_cast<SortType>(sort.CurrentValue()); }

void ShowSort(ThreeStateToggle& sort, SortType order, bool isUsable) {
    sort.SetCurrentValue(static_cast<int>(order));
    SetMarked(&sort, order != SortType::None);
    ButtonDecorator::Enable(sort.Get<engine::Button>(), isUsable);
    auto* icon = sort.GetNode()->GetBelow<engine::IconView>(true);
    // For None this picks the descending icon, but the next line hides it.
    icon->SetIcon(order == SortType::Asc ? "sort-ascending" : "sort-descending");
    SetActive(icon, order != SortType::None);
}

void SetUsable(engine::Dropdown& dropdown, bool isUsable) {
    dropdown.SetInteractable(isUsable);
    dropdown.GetNode()->GetOrAdd<engine::CanvasGroup>()->SetAlpha(isUsable ? 1 : 0.5f);
}

// Only for a user without a saved filter: own ePosters, newest first, or else the collection in
// its own order.
EPosterFilter FirstFilter(bool userHasOwnEPosters) {
    return {.Somavista = !userHasOwnEPosters,
            .User = userHasOwnEPosters,
            .ByDate = userHasOwnEPosters ? SortType::Desc : SortType::None,
            .ByName = SortType::None};
}

}  // namespace

void EPosterFiltersPanel::Initalize(bool userHasOwnEPosters, IdSet usedFolders) {
    EnsureCreated();  // so that it hears of its end, also when it is never shown
    // Without this mark, a panel that ends before it was set up would overwrite the saved filter
    // with an empty one.
    _isInitialized = true;
    _usedFolders = std::move(usedFolders);
    LocalizationManager::Instance().RegisterLocalizable(this);
    // The controls are filled before they are bound, so this first filling reaches no handler.
    SetFilter(SettingsStore::GetEPostersFilter().value_or(FirstFilter(userHasOwnEPosters)));
    BindControls();
}

void EPosterFiltersPanel::OnDestroyed() {
    if (_isInitialized) SettingsStore::SetEPostersFilter(_currentFilter);
}

void EPosterFiltersPanel::BindControls() {
    const auto publish = [this](auto) { UpdateFilter(_currentFilter.Folders); };
    for (engine::Toggle* source : {_somavista.Get(), _user.Get()})
        source->OnValueChanged.Add(this, [this](bool isOn) {
            // Only the toggle that goes on counts, so that a change from one source to the other
            // is handled once.
            if (isOn) ChooseSource();
        });
    _onlyFavorites->OnValueChanged.Add(this, publish);
    _dateSort->OnValueChanged.Add(this, publish);
    _nameSort->OnValueChanged.Add(this, publish);
    _languageDropdown->OnValueChanged.Add(this, publish);
    // A choice keeps the levels down to its own and drops those below: at level 1,
    // ChosenFolders(2) takes levels 0 and 1.
    for (std::size_t level = 0; level < _folderDropdowns.size(); ++level)
        _folderDropdowns[level]->OnValueChanged.Add(this,
                                                    [this, level](int) { UpdateFilter(ChosenFolders(level + 1)); });
    BindClick(_close, this, &EPosterFiltersPanel::Close);
}

void EPosterFiltersPanel::SetUserUsedFolders(IdSet usedFolders) {
    _usedFolders = std::move(usedFolders);
    SetFilter(_currentFilter);
}

void EPosterFiltersPanel::Show() {
    if (ShowPanel()) OnShownChanged.Raise(true);
    // Also when the panel was open already, so the controls are filled afresh in either case.
    SetFilter(_currentFilter);
}

void EPosterFiltersPanel::Close() {
    if (ClosePanel()) OnShownChanged.Raise(false);
}

void EPosterFiltersPanel::SetFilter(Filter filter) {
    // The two sources come first, since ShowSorts and ShowFolders read these toggles to learn
    // which source applies.
    _user->SetIsOnSilently(filter.User);
    _somavista->SetIsOnSilently(filter.Somavista);
    _onlyFavorites->SetIsOnSilently(filter.OnlyFavorites);
    ShowSorts(filter.ByDate, filter.ByName);
    _languageDropdown->SetOptions(EPosterTexts::LanguageOptions());
    _languageDropdown->SetValueSilently(EPosterTexts::OptionOfLanguage(filter.Language));

    // Read back from the drop-down, so the filter holds what is really shown. Option 0 gives -1,
    // which is any language; option 3 gives 2.
    filter.Language = _languageDropdown->Value() - 1;
    filter.Folders = ShowFolders(filter.Folders);
    _currentFilter = std::move(filter);
}

void EPosterFiltersPanel::ChooseSource() {
    // Before UpdateFilter, which reads the order from these controls. The folders are emptied
    // because the other source has a tree of its own.
    ShowSorts(SortType::Desc, SortType::None);
    UpdateFilter({});
}

// The collection has an order of its own.
void EPosterFiltersPanel::ShowSorts(SortType byDate, SortType byName) {
    const bool isSorted = !_somavista->IsOn();
    ShowSort(*_dateSort, isSorted ? byDate : SortType::None, _user->IsOn());
    ShowSort(*_nameSort, isSorted ? byName : SortType::None, _user->IsOn());
}

FolderList EPosterFiltersPanel::ShowFolders(const FolderList& path) {
    // One used folder in the whole branch is enough to keep it, so the way down to a used folder
    // stays open.
    const auto isUnused = [this](const BookmarkStructureFolder& folder) {
        return std::ranges::none_of(SearchFoldersRecursive(folder),
                                    [&](const auto& id) { return _usedFolders.contains(id); });
    };
    FolderList shown;
    FolderList folders = _user->IsOn() ? UserFolders() : CodeUtils::FolderStructure();
    // The size of _offered serves as the level in the loop, so it must start empty.
    _offered.clear();
    for (const auto& dropdown : _folderDropdowns) {
        const std::size_t level = _offered.size();
        SetUsable(*dropdown, level == 0 || !folders.empty());
        // Taking the list leaves folders empty. Unless a folder is chosen at this level, all
        // deeper levels then offer nothing but "All", and the rest of the path is dropped.
        FolderList& offered = _offered.emplace_back(std::exchange(folders, {}));
        std::erase_if(offered, isUnused);

        std::vector<std::string> options{EPosterTexts::All()};
        std::ranges::transform(offered, std::back_inserter(options), &NameOf);
        const auto chosen = level < path.size()
                                ? std::ranges::find(offered, path[level].ID, &BookmarkStructureFolder::ID)
                                : offered.end();
        dropdown->SetOptions(std::move(options));
        // Option 0 is "All", so the folder at place 2 of the offered ones is option 3.
        dropdown->SetValueSilently(chosen == offered.end() ? 0 : static_cast<int>(chosen - offered.begin()) + 1);
        if (chosen == offered.end()) continue;
        shown.push_back(*chosen);
        folders = chosen->Subfolders;
    }
    return shown;
}

FolderList EPosterFiltersPanel::ChosenFolders(std::size_t levels) const {
    FolderList path;
    // Ends at the first level that stands on "All": the values 2, 1, 0 give two folders. The
    // indices fit because _offered was filled together with the options.
    for (std::size_t level = 0; level < levels && _folderDropdowns[level]->Value() > 0; ++level)
        path.push_back(_offered[level][static_cast<std::size_t>(_folderDropdowns[level]->Value() - 1)]);
    return path;
}

void EPosterFiltersPanel::UpdateFilter(FolderList folders) {
    SetFilter({.Somavista = _somavista->IsOn(),
               .User = _user->IsOn(),
               .OnlyFavorites = _onlyFavorites->IsOn(),
               .ByDate = OrderOf(*_dateSort),
               .ByName = OrderOf(*_nameSort),
               .Folders = std::move(folders),
               .Language = _languageDropdown->Value() - 1});
    // Raised after SetFilter, so that listeners get the filter as the controls show it, and not
    // the raw request.
    OnFilterChanged.Raise(_currentFilter);
}

}  // namespace atlas
