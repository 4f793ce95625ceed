// The parts of a message with two buttons, for the panel that shows it.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace atlas {

class MessageInfoPanel : public engine::Component {
public:
    engine::Ref<engine::Node> containerPanel;
    engine::Ref<engine::Label> imageText;
    engine::Ref<engine::Label> messageText;
    engine::Ref<engine::Button> yesButton;
    engine::Ref<engine::Button> noButton;
    bool isShowingMessage = false;

    BOOST_DESCRIBE_CLASS(MessageInfoPanel, (engine::Component),
                         (containerPanel, imageText, messageText, yesButton, noButton, isShowingMessage), (), ())
};

// A row of a plain list: a button with a title.
class ScrollableListCell : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Label> titleLabel;

    BOOST_DESCRIBE_CLASS(ScrollableListCell, (engine::Component), (button, titleLabel), (), ())
};

}  // namespace atlas
