// Two older marks for the parts of a bone, which lie on the canvas in place of standing on the body. No layout has
// them.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/input/Pointer.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"

namespace atlas {

// A button with the name of a part.
class SkeletalPartLineLabelText : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Label> text;

    void Setup(const SkeletalPartHierarchy& part, std::function<void()> onClick);

    BOOST_DESCRIBE_CLASS(SkeletalPartLineLabelText, (engine::Component), (button, text), (), ())
};

// A square in the colour of a part, which is larger the nearer the part is.
class SkeletalPartPinLabel : public engine::Component,
                             public engine::IPointerClick,
                             public engine::IBeginDrag,
                             public engine::IDrag,
                             public engine::IEndDrag {
public:
    engine::Ref<engine::ImageView> image;
    engine::Ref<engine::ImageView> outline;
    float MinimumSize = 20;
    float MaximumSize = 60;
    float timeToAnimate = 0.1f;
    bool IsHighlighted = false;

    void Setup(const SkeletalPartHierarchy& part, std::function<void()> onClick);
    void SetDistance(float distance);
    void SetShown(bool isShown) { _isShown = isShown; }

    void OnUpdate() override;
    void OnPointerClick(const engine::PointerData&) override;
    void OnBeginDrag(const engine::PointerData&) override { _takesTapsFrom = engine::Infinity; }
    void OnDrag(const engine::PointerData&) override {}
    void OnEndDrag(const engine::PointerData&) override;

    BOOST_DESCRIBE_CLASS(SkeletalPartPinLabel, (engine::Component),
                         (image, outline, MinimumSize, MaximumSize, timeToAnimate), (), ())

private:
    std::function<void()> _onClick;
    bool _isShown = true;
    float _takesTapsFrom = 0;
};

}  // namespace atlas
