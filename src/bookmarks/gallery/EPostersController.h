// The gallery of ePosters: the ready-made ones and the user's own, to be searched, opened, edited and deleted.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"
#include "bookmarks/store/FolderStructure.h"
#include "common/LocalizationManager.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class InputField;
class Label;
}  // namespace engine

namespace atlas {

class EPosterEditPanel;
class EPosterFiltersPanel;
class EPosterGrid;

class EPostersController : public PanelController, public ILocalizable {
public:
    static EPostersController* Instance();

    void Initialize();
    // "Save view": the gallery, and over it the editor with the present scene. Not while a tool is open.
    void OpenAndCreateNew();
    // Closes what lies on top: the editor, else the filters, else the gallery.
    void KeyboardShortcutsController_OnCancelInvoked();
    void ReloadData();
    void Localize() override;

    BOOST_DESCRIBE_CLASS(EPostersController, (PanelController), (), (),
                         (_editPanel, _filtersPanel, _gallery, _page, _exit, _addNew, _delete, _edit, _filter, _filters,
                          _exportCustom, _searchButton, _clearSearch, _clearDisplaySearch, _searchField, _searchPanel,
                          _searchDisplayField, _searchDisplayFull, _filterDisplay, _filterHierarchyDisplay, _emptyList,
                          _emptyText))

private:
    void BindButtons();
    void ShowBookmarks();
    void ShowGallery();
    engine::Routine CreateNewWhenBodyRests();
    void CloseBookmarks();
    void MakeRoomForFilters(bool areShown);
    void MarkFilter();

    void OpenSelected();
    void AskToDelete();
    void Delete(const BookmarkPtr& selected);
    void Export();
    void OnBookmarkChanged(bool isNew, const Bookmark& bookmark);

    void BeginSearch();
    void Search(const std::string& text);

    void UpdateSearchDisplay();
    void UpdateFilterDisplay();
    void UpdateEditButtons();

    std::string _search;            // what the list was searched for
    bool _wasOpenedToSave = false;  // the scene, and nothing was saved yet
    bool _areFiltersOpen = false;

    engine::Ref<EPosterEditPanel> _editPanel;
    engine::Ref<EPosterFiltersPanel> _filtersPanel;
    engine::Ref<EPosterGrid> _gallery;
    engine::Ref<engine::Node> _page;  // gives way to the filters on a wide screen
    engine::Ref<engine::Button> _exit, _addNew, _delete, _edit, _filter, _filters, _exportCustom;
    // The search shows as a button, and as a panel with the field while the user types.
    engine::Ref<engine::Button> _searchButton, _clearSearch, _clearDisplaySearch;
    engine::Ref<engine::InputField> _searchField;
    engine::Ref<engine::Node> _searchPanel, _searchDisplayFull;
    engine::Ref<engine::Label> _searchDisplayField;
    engine::Ref<engine::Label> _filterDisplay;  // rich
    engine::Ref<engine::Label> _filterHierarchyDisplay;
    engine::Ref<engine::Node> _emptyList;
    engine::Ref<engine::Label> _emptyText;
};

}  // namespace atlas
