// What lies around the picture of the orientation cube: arrows, the name of the side under the pointer, and the toggles
// that lock the turning. It shakes when somebody turns the body all the same.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class CanvasGroup;
class Label;
class RawImageView;
class Toggle;
}  // namespace engine

namespace atlas {

class ToggleExtended;

class RotationalToolUI : public engine::Component,
                         public engine::IPointerClick,
                         public engine::IPointerEnter,
                         public engine::IPointerExit {
public:
    float LockShakeDuration = 0.35f;
    // Factor on the values of the X and Y curves: at 2, a curve value of 0.5 moves the element by
    // 1.
    float LockShakeTranslateScale = 2;
    float LockShakeRotateScale = 2;
    // The three curves are read over the progress of a shake, from 0 to just below 1, whatever its
    // duration.
    engine::Curve ShakeXCurve;
    engine::Curve ShakeYCurve;
    engine::Curve ShakeRotationCurve;

    // Does nothing while a shake is running, while the component is inactive, or without an
    // element to shake.
    void Shake(float duration);

    void OnPointerClick(const engine::PointerData& data) override;
    void OnPointerEnter(const engine::PointerData&) override { _isHovering = true; }
    void OnPointerExit(const engine::PointerData&) override { _isHovering = false; }
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;

    // Lists base, public, protected and private members for code that reads them by name. The
    // runtime state at the end of the class is left out.
    BOOST_DESCRIBE_CLASS(RotationalToolUI, (engine::Component),
                         (LockShakeDuration, LockShakeTranslateScale, LockShakeRotateScale, ShakeXCurve, ShakeYCurve,
                          ShakeRotationCurve),
                         (),
                         (_target, _left, _right, _top, _bottom, _image, _label, _sides, _orbit, _lock, _center,
                          _toShake, _toggleView, _toggleViewExtended, _toggleCanvas))

private:
    void BindToggles();
    void GiveWayToPage(bool isPageOpen);
    void Center() const;
    int SideAt(engine::Vector2 screenPosition) const;  // -1 for none
    engine::Routine DoShake(float duration);

    // The rectangle in which SideAt measures the pointer.
    engine::Ref<engine::RectTransform> _target;
    engine::Ref<engine::Button> _left, _right, _top, _bottom;
    engine::Ref<engine::RawImageView> _image;
    engine::Ref<engine::Label> _label;
    // The position in the list is the side's number from the raycast, so the order must match the
    // tool's.
    std::vector<std::string> _sides;  // keys of their names
    engine::Ref<engine::Toggle> _orbit;
    engine::Ref<engine::Toggle> _lock;
    engine::Ref<engine::Button> _center;
    engine::Ref<engine::RectTransform> _toShake;
    // On means hidden.
    engine::Ref<engine::Toggle> _toggleView;
    engine::Ref<ToggleExtended> _toggleViewExtended;
    engine::Ref<engine::CanvasGroup> _toggleCanvas;

    bool _isHovering = false;
    // True while the cube is hidden on account of a page, so that closing the page takes back just
    // that.
    bool _hasGivenWay = false;
    engine::RoutineHandle _doShake;
    // Recorded by Shake together with the rotation; OnDisabled uses both only while a shake runs.
    engine::Vector2 _restPosition{0};
    engine::Quaternion _restRotation{1, 0, 0, 0};
};

}  // namespace atlas
