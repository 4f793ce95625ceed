/*
 * Shows, marks and wires the two rows of tabs. Setup fits a row to a structure: it decides which
 * tabs are visible and stores the listener that Press calls. Render then marks the tab of the
 * current page or kind, and in the row of pages also disables tabs that lead nowhere at the
 * moment. Render does not change which tabs are visible, so another structure needs Setup first.
 */
#include "info/actions/ActionButtons.h"

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "content/rows/ObjectContents.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalPanelActionButtons);
REGISTER_CLASS(SkeletalPartsActionButtons);

using enum InfoPanelContentType;

std::vector<ActionButton*> ActionButtons::Tabs() const {
    std::vector<ActionButton*> tabs = GetNode()->GetAllBelow<ActionButton>(true);
    // The search goes deeper than one level, so tabs that belong to a node further down are
    // dropped.
    std::erase_if(tabs, [this](const ActionButton* tab) { return tab->GetNode()->Parent() != GetNode(); });
    return tabs;
}

// --- pages ---

void SkeletalPanelActionButtons::Setup(const InfoPages& availableInfoTypes, PageListener onPageClicked) {
    // Press calls a copy of this listener, so a click that leads to another Setup can replace the
    // member while the call still runs.
    _onPageClicked = std::move(onPageClicked);
    const ModelObjectList& selection = BodyModelManager::Instance().SelectedObjects();
    const ModelObject* selected = selection.empty() ? nullptr : selection.front().get();
    for (ActionButton* tab : Tabs()) {
        const bool isAvailable = std::count(availableInfoTypes.begin(), availableInfoTypes.end(), tab->page) > 0;
        // A tab bound to a system needs the first selected structure to be of that system, even if
        // its page is available. With nothing selected, only tabs without a system can fit.
        const bool fits =
            tab->system == BodySystemsType::Unknown || (selected && selected->GetParentSystemType() == tab->system);
        SetActive(tab, isAvailable && fits);
        BindClick(tab->Button(), this, [this, tab] { Press(*tab); });
        if (tab->page == UrogenitalGroup && selected) NameUrogenitalTab(*tab, *selected);
    }
}

// The first tag says whether the organ is a urinary or a genital one.
void SkeletalPanelActionButtons::NameUrogenitalTab(ActionButton& tab, const ModelObject& selected) const {
    const auto* content = dynamic_cast<const UrogenitalObjectContent*>(selected.Texts().get());
    if (!content || content->Tags.empty()) return;
    // With the default pattern, a first tag "abc" gives "Menu_InfoPanel_ABCGroup". If that key has
    // no text, the tab keeps the key it had.
    const std::string key = engine::Format(_urogenitalButtonTextKey, engine::ToUpper(content->Tags.front()));
    if (!Localized(key).empty()) tab.SetKey(key);
}

void SkeletalPanelActionButtons::Render(InfoPanelContentType currentInfoType, bool hasContent) {
    const bool isIsolated = BodyModelManager::Instance().IsIsolationMode();
    for (const ActionButton* tab : Tabs()) {
        const bool isOutOfReach = isIsolated && NeedsWholeBody(tab->page) && tab->page != ConnectiveJoint;
        SetMarked(tab, tab->page == currentInfoType);
        // With a group chosen, Brief, PivotSelect, Hierarchy and Related stay enabled; in an
        // isolation the last two go as well. A single isolated structure keeps Landmarks, IO and
        // ConnectiveJoint besides Brief and PivotSelect.
        ButtonDecorator::Enable(tab->Button(), !isOutOfReach && !(hasContent && IsOfOneStructure(tab->page)));
    }
}

bool SkeletalPanelActionButtons::IsOfOneStructure(InfoPanelContentType page) {
    return page != Brief && page != PivotSelect && page != Hierarchy && page != Related;
}

// --- kinds of parts ---

void SkeletalPartsActionButtons::Setup(const ModelObject& bone, CoverTypeListener onCoverTypeClicked,
                                       Callback onCloseClicked) {
    _onCoverTypeClicked = std::move(onCoverTypeClicked);
    BindClick(CloseButton, this, [this, onCloseClicked] { ClosePanel(onCloseClicked); });
    for (ActionButton* tab : Tabs()) {
        // PagesOf uses the same test to offer the page, so a kind without areas on this bone has
        // no tab here.
        SetActive(tab, HasAreas(bone, tab->coverType));
        BindClick(tab->Button(), this, [this, tab] { Press(*tab); });
    }
}

void SkeletalPartsActionButtons::Render(CoverType coverType, bool) {
    for (const ActionButton* tab : Tabs()) SetMarked(tab, tab->coverType == coverType);
}

}  // namespace atlas
