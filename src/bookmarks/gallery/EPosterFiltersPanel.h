// Makes the filter of the gallery: source, favourites, order, a folder level by level, and language. The filter is kept
// from one run to the next.
#pragma once

#include "bookmarks/store/FolderStructure.h"
#include "common/LocalizationManager.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Dropdown;
class Toggle;
}  // namespace engine

namespace atlas {

class ThreeStateToggle;

class EPosterFiltersPanel : public PanelController, public ILocalizable {
public:
    using Filter = EPosterFilter;

    // Only the folders in use are offered, and those above them.
    void Initalize(bool userHasOwnEPosters, IdSet usedFolders);
    void SetUserUsedFolders(IdSet usedFolders);
    void Show();
    void Close();

    const Filter& CurrentFilter() const { return _currentFilter; }
    // Puts the controls in line with it. What they cannot show of its folders and its language is dropped.
    void SetFilter(Filter filter);

    engine::Event<const Filter&> OnFilterChanged;  // by the controls
    engine::Event<bool> OnShownChanged;

    void Localize() override { SetFilter(_currentFilter); }
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(EPosterFiltersPanel, (PanelController), (), (),
                         (_somavista, _user, _onlyFavorites, _dateSort, _nameSort, _close, _languageDropdown,
                          _folderDropdowns))

private:
    void BindControls();
    void ChooseSource();
    void ShowSorts(SortType byDate, SortType byName);
    // Fills the drop-downs along the path, and returns as much of it as they offer.
    FolderList ShowFolders(const FolderList& path);
    FolderList ChosenFolders(std::size_t levels) const;
    void UpdateFilter(FolderList folders);

    Filter _currentFilter;
    bool _isInitialized = false;
    IdSet _usedFolders;
    std::vector<FolderList> _offered;  // by level; the options behind "All"

    engine::Ref<engine::Toggle> _somavista, _user, _onlyFavorites;
    engine::Ref<ThreeStateToggle> _dateSort, _nameSort;  // each with an icon below it
    engine::Ref<engine::Button> _close;
    engine::Ref<engine::Dropdown> _languageDropdown;
    std::vector<engine::Ref<engine::Dropdown>> _folderDropdowns;  // by level
};

}  // namespace atlas
