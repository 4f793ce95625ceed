// Lets an arrow beside a structure swing and grow while that structure is selected.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

namespace atlas {

class AnimateArrowOnSelect : public engine::Component {
public:
    // In place of what a scene may tell: the way over one cycle, which takes a second, how long it is, and how large
    // the arrow grows.
    void SetMotion(engine::Curve swing, float length, float largestScale);

    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(AnimateArrowOnSelect, (engine::Component), (), (),
                         (_targetToAnimate, _selectedScale, _offsetCurve, _offsetScale, _scaleSpeed, _offsetSpeed,
                          _modelName))

private:
    void RunClocks(bool isSelected);

    engine::Ref<engine::Node> _targetToAnimate;  // without one, the first child, or the own node
    float _selectedScale = 2;
    engine::Curve _offsetCurve;  // over one cycle
    float _offsetScale = 0.1f;   // of the swing, in local units
    float _scaleSpeed = 4;       // cycles a second
    float _offsetSpeed = 2;
    std::string _modelName;  // without one, the name of the node

    engine::Vector3 _initialPos{0};
    float _initialScale = 1;
    float _offsetTime = 0;
    float _scaleTime = 0;
};

}  // namespace atlas
