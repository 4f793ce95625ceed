// The empty page. While it is there, the card around it is folded up to its header and its tabs.
#pragma once

#include "engine/scene/Component.h"
#include "pages/IControllerContentPanel.h"

namespace atlas {

class NothingSelectedPlaceholder : public engine::Component, public IControllerContentPanel {
public:
    void Show(const ModelObjectPtr&, const std::shared_ptr<AbstractObjectContent>&, std::function<void()>) override;
    void Close(bool deactivatePanel) override;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(NothingSelectedPlaceholder, (engine::Component), (), (), (_card, _foot, _foldedHeight))

private:
    void PutLowerEdge(float anchor, float height);

    engine::Ref<engine::Node> _card;  // as high as its zone, with its pivot at the top
    engine::Ref<engine::Node> _foot;  // what has no room in the folded card
    float _foldedHeight = 0;

    float _openHeight = 0;  // what the card adds to that of its zone
};

}  // namespace atlas
