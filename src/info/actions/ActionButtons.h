// The two rows of tabs: one for the pages, one for the kinds of a bone's parts. Their tabs are their children.
#pragma once

#include "info/OfferedPages.h"
#include "info/actions/ActionButton.h"
#include "ui/panels/PanelController.h"

namespace atlas {

class ActionButtons : public PanelController {
public:
    BOOST_DESCRIBE_CLASS(ActionButtons, (PanelController), (), (), ())

protected:
    std::vector<ActionButton*> Tabs() const;
};

class SkeletalPanelActionButtons : public ActionButtons {
public:
    using PageListener = std::function<void(InfoPanelContentType)>;

    void Setup(const InfoPages& availableInfoTypes, PageListener onPageClicked);
    // `hasContent`: a group of the hierarchy stands in the place of the structure.
    virtual void Render(InfoPanelContentType currentInfoType, bool hasContent);

    BOOST_DESCRIBE_CLASS(SkeletalPanelActionButtons, (ActionButtons), (), (), (_urogenitalButtonTextKey))

protected:
    virtual void Press(const ActionButton& tab) { PageListener{_onPageClicked}(tab.page); }
    // The pages of the structure itself, which a group does not have.
    static bool IsOfOneStructure(InfoPanelContentType page);

private:
    void NameUrogenitalTab(ActionButton& tab, const ModelObject& selected) const;

    std::string _urogenitalButtonTextKey = "Menu_InfoPanel_{0}Group";
    PageListener _onPageClicked;
};

class SkeletalPartsActionButtons : public ActionButtons {
public:
    using CoverTypeListener = std::function<void(CoverType)>;

    void Setup(const ModelObject& bone, CoverTypeListener onCoverTypeClicked, Callback onCloseClicked);
    virtual void Render(CoverType coverType, bool hasContent);

    BOOST_DESCRIBE_CLASS(SkeletalPartsActionButtons, (ActionButtons), (), (), (CloseButton))

protected:
    virtual void Press(const ActionButton& tab) { CoverTypeListener{_onCoverTypeClicked}(tab.coverType); }

private:
    engine::Ref<engine::Button> CloseButton;  // phones have none
    CoverTypeListener _onCoverTypeClicked;
};

}  // namespace atlas
