// Gives a rect another place while the screen stands upright. What is left out stays as it is.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

bool IsScreenUpright();

class UprightPlace : public engine::Component {
public:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(UprightPlace, (engine::Component), (), (), (_anchorMin, _anchorMax, _size, _position))

private:
    void FollowScreen();

    // The place that the rect does not have at present; each turn of the screen exchanges the two.
    engine::Vector2 _anchorMin{engine::Infinity};
    engine::Vector2 _anchorMax{engine::Infinity};
    engine::Vector2 _size{engine::Infinity};
    engine::Vector2 _position{engine::Infinity};
    bool _isUpright = false;
};

}  // namespace atlas
