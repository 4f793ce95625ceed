// Shows one page about the selected structure, and decides which: the one that the user chose last, as long as the next
// structure has it too. Its pages are the children of one node, each named as its type; any of them may be absent.
#pragma once

#include <map>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "info/actions/SkeletalActionButtons.h"
#include "parts/ISkeletalPartsPage.h"

namespace atlas {

class InfoPanelContentController : public engine::Component {
public:
    using Callback = std::function<void()>;
    using ContentListener = std::function<void(const ContentPtr&)>;

    static InfoPanelContentController* Instance();  // the phone's or the tablet's
    static InfoPages GetAvailableInfoTypes(const ModelObject& modelObject) { return PagesOf(modelObject); }

    InfoPanelContentType CurrentInfoType() const { return _currentInfoType; }
    // The one that comes back when an isolation ends.
    InfoPanelContentType PageOfWholeBody() const {
        return _behindIsolation.object ? _behindIsolation.page : _currentInfoType;
    }
    // Off from a press on the open tab of the brief page until the next one: new selections leave the panel folded.
    bool IsBriefSwitchOn() const { return _isBriefSwitchOn; }
    engine::Event<> OnPageShown;

    // With Unknown the panel chooses the page. The listener hears of rows that are picked in the hierarchy.
    void Show(ContentPtr selectedContent, ContentListener onContentSelected, InfoPanelContentType contentType);
    virtual void Select(InfoPanelContentType contentType, bool forceToRender, Callback onCompletionFinished,
                        bool clickedByUser);
    // A part of a bone was picked; null: none.
    virtual void Select(const PartOnSide& picked, bool isClickedByUser);
    virtual void Close();
    void Render();

    // Null where the page is absent.
    IControllerContentPanel* GetController(InfoPanelContentType contentType) const;
    IControllerContentPanel* GetActiveController() const { return GetController(_currentInfoType); }
    ISkeletalPartsPage* PartsPage() const;
    engine::Node* NodeOfPage(InfoPanelContentType contentType) const;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(InfoPanelContentController, (engine::Component), (), (), (_actionButtons, _pages))

protected:
    static ModelObjectPtr CurrentObject();  // null when nothing is selected
    void OnAbstractObjectContentSelected(const ContentPtr& content, const ContentListener& onContentSelected);

    void SwitchTo(InfoPanelContentType contentType);  // closes the page before
    // For pages that need it, when none runs. The panel is shown anew once the structure stands alone.
    bool BeginIsolation();
    void ShowCurrentPage(Callback onCompletionFinished);
    bool MustOpenPartsPageFor(const SkeletalPartPtr& part) const;
    void SetupActionButtons();
    void CloseCurrent(bool deactivatePanel);
    CoverType CurrentCoverType() const;

private:
    InfoPanelContentType GetContentType(const ModelObject& modelObject);
    InfoPages PagesWithTabs(const ModelObject& modelObject) const;
    bool IsInterrupted(const ModelObjectPtr& object) const;
    void FollowIsolation(const ModelObjectPtr& object);
    void SwitchCoverType(CoverType coverType);
    void Hide(InfoPanelContentType contentType, bool deactivatePanel);
    void HideAll(InfoPanelContentType except);

    engine::Ref<SkeletalActionButtons> _actionButtons;
    engine::Ref<engine::Node> _pages;

    mutable std::map<InfoPanelContentType, engine::Ref<IControllerContentPanel>>
        _controllers;             // found at their first use
    ContentPtr _selectedContent;  // null: the structure itself
    // What was read when the panel closed. It comes back after a tool, unless something else is selected by then.
    struct Reading {
        ModelObjectPtr object;
        InfoPanelContentType page = InfoPanelContentType::Unknown;
        CoverType kind = CoverType::All;  // of the bone's parts
        SkeletalPartPtr area;
        bool hasLeft = false;  // the selection
    } _interrupted;
    Reading _behindIsolation;  // until the user chooses another page
    ModelObjectPtr _shownObject;
    InfoPanelContentType _currentInfoType = InfoPanelContentType::Brief;
    bool _isBriefSwitchOn = true;
};

}  // namespace atlas
