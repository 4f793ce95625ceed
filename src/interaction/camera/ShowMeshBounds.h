// Outlines the box that the camera has made room for, in lines for developers.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace atlas {

class ShowMeshBounds : public engine::Component {
public:
    // For three seconds, in the colour of the one that is enabled in the scene; without one nothing is drawn.
    static void Draw(const engine::Bounds& bounds);

    engine::Color color{0, 1, 0, 1};
    bool showsDebugLines = false;  // makes its scene a view for developers, in which these lines can be seen

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(ShowMeshBounds, (engine::Component), (color, showsDebugLines), (), ())
};

}  // namespace atlas
