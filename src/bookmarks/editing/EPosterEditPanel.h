// Makes an ePoster of the present scene, or changes what describes one that exists.
#pragma once

#include "bookmarks/editing/KeptSight.h"
#include "bookmarks/store/BookmarkFolder.h"
#include "bookmarks/store/FolderStructure.h"
#include "common/LocalizationManager.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Dropdown;
class InputField;
class Label;
class ScrollView;
class Toggle;
}  // namespace engine

namespace atlas {

class PreviewView;

class EPosterEditPanel : public PanelController, public ILocalizable {
public:
    void Initalize();
    // The ids are the custom identifiers that are taken.
    void CreateNew(IdSet existingIDs);
    void Edit(BookmarkPtr bookmark, IdSet existingIDs);
    // Stays open without a name, with an identifier that is taken, and when the files cannot be written.
    void Save();
    void Cancel();
    void Leave();  // asks before it drops what was entered
    void Localize() override;

    engine::Event<> OnCancelled;
    engine::Event<bool, const Bookmark&> OnBookmarkChanged;  // whether it is new; also after a delete

    BOOST_DESCRIBE_CLASS(EPosterEditPanel, (PanelController), (), (),
                         (_title, _customIDCaption, _passingNote, _save, _cancel, _delete, _addUserFolder, _favorite,
                          _somavista, _user, _typeContainer, _image, _nameField, _descriptionField, _customIDField,
                          _userFolderField, _languagesDropdown, _folderDropdown, _pictured, _fieldsScroll,
                          _horizontalParent, _vertilcaParent, _elements))

private:
    void Open(BookmarkPtr bookmark, IdSet existingIDs);
    void Fill(const Bookmark& bookmark);
    void TakePreview(const engine::Image* screen);
    bool IsIDTaken() const;
    bool CanSave() const;
    void ShowWhetherItCanBeSaved();
    Bookmark Entered() const;
    std::string Entries() const;
    Bookmark Described(Bookmark bookmark) const;
    void Delete();
    void AddUserFolder();
    void BindFolders(const engine::OptionalText& chosenID);
    engine::OptionalText ChosenFolder() const;
    void UpdateOrientation();

    BookmarkPtr _bookmark;   // null while a new one is made
    engine::Image _preview;  // of the new one; empty when the screen could not be read
    IdSet _existingIDs;
    Bookmark _enteredAtStart;
    std::string _entriesAtStart;
    std::vector<engine::OptionalText> _folderOfOption;
    std::unique_ptr<KeptSight> _keptSight;  // while the picture is taken

    engine::Ref<engine::Label> _title, _customIDCaption, _passingNote;
    engine::Ref<engine::Button> _save, _cancel, _delete, _addUserFolder;
    engine::Ref<engine::Toggle> _favorite, _somavista, _user;
    engine::Ref<engine::Node> _typeContainer;  // the choice of the collection, for administrators
    engine::Ref<PreviewView> _image;
    engine::Ref<engine::InputField> _nameField, _descriptionField, _customIDField, _userFolderField;
    engine::Ref<engine::Dropdown> _languagesDropdown, _folderDropdown;
    engine::Ref<engine::Node> _pictured;  // all of the interface that belongs into a preview
    engine::Ref<engine::ScrollView> _fieldsScroll;
    engine::Ref<engine::Node> _horizontalParent, _vertilcaParent;
    std::vector<engine::Ref<engine::Node>> _elements;  // stand in one of the two, as the screen does
};

}  // namespace atlas
