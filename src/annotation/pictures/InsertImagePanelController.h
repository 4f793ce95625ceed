// The picture tool: inserts an empty frame, and ends the editing when it closes.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class InsertImagePanelController : public PanelController {
public:
    static InsertImagePanelController* Instance();
    void Initialize();
    void OnCreateImageClicked();

    BOOST_DESCRIBE_CLASS(InsertImagePanelController, (PanelController), (), (), (DoneButton, NewImageButton))

protected:
    void OnClosePanel(const Callback& onFinished) override;

private:
    engine::Ref<engine::Button> DoneButton;
    engine::Ref<engine::Button> NewImageButton;
    bool _isInitialized = false;
};

}  // namespace atlas
