// Tools with a face, for scenes in which a model is looked at.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace atlas {

// Tunes how far a colour may lie from that of an insertion or origin, for the picture and for picking alike.
class ModifyIO : public engine::Component {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(ModifyIO, (engine::Component), (), (), (_slider, _value))

private:
    void SetTolerance(float tolerance);

    engine::Ref<engine::Slider> _slider;
    engine::Ref<engine::Label> _value;
};

// Keeps a label over its object.
class TempHoverLabel : public engine::Component {
public:
    engine::Ref<engine::Label> NameLabel;

    void OnBeforeCamera(engine::Camera& camera) override;

    BOOST_DESCRIBE_CLASS(TempHoverLabel, (engine::Component), (NameLabel), (), ())
};

}  // namespace atlas
