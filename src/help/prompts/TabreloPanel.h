// Lists the companion books and applications whose links are set, and opens their pages. It is no part of the state of
// the interface.
#pragma once

#include <vector>

#include "common/CodeUtils.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

class TabreloPanel : public engine::Component {
public:
    struct Product {
        engine::Ref<engine::Button> button;
        CodeUtils::CompanionLink link{};
        BOOST_DESCRIBE_CLASS(Product, (), (button, link), (), ())
    };

    static TabreloPanel* Instance();

    bool HasProducts() const;
    void Initialize();
    void Show();
    void Close();

    BOOST_DESCRIBE_CLASS(TabreloPanel, (engine::Component), (), (), (_ui, _closeButton, _products))

private:
    engine::Ref<engine::Node> _ui;
    engine::Ref<engine::Button> _closeButton;
    std::vector<Product> _products;
};

// Lets a button open that panel.
class TabreloInfoController : public engine::Component {
public:
    void OnTabreloInfoClick();

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(TabreloInfoController, (engine::Component), (), (), (_tabreloInfoButton))

private:
    engine::Ref<engine::Button> _tabreloInfoButton;
};

}  // namespace atlas
