/*
 * Fills the header with the names, colour and sound button of the selected structure, or of a
 * group picked in the hierarchy, and leaves the page below to contentController. Show first
 * settles what is named, in `_modelObjects`, `_selectedContent` and `_group`, then draws the
 * header and hands the content on. A picked row comes back through OnContentSelected, and a change
 * of page through OnPageShown, which redraws the header alone. The structures outlast Close, so
 * that the next Show can compare against them.
 */
#include "info/SingleSelectController.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "info/InfoPanelContentController.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/FitTwoLines.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SingleSelectController);

namespace {

// The name comes from the database, and must not lead out of the folder.
std::shared_ptr<engine::Sound> LoadPronunciation(const std::string& name) {
    const std::string path = "sound/skeletal/" + name;
    engine::LogInfo("Loading sound " + path);
    const bool staysInside = name.find("../") == std::string::npos && name.find("..\\") == std::string::npos;
    // An empty name would leave the bare folder as the path, so it gives null too, and the caller
    // goes on to its next name or plays nothing.
    return staysInside && !name.empty() ? engine::Resources::Load<engine::Sound>(path) : nullptr;
}

// Of a pair, the mirrored one.
ModelObjectPtr ObjectOf(const AbstractObjectContent& content) {
    BodyModelManager& body = BodyModelManager::Instance();
    const ModelObjectPtr mirrored = body.FindBy(content.ModelObjectId() + "_CLONED");
    return mirrored ? mirrored : body.FindBy(content.ModelObjectId());
}

// The user's own colour before that of the content.
std::optional<engine::Color> ColorOf(const ModelObject* object) {
    if (!object) return std::nullopt;
    // NullColor stands for a colour that is not set. If both are NullColor there is no result, and
    // RenderColor makes the image clear.
    for (const engine::Color color : {object->FinalColor(), object->Texts()->GetColor()})
        if (!engine::Same(color, NullColor)) return color;
    return std::nullopt;
}

}  // namespace

std::optional<InfoPanelContentType> SingleSelectController::ShownInfoPage(const ModelObjectList& selected) {
    const auto* header = PanelOfLayout<SingleSelectController>();
    if (header && header->_isShown) return header->contentController->PageOfWholeBody();
    // The same comparison as for isGroupAgain in Show, which opens the hierarchy for such a group.
    if (header && header->_group.content && header->_group.structures == selected)
        return InfoPanelContentType::Hierarchy;
    return std::nullopt;
}

void SingleSelectController::Show(const ModelObjectList& modelObjects, InfoPanelContentType contentType, bool) {
    // Close hides the node only when it gets no callback, so this empty one keeps the header in
    // sight.
    if (modelObjects.empty()) return Close([] {});
    _isShown = true;
    Subscribe();
    // Only the first structures are compared; the rest of the list may differ.
    const bool isSame = !_modelObjects.empty() && _modelObjects.front() == modelObjects.front();
    // Isolated together with others, a structure stays the one that is named.
    const bool isAmongOthers = !_modelObjects.empty() && Contains(modelObjects, _modelObjects.back());
    const bool isOneIsolated =
        BodyModelManager::Instance().IsIsolationMode() && _modelObjects.size() == 1 && isAmongOthers;
    // These flags must be read before `_selectedContent` is cleared below: a group comes back only
    // if no content was chosen until now, and isOneOfGroup needs the old content to compare.
    const bool isGroupAgain =
        !_selectedContent && !isOneIsolated && _group.content && _group.structures == modelObjects;
    // When one structure is selected out of a group that is shown, the header goes back to naming
    // the structure.
    const bool isOneOfGroup = _selectedContent && _selectedContent == _group.content && modelObjects.size() == 1;
    if (!isSame || isOneOfGroup) _selectedContent = nullptr;
    if (isGroupAgain) {
        _selectedContent = _group.content;
        contentType = InfoPanelContentType::Hierarchy;
    }
    // OnContentSelected knows the content but not its structures, so the two are joined here,
    // where the list is at hand. One structure alone makes no group.
    if (_selectedContent && modelObjects.size() > 1) _group = {_selectedContent, modelObjects};
    // With {A} shown, a new list {A, B} leaves `_modelObjects` at {A}. With {B, A} the first one
    // differs and the list is taken over, but RenderHeader names the last, which is still A.
    if (!isSame || !isAmongOthers) _modelObjects = modelObjects;
    SetVisible(true);
    Render();
    contentController->Show(
        _selectedContent, [this](const ContentPtr& content) { OnContentSelected(content); }, contentType);
}

// When the panel waits to leave with it, it stays in sight; otherwise another page takes its place.
void SingleSelectController::Close(std::function<void()> onClosed) {
    if (!onClosed) SetVisible(false);
    // A second Close in a row ends here and does not call its onClosed. The flag is already down
    // while the content closes and the callback runs.
    if (!std::exchange(_isShown, false)) return;
    contentController->Close();
    if (onClosed) onClosed();
}

void SingleSelectController::SetVisible(bool isVisible) {
    GetNode()->SetActive(isVisible);
    for (engine::Node* companion : _companions) SetActive(companion, isVisible);
}

void SingleSelectController::Subscribe() {
    // Show calls this each time; the flag keeps the listeners from being added twice.
    if (std::exchange(_isSubscribed, true)) return;
    BindClick(titleSoundButton, this, &SingleSelectController::ClickedOnTitleSound);
    contentController->OnPageShown.Add(this, &SingleSelectController::RenderHeader);
    const auto forget = [this] {
        _selectedContent = nullptr;
        _modelObjects.clear();
    };
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, [forget](const DeltaState&) {
        const UIState& state = UIStateManager::Instance().CurrentState();
        // Both must hold: while the panel is open or something is selected, the structures are
        // kept. `_group` is not cleared here, so an undo can still bring the group back under its
        // name.
        if (!state.IsSelectedPanelOpened() && !state.BodySelectionState()->IsAnythingSelected()) forget();
    });
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping& mapping) {
        _selectedContent = nullptr;
        _group = {};
        // The structures are exchanged for their successors, and those without one drop out. The
        // group is not carried over, since its list holds the replaced objects.
        for (ModelObjectPtr& object : _modelObjects) object = mapping(object);
        std::erase(_modelObjects, nullptr);
    });
}

void SingleSelectController::Select(const PartOnSide& part, bool isClickedOnBodyModel) {
    contentController->Select(part, isClickedOnBodyModel);
}

void SingleSelectController::OnContentSelected(const ContentPtr& content) {
    _selectedContent = content;
    // The former group gives way to the new content; Show fills it again when several structures
    // come with it.
    _group = {};
    Render();
}

// --- the header ---

void SingleSelectController::Render() {
    RenderHeader();
    contentController->Render();
}

void SingleSelectController::RenderHeader() {
    RenderSoundButton();
    if (_modelObjects.empty()) return RenderNames(nullptr);
    // Of a chosen group, the page of relations speaks of the first structure alone.
    const bool isOfOne = contentController->CurrentInfoType() == InfoPanelContentType::Related;
    if (_selectedContent && !isOfOne) {
        RenderNames(_selectedContent.get());
        return RenderColor(ObjectOf(*_selectedContent).get());
    }
    // The last structure is also the one that Show looks for in a new list, so the name stays when
    // others join it.
    const ModelObject* shown = (_selectedContent ? _modelObjects.front() : _modelObjects.back()).get();
    RenderNames(shown);
    RenderColor(shown);
}

void SingleSelectController::RenderNames(const IBaseContentUnit* named) {
    const std::string name = named ? named->DecoratedName() : "";
    const std::string latin = named ? named->DecoratedLatin() : "";
    // With a Latin name, the two paired labels are used. Without one, the name moves to the single
    // label and the pair is emptied; if that label is absent, the name stays in the title. Null
    // empties them.
    const bool standsAlone = latin.empty() && bodyObjectOnlyTitle;
    SetText(bodyObjectTitle, standsAlone ? "" : name);
    SetText(bodyObjectLatinTitle, latin);
    SetText(bodyObjectOnlyTitle, standsAlone ? name : "");
    if (bodyObjectTitle) FitTwoLines(*bodyObjectTitle);
}

void SingleSelectController::RenderColor(const ModelObject* shown) {
    if (!_modelObjectColor) return;
    const auto color = ColorOf(shown);
    // The intensity replaces the colour's own alpha: at 0.5 an opaque colour is drawn half
    // transparent.
    _modelObjectColor->SetColor(color ? color->WithAlpha(_modelObjectColorIntensity) : engine::Clear);
}

// --- how the name is spoken ---

const ModelObject* SingleSelectController::SpokenObject() const {
    // The size is tested first, so that front() is not called on an empty list.
    const bool isSpoken = _modelObjects.size() == 1 && HasSounds(_modelObjects.front()->GetParentSystemType());
    return isSpoken ? _modelObjects.front().get() : nullptr;
}

// Without it the names have its room.
void SingleSelectController::RenderSoundButton() {
    if (!titleSoundButton) return;
    // A group has no recording of its own, so its content takes the button away even if one
    // structure is selected.
    const bool isOffered = SpokenObject() && !_selectedContent;
    SetActive(titleSoundButton, isOffered);
    auto* names = Get<engine::LayoutGroup>();
    if (!names) return;
    engine::Padding padding = names->GetPadding();
    padding.right = isOffered ? titleSoundButton->GetNode()->Rect()->Width() : 0;
    names->SetPadding(padding);
}

void SingleSelectController::ClickedOnTitleSound() {
    engine::LogInfo("Clicked on sound button;");
    const ModelObject* object = SpokenObject();
    if (!object) return;
    // The file named after the normalized id goes first, and the one named after the Latin name is
    // the fallback.
    std::shared_ptr<engine::Sound> sound = LoadPronunciation(object->GetNormalizedObjectId());
    if (!sound) sound = LoadPronunciation(object->Texts()->Latin());
    if (!sound) return;
    _pronunciation.SetSound(std::move(sound));
    _pronunciation.Play();
}

}  // namespace atlas
