/*
 * Chooses which page of the info panel is shown for the first selected object, and keeps that
 * choice across selections, isolation and closing. Show settles the page for a new selection and
 * passes it to Select, which also serves the tabs; from there SwitchTo hides the old page and
 * ShowCurrentPage fills the new one. _currentInfoType is shared by nearly all steps. Two readings
 * are remembered beside it: _interrupted for a closed panel that may resume, and _behindIsolation
 * for a page put aside by an isolation.
 */
#include "info/InfoPanelContentController.h"

#include "body/model/BodyModelManager.h"
#include "browsing/hierarchy/HierarchyController.h"
#include "common/UserManager.h"
#include "content/database/DataControl.h"
#include "engine/base/Log.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "parts/attachments/IOController.h"
#include "selection/SelectPanelController.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(InfoPanelContentController);

namespace {

using enum InfoPanelContentType;

bool IsIsolationMode() { return BodyModelManager::Instance().IsIsolationMode(); }

}  // namespace

InfoPanelContentController* InfoPanelContentController::Instance() {
    return PanelOfLayout<InfoPanelContentController>();
}

ModelObjectPtr InfoPanelContentController::CurrentObject() {
    const ModelObjectList& selection = BodyModelManager::Instance().GetCurrentlySelectedObjects();
    return selection.empty() ? nullptr : selection.front();
}

// An edited part may have been the last one of its kind, or the first.
void InfoPanelContentController::OnCreated() {
    DataControl::Instance().OnRowSaved.Add(this, [this] { Delay(0, [this] { SetupActionButtons(); }); });
}

// --- a new selection ---

void InfoPanelContentController::Show(ContentPtr selectedContent, ContentListener onContentSelected,
                                      InfoPanelContentType contentType) {
    const ModelObjectPtr object = CurrentObject();
    if (!object) return Render();
    _selectedContent = std::move(selectedContent);
    // The order matters: a reading of another object is dropped first, then its page fills in for
    // Unknown, which Close leaves behind. GetContentType starts from that page, unless the caller
    // names one.
    if (!IsInterrupted(object)) _interrupted = {};
    if (_currentInfoType == Unknown) _currentInfoType = _interrupted.page;
    _currentInfoType = contentType == Unknown ? GetContentType(*object) : contentType;
    // Puts this controller between the hierarchy page and the caller, so that _selectedContent and
    // the action buttons follow a choice made there.
    if (auto* hierarchy = dynamic_cast<HierarchyController*>(GetController(Hierarchy)))
        hierarchy->OnAbstractObjectContentSelected = [this, onContentSelected](const ContentPtr& content) {
            OnAbstractObjectContentSelected(content, onContentSelected);
        };
    // May still change the page, so it must run before the others are hidden and this one is
    // selected.
    FollowIsolation(object);
    HideAll(_currentInfoType);
    Select(_currentInfoType, true, nullptr, false);
}

// An isolation puts the pages of the whole body aside, and its end those of one structure alone.
void InfoPanelContentController::FollowIsolation(const ModelObjectPtr& object) {
    if (IsIsolationMode()) {
        if (!NeedsWholeBody(_currentInfoType)) return;
        // Remembered together with the object, because the page returns only for the same one.
        _behindIsolation = {object, _currentInfoType};
        _currentInfoType = Brief;
        return;
    }
    // Taken out whether it fits or not, so it serves one return at most. It applies only if the
    // reader is on the brief by now; a page chosen meanwhile is kept.
    const Reading behind = std::exchange(_behindIsolation, {});
    if (_currentInfoType == IO) _currentInfoType = Brief;
    if (_currentInfoType == Brief && behind.object == object) _currentInfoType = behind.page;
}

InfoPanelContentType InfoPanelContentController::GetContentType(const ModelObject& modelObject) {
    const InfoPages offered = GetAvailableInfoTypes(modelObject);
    // Also changes the member: a page this object does not offer gives way to the brief from here
    // on.
    if (std::find(offered.begin(), offered.end(), _currentInfoType) == offered.end()) _currentInfoType = Brief;
    if (modelObject.GetParentSystemType() != BodySystemsType::Skeletal) return _currentInfoType;
    // The brief would take the part away.
    if (const SkeletalPartPtr part = modelObject.SpecialTypeSkeletalHierarchyPart())
        return part->EnumCoverType() == CoverType::IO && _currentInfoType != Landmarks ? IO : Landmarks;
    // A bone that is no part itself keeps the landmarks only in isolation.
    return _currentInfoType == Landmarks && !IsIsolationMode() ? Brief : _currentInfoType;
}

void InfoPanelContentController::OnAbstractObjectContentSelected(const ContentPtr& content,
                                                                 const ContentListener& onContentSelected) {
    _selectedContent = content;
    _actionButtons->RenderSkeletalActionButtons(_currentInfoType, CurrentCoverType(), content != nullptr);
    if (onContentSelected) onContentSelected(content);
}

// --- from page to page ---

void InfoPanelContentController::Select(InfoPanelContentType contentType, bool forceToRender,
                                        Callback onCompletionFinished, bool clickedByUser) {
    engine::LogInfo(
        engine::Format(" Clicked on info panel select: {0} {1}", engine::EnumName(contentType), forceToRender));
    // A click on the open tab folds it. For the brief this is remembered: the click sets the
    // switch to false, and later selections that arrive at the brief show NothingSelected until
    // the user clicks its tab again.
    const bool isOpenTab = clickedByUser && contentType == _currentInfoType;
    if (contentType == Brief && clickedByUser) _isBriefSwitchOn = !isOpenTab;
    const bool folds = isOpenTab || (contentType == Brief && !_isBriefSwitchOn);
    SwitchTo(folds ? NothingSelected : contentType);
    // The page type is already set at this point, so a later Show finds it in _currentInfoType.
    // Filling the page is left out here.
    if (BeginIsolation()) return;
    ShowCurrentPage(std::move(onCompletionFinished));
    Render();
}

void InfoPanelContentController::SwitchTo(InfoPanelContentType contentType) {
    // Staying on the page keeps what lies behind the isolation; a real change gives it up.
    if (contentType == _currentInfoType) return;
    Hide(_currentInfoType, true);
    _currentInfoType = contentType;
    _behindIsolation = {};
}

bool InfoPanelContentController::BeginIsolation() {
    if (!NeedsIsolation(_currentInfoType) || IsIsolationMode()) return false;
    SelectPanelController::Instance()->OnIsolateClick();
    return true;
}

void InfoPanelContentController::ShowCurrentPage(Callback onCompletionFinished) {
    const ModelObjectPtr object = CurrentObject();
    IControllerContentPanel* page = GetActiveController();
    _shownObject = object;
    // A copy of the row: the page may have another one picked while it is filled.
    Reading before = std::exchange(_interrupted, {});
    if (before.page != _currentInfoType) before = {};  // it has ended with an isolation
    // The remembered area goes before the selected content. The content is passed as a copy, as
    // the member is still needed for the buttons below.
    if (object && page)
        page->Show(object, before.area ? before.area : ContentPtr(_selectedContent), std::move(onCompletionFinished));
    const bool hasKind = object && before.page == Landmarks;
    // Brings back the kind of parts that was shown at the interruption, but not if the object is a
    // part itself.
    if (hasKind && before.kind != CurrentCoverType() && !object->SpecialTypeSkeletalHierarchyPart())
        PartsPage()->SwitchCoverType(before.kind);
    // Comes after the page is filled, since the buttons read the cover type from it.
    SetupActionButtons();
    OnPageShown.Raise();
}

// --- parts of bones ---

void InfoPanelContentController::Select(const PartOnSide& picked, bool isClickedByUser) {
    // Holds the pick by value, because it may run later, when the parts page reports that it is
    // filled.
    const auto passOn = [this, picked, isClickedByUser] {
        if (IControllerContentPanel* page = GetActiveController()) page->Select(picked, isClickedByUser);
    };
    if (!MustOpenPartsPageFor(picked.part)) return passOn();
    // SwitchTo would not do here: it returns at once if the landmarks are already open, but with
    // another kind they must be closed and shown again.
    Hide(_currentInfoType, true);
    _currentInfoType = Landmarks;
    PartsPage()->Show(CurrentObject(), picked.part, [this, passOn] {
        passOn();
        SetupActionButtons();
    });
}

bool InfoPanelContentController::MustOpenPartsPageFor(const SkeletalPartPtr& part) const {
    // In these cases the pick goes to the page that is open, if there is one.
    if (!part || _currentInfoType == IO || !PartsPage() || !CurrentObject()) return false;
    return _currentInfoType != Landmarks || !SkeletalPartPick::IsCurrentCoverTypeShowing(*part, CurrentCoverType());
}

CoverType InfoPanelContentController::CurrentCoverType() const {
    return PartsPage() ? PartsPage()->CurrentCoverType() : CoverType::All;
}

void InfoPanelContentController::SwitchCoverType(CoverType coverType) {
    if (PartsPage()) PartsPage()->SwitchCoverType(coverType);
    _actionButtons->RenderSkeletalActionButtons(_currentInfoType, coverType, _selectedContent != nullptr);
}

// --- the tabs ---

void InfoPanelContentController::SetupActionButtons() {
    const ModelObjectPtr object = CurrentObject();
    if (!object) return;
    _actionButtons->Setup(
        *object, PagesWithTabs(*object), [this](InfoPanelContentType page) { Select(page, true, nullptr, true); },
        [this](CoverType coverType) { SwitchCoverType(coverType); });
    _actionButtons->RenderSkeletalActionButtons(_currentInfoType, CurrentCoverType(), _selectedContent != nullptr);
}

InfoPages InfoPanelContentController::PagesWithTabs(const ModelObject& modelObject) const {
    InfoPages pages = GetAvailableInfoTypes(modelObject);
    std::erase_if(pages, [this](InfoPanelContentType page) {
        // A tab needs a page in the layout, and the pivot page also an administrator.
        return !GetController(page) || (page == PivotSelect && !UserManager::IsCurrentUserAdmin());
    });
    return pages;
}

// --- finding and closing pages ---

engine::Node* InfoPanelContentController::NodeOfPage(InfoPanelContentType contentType) const {
    // The nodes bear the names of the enum values, so renaming one without the other loses the
    // page.
    return _pages->Find(engine::EnumName(contentType));
}

IControllerContentPanel* InfoPanelContentController::GetController(InfoPanelContentType contentType) const {
    if (contentType == Unknown) {
        engine::LogInfo(engine::Format("Trying to HIDE not-supported content type in Info Panel!: {0}",
                                       engine::EnumName(contentType)));
        return nullptr;
    }
    // Looked up at the first use and then kept. A page that was not found leaves an empty entry
    // and is searched again at the next call.
    engine::Ref<IControllerContentPanel>& page = _controllers[contentType];
    if (const engine::Node* node = page ? nullptr : NodeOfPage(contentType))
        page = node->GetBelow<IControllerContentPanel>(true);
    return page;
}

ISkeletalPartsPage* InfoPanelContentController::PartsPage() const {
    return dynamic_cast<ISkeletalPartsPage*>(GetController(Landmarks));
}

void InfoPanelContentController::Render() {
    if (!CurrentObject()) HideAll(Unknown);
}

void InfoPanelContentController::Close() {
    // Must be recorded before CloseCurrent, which resets the page type to Unknown. The last value
    // notes whether the selection was already empty, which IsInterrupted judges more strictly.
    _interrupted = {_shownObject, _currentInfoType, CurrentCoverType(),
                    _currentInfoType == IO ? IOController::GetSelectedPart() : nullptr, !CurrentObject()};
    CloseCurrent(false);
}

// What has left the selection, hidden perhaps, begins anew, unless an undo brings it back.
bool InfoPanelContentController::IsInterrupted(const ModelObjectPtr& object) const {
    return _interrupted.object == object &&
           (!_interrupted.hasLeft || BodySceneActionController::Instance().IsWalking());
}

void InfoPanelContentController::CloseCurrent(bool deactivatePanel) {
    _selectedContent = nullptr;
    // While something is selected, the page behind an isolation survives the closing.
    if (!CurrentObject()) _behindIsolation = {};
    Hide(_currentInfoType, deactivatePanel);
    _currentInfoType = Unknown;
}

void InfoPanelContentController::Hide(InfoPanelContentType contentType, bool deactivatePanel) {
    if (IControllerContentPanel* page = GetController(contentType)) page->Close(deactivatePanel);
}

void InfoPanelContentController::HideAll(InfoPanelContentType except) {
    // Closes pages that were never shown as well, so a page's Close must bear that. Unknown has no
    // page and would only be logged.
    for (const InfoPanelContentType page : engine::EnumValues<InfoPanelContentType>())
        if (page != Unknown && page != except) Hide(page, true);
}

}  // namespace atlas
