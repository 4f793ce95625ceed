// A value in a range, moved by pressing and dragging. The fill ends and the handle stands at the value's place within
// their parent rects.
#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/SliderTrack.h"

namespace engine {

class Slider : public Selectable, public IBeginDrag, public IDrag {
public:
    Event<float> OnValueChanged;
    float Value() const { return _value; }
    void SetValue(float value);  // clamped to the range, rounded for whole numbers
    void SetValueSilently(float value);
    float NormalizedValue() const;  // 0 to 1
    void SetNormalizedValue(float value);
    void SetRange(float min, float max);
    void SetWholeNumbers(bool whole);

    void OnEnabled() override;
    void OnPointerDown(const PointerData& data) override;
    void OnBeginDrag(const PointerData&) override {}
    void OnDrag(const PointerData& data) override;

    BOOST_DESCRIBE_CLASS(Slider, (Selectable), (OnValueChanged, SetValue), (),
                         (_minValue, _maxValue, _wholeNumbers, _value, _direction, _fill, _handle))

private:
    float Allowed(float value) const;
    bool Store(float value);
    void ShowValue();
    void MoveTo(Vector2 screenPoint);
    // What the pointer moves: the handle, or the fill where there is none.
    RectTransform* MovedPart() const { return _handle ? _handle.Get() : _fill.Get(); }

    float _minValue = 0;
    float _maxValue = 1;
    bool _wholeNumbers = false;
    float _value = 0;
    SliderDirection _direction = SliderDirection::LeftToRight;
    Ref<RectTransform> _fill;
    Ref<RectTransform> _handle;
    SliderTrack _track;
};

}  // namespace engine
