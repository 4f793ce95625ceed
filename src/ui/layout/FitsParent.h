// Narrows its rect while the parent is too narrow for the width that it was authored with.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class FitsParent : public engine::Component {
public:
    void OnCreated() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(FitsParent, (engine::Component), (), (), ())

private:
    float _authoredWidth = 0;
};

}  // namespace atlas
