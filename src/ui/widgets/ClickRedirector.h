// A click on one button clicks another one, too.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

class ClickRedirector : public engine::Component {
public:
    engine::Ref<engine::Button> Target;
    engine::Ref<engine::Button> Destionation;

    void OnCreated() override {
        if (Target)
            Target->OnClick.Add(this, [this] {
                if (Destionation) Destionation->Click();
            });
    }

    BOOST_DESCRIBE_CLASS(ClickRedirector, (engine::Component), (Target, Destionation), (), ())
};

}  // namespace atlas
