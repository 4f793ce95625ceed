/*
 * Carries what describes an ePoster between a form and a Bookmark. CreateNew and Edit both pass
 * through Open, which resets the state, and Fill, which writes the controls and then records them
 * twice: as a Bookmark, to tell field by field what changed, and as text, to tell whether anything
 * did. Save adds a typed folder first, then hands a new poster or the changed fields to
 * EPosterWork, whose callback announces the result and closes the panel. The folder dropdown knows
 * positions alone, so _folderOfOption is rebuilt along with its options.
 */
#include "bookmarks/editing/EPosterEditPanel.h"

#include "body/model/BodyModelManager.h"
#include "bookmarks/editing/PreviewFrame.h"
#include "bookmarks/editing/PreviewView.h"
#include "bookmarks/editing/ScreenshotMaker.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/work/EPosterTexts.h"
#include "bookmarks/work/EPosterWork.h"
#include "common/GlobalState.h"
#include "common/SettingsStore.h"
#include "common/UserManager.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "ui/dialogs/UnsavedEntries.h"
#include "ui/layout/UprightPlace.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Image;
using engine::OptionalText;

REGISTER_CLASS(EPosterEditPanel);

void EPosterEditPanel::Initalize() {
    LocalizationManager::Instance().RegisterLocalizable(this);
    BindClick(_save, this, &EPosterEditPanel::Save);
    BindClick(_cancel, this, &EPosterEditPanel::Leave);
    BindClick(_delete, this, [this] {
        if (_bookmark) EPosterTexts::AskToDelete(_bookmark->name, [this] { Delete(); });
    });
    BindClick(_addUserFolder, this, &EPosterEditPanel::AddUserFolder);
    _userFolderField->OnSubmitted.Add(this, [this](const std::string&) { AddUserFolder(); });
    for (engine::InputField* field : {_nameField.Get(), _customIDField.Get()})
        field->OnValueChanged.Add(this, [this](const std::string&) { ShowWhetherItCanBeSaved(); });
    _somavista->OnValueChanged.Add(this, [this](bool) { BindFolders({}); });
    GlobalState::OnResolutionChange().Add(this, &EPosterEditPanel::UpdateOrientation);
    UnsavedEntries::AskWhenClosing(
        this, [this] { return !EPosterWork::IsUnderWay() && IsShown() && Entries() != _entriesAtStart; });
    Localize();
}

void EPosterEditPanel::Localize() {
    _languagesDropdown->SetOptions(EPosterTexts::LanguageOptions());
    // The choice is read, as a copy, before BindFolders empties the list it comes from.
    BindFolders(ChosenFolder());
}

void EPosterEditPanel::UpdateOrientation() {
    if (_elements.empty() || !_horizontalParent || !_vertilcaParent) return;
    const bool isUpright = IsScreenUpright();
    for (const auto& element : _elements) element->SetParent(isUpright ? _vertilcaParent : _horizontalParent, false);
    _horizontalParent->SetActive(!isUpright);
    _vertilcaParent->SetActive(isUpright);
}

// --- opening ---

void EPosterEditPanel::CreateNew(IdSet existingIDs) {
    Open(nullptr, std::move(existingIDs));
    Bookmark blank;
    blank.isSomavista = UserManager::IsCurrentUserAdmin();
    // Options stand one ahead of the languages: option 0 gives -1, option 3 gives 2.
    blank.language = _languagesDropdown->Value() - 1;  // as the last time
    Fill(blank);
    _image->Show(nullptr);
    _nameField->Focus();
    // One that still waits for its picture stays: a second would note the hidden panels' alpha of
    // 0 as the value to restore.
    if (!_keptSight) _keptSight = std::make_unique<KeptSight>(*_pictured);
    ScreenshotMaker::MakeScreenshot(this, [this](const Image* screen) { TakePreview(screen); });
}

void EPosterEditPanel::Edit(BookmarkPtr bookmark, IdSet existingIDs) {
    Open(std::move(bookmark), std::move(existingIDs));
    // The argument has been moved from, so the member is read; it must not be null.
    Fill(*_bookmark);
    _image->Load(*_bookmark);
}

void EPosterEditPanel::Open(BookmarkPtr bookmark, IdSet existingIDs) {
    _bookmark = std::move(bookmark);
    _existingIDs = std::move(existingIDs);
    _preview = {};
    UpdateOrientation();
    ShowPanel();
    _fieldsScroll->SetVerticalPosition(1);
    SetTextKey(_title, _bookmark ? "EPosters_Edit" : "EPosters_New");
    const bool isBuiltIn = _bookmark && _bookmark->builtIn;
    SetActive(_typeContainer, UserManager::IsCurrentUserAdmin() && !isBuiltIn);  // the ready-made ones stay there
    SetActive(_delete, _bookmark && !isBuiltIn);
    SetActive(_passingNote, isBuiltIn);
}

void EPosterEditPanel::Fill(const Bookmark& bookmark) {
    _nameField->SetText(bookmark.name.value_or(""));
    _descriptionField->SetText(bookmark.description.value_or(""));
    _customIDField->SetText(bookmark.customID.value_or(""));
    _userFolderField->SetText("");
    _favorite->SetIsOn(bookmark.favorite);
    (bookmark.isSomavista ? _somavista : _user)->SetIsOn(true);
    _languagesDropdown->SetValue(EPosterTexts::OptionOfLanguage(bookmark.language));
    // Has to follow the collection toggle, whose change handler binds the folders with none chosen
    // and would drop this one.
    BindFolders(bookmark.folderID);
    ShowWhetherItCanBeSaved();
    // Read back from the controls, not from the bookmark: a folder that the dropdown lacks reads
    // as none now and later, and so does not count as a change.
    _enteredAtStart = Entered();
    _entriesAtStart = Entries();
}

void EPosterEditPanel::Leave() {
    if (Entries() == _entriesAtStart) return Cancel();
    UnsavedEntries::AskToDiscard([this] { Cancel(); });
}

void EPosterEditPanel::Cancel() {
    if (ClosePanel()) OnCancelled.Raise();
}

void EPosterEditPanel::TakePreview(const Image* screen) {
    // Comes before the sight is released, because Take goes by what is shown and may draw the
    // scene again. Without a screen the sight is released all the same and the preview stays
    // empty.
    if (screen) _preview = PreviewFrame::Take(*screen);
    _keptSight.reset();
    if (!screen) return;
    _image->Show(
        std::make_shared<engine::Texture>(_preview, engine::TextureOptions{.wrap = engine::TextureWrap::Clamp}), true);
}

// --- saving and deleting ---

void EPosterEditPanel::Save() {
    if (!CanSave()) return;
    AddUserFolder();  // its name may have been typed and not confirmed
    const bool isNew = !_bookmark;
    const BookmarkPtr poster =
        isNew ? std::make_shared<Bookmark>(
                    Described(BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel())))
              : _bookmark;
    // Holds its own copies of the poster and of isNew, so what it announces does not depend on
    // what the panel has open by then. It does nothing once the panel is gone.
    const auto whenSaved = [=, panel = engine::Ref(this)] {
        if (!panel) return;
        panel->OnBookmarkChanged.Raise(isNew, *poster);
        panel->ClosePanel();
    };
    if (isNew)
        EPosterWork::Save(poster, _preview, whenSaved);
    else
        EPosterWork::Change(poster, Described(*poster), whenSaved);
}

// A poster may keep its own identifier: "A1" is free for the poster that has it and taken for a
// new one. An empty one is not taken, so several posters can go without.
bool EPosterEditPanel::IsIDTaken() const {
    const std::string& id = _customIDField->Text();
    const bool isItsOwn = _bookmark && _bookmark->customID == id;
    return !id.empty() && !isItsOwn && _existingIDs.contains(id);
}

bool EPosterEditPanel::CanSave() const { return !engine::Trim(_nameField->Text()).empty() && !IsIDTaken(); }

void EPosterEditPanel::ShowWhetherItCanBeSaved() {
    ButtonDecorator::Enable(_save, CanSave());
    SetTextKey(_customIDCaption, IsIDTaken() ? "EPosters_CustomIDTaken" : "EPosters_CustomID");
    _customIDCaption->Get<TextDecorator>()->SetColor(IsIDTaken() ? ThemeColor::TextError : ThemeColor::TextLight);
}

// All that the user can enter.
Bookmark EPosterEditPanel::Entered() const {
    Bookmark bookmark;
    bookmark.name = _nameField->Text();
    bookmark.description = _descriptionField->Text();
    bookmark.customID = _customIDField->Text();
    bookmark.favorite = _favorite->IsOn();
    bookmark.language = _languagesDropdown->Value() - 1;
    bookmark.isSomavista = _somavista->IsOn();
    bookmark.folderID = ChosenFolder();
    return bookmark;
}

// The folder name counts too, so one that was typed but not yet added is not dropped without a
// question.
std::string EPosterEditPanel::Entries() const { return ToBookmarkJson(Entered()) + _userFolderField->Text(); }

// What was left as it was stays as it is stored: of an ePoster from elsewhere the panel may not know everything, as a
// folder of a colleague's.
Bookmark EPosterEditPanel::Described(Bookmark bookmark) const {
    const Bookmark entered = Entered();
    // Copies a field if the poster is new or the control differs from its state at the start. If
    // just the name went from "A" to "B", the other fields keep their stored values, and an
    // identifier that was never set stays unset, as its control read "" both times.
    const auto take = [&](auto... fields) {
        ((!_bookmark || entered.*fields != _enteredAtStart.*fields ? void(bookmark.*fields = entered.*fields) : void()),
         ...);
    };
    // A field that the panel gains has to join this list, Fill and Entered, or its changes are
    // lost.
    take(&Bookmark::name, &Bookmark::description, &Bookmark::customID, &Bookmark::favorite, &Bookmark::language,
         &Bookmark::isSomavista, &Bookmark::folderID);
    return bookmark;
}

void EPosterEditPanel::Delete() {
    if (!_bookmark) return;
    // On a false answer the panel stays open, and nothing is forgotten or announced.
    if (!EPosterTexts::TellIfFails("EPosters_DeleteFailed", [&] { BookmarkDatabase::Instance().Delete(_bookmark); }))
        return;
    EPosterPreviewLoader::Instance().Forget(_bookmark->TexturePreviewFullPath());
    ClosePanel();
    OnBookmarkChanged.Raise(false, *_bookmark);
}

// --- folders ---

void EPosterEditPanel::AddUserFolder() {
    const std::string name = engine::Trim(_userFolderField->Text());
    if (name.empty()) return;
    FolderList folders = UserFolders();
    // Case does not matter: "heart" finds "Heart" and chooses it, where a second folder would else
    // appear. Subfolders are not searched.
    auto folder = std::ranges::find(folders, engine::ToLower(name),
                                    [](const BookmarkStructureFolder& known) { return engine::ToLower(known.Name); });
    if (folder == folders.end()) {
        folder = folders.insert(folder, {engine::Random::Guid(), name});
        SettingsStore::SetUserBookmarkFolders({folders});
    }
    // Comes after the folders are stored, since BindFolders asks for them afresh. With the other
    // collection on, the folder is not among the options, so the present choice stays.
    BindFolders(_user->IsOn() ? folder->ID : ChosenFolder());
    _userFolderField->SetText("");
}

void EPosterEditPanel::BindFolders(const OptionalText& chosenID) {
    constexpr std::size_t Indent = 10;  // blanks for each level
    std::vector<std::string> options{Localized("EPosters_NoFolder")};
    // Emptied before chosenID is looked for, so chosenID must not refer to an element of this
    // list.
    _folderOfOption = {std::nullopt};
    // Adds to both lists in step, parents before their children. Folders A, with A1 inside, and B
    // give the options none, A, A1 and B, A1 behind ten blanks; the ID of B then stands at 3 and
    // selects option 3. An ID that is not found selects option 0.
    const std::function<void(const FolderList&, std::size_t)> offer = [&](const FolderList& folders,
                                                                          std::size_t level) {
        for (const BookmarkStructureFolder& folder : folders) {
            options.push_back(std::string(level * Indent, ' ') + NameOf(folder));
            _folderOfOption.emplace_back(folder.ID);
            offer(folder.Subfolders, level + 1);
        }
    };
    offer(_somavista->IsOn() ? CodeUtils::FolderStructure() : UserFolders(), 0);
    SetActive(_userFolderField->GetNode()->Parent(), !_somavista->IsOn());  // the ready-made ones are fixed

    const auto chosen = std::ranges::find(_folderOfOption, chosenID);
    _folderDropdown->SetOptions(std::move(options));
    _folderDropdown->SetValue(chosen == _folderOfOption.end() ? 0 : static_cast<int>(chosen - _folderOfOption.begin()));
}

OptionalText EPosterEditPanel::ChosenFolder() const {
    // A negative value becomes a huge one here, so the range check below turns it into no folder,
    // as it does before the first binding.
    const auto option = static_cast<std::size_t>(_folderDropdown->Value());
    return option < _folderOfOption.size() ? _folderOfOption[option] : std::nullopt;
}

}  // namespace atlas
