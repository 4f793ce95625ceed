// Shows the text of a key in the user's language on the label of its node, and nothing where there is none.
#pragma once

#include <string>
#include <string_view>

#include "common/LocalizationManager.h"
#include "engine/scene/Component.h"

namespace atlas {

class TextLocalizer : public engine::Component, public ILocalizable {
public:
    void Localize() override;
    void Localize(std::string_view key);

    void OnCreated() override;
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(TextLocalizer, (engine::Component), (), (), (_localizationTextKey))

private:
    std::string _localizationTextKey;
};

}  // namespace atlas
