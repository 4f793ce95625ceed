// Tells about the companion product. Its addresses come from the settings.
#pragma once

#include "common/CodeUtils.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

namespace atlas {

class TabreloInfoModalDialog : public engine::Component {
public:
    static TabreloInfoModalDialog* Instance();  // the phone's or the tablet's

    void ShowPanel();
    void ClosePanel();
    void ClickOnImage();

    BOOST_DESCRIBE_CLASS(TabreloInfoModalDialog, (engine::Component), (ShowPanel, ClosePanel, ClickOnImage), (),
                         (_infoDialogPanelObject, _scrollRect, _imageButton, _confirmButton, _cancelButton,
                          _googlePlayButton, _appStoreButton, _buyBookButton))

private:
    void Open(engine::Button* button, CodeUtils::CompanionLink link);

    engine::Ref<engine::Node> _infoDialogPanelObject;
    engine::Ref<engine::ScrollView> _scrollRect;  // may be missing
    engine::Ref<engine::Button> _imageButton;
    engine::Ref<engine::Button> _confirmButton;
    engine::Ref<engine::Button> _cancelButton;
    engine::Ref<engine::Button> _googlePlayButton;
    engine::Ref<engine::Button> _appStoreButton;
    engine::Ref<engine::Button> _buyBookButton;
};

}  // namespace atlas
