// A label of the loading scenes in the user's language, for which nobody waits until the content is open.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class EarlyText final : public engine::Component {
public:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(EarlyText, (engine::Component), (), (), (_key))

private:
    std::string _key;
};

}  // namespace atlas
