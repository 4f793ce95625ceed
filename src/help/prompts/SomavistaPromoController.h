// Advertises the promoted application while the state asks for that, and leads to its store page. Without such a page
// it never shows.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class SomavistaPromoController : public PanelController {
public:
    void Initialize();
    static void OpenSomavista();

    BOOST_DESCRIBE_CLASS(SomavistaPromoController, (PanelController), (), (),
                         (_noButton, _androidStoreButton, _iosStoreButton))

private:
    engine::Ref<engine::Button> _noButton;
    engine::Ref<engine::Button> _androidStoreButton;
    engine::Ref<engine::Button> _iosStoreButton;
};

}  // namespace atlas
