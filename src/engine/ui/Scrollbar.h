// Shows which part of a content is seen, and moves it. The handle's parent is the track.
#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/SliderTrack.h"

namespace engine {

class Scrollbar : public Selectable, public IBeginDrag, public IDrag {
public:
    Event<float> OnValueChanged;
    float Value() const { return _value; }  // 0 to 1
    void SetValue(float value);
    void SetValueSilently(float value);
    float HandleSize() const { return _size; }  // 0 to 1, the seen part of the whole
    void SetHandleSize(float size);
    RectTransform* Handle() const { return _handle; }

    void OnEnabled() override;
    void OnPointerDown(const PointerData& data) override;
    void OnBeginDrag(const PointerData&) override {}
    void OnDrag(const PointerData& data) override;

    BOOST_DESCRIBE_CLASS(Scrollbar, (Selectable), (OnValueChanged, SetValue), (), (_value, _size, _direction, _handle))

private:
    bool Store(float value);
    void ShowValue();
    void MoveTo(Vector2 screenPoint);

    float _value = 0;
    float _size = 0.2f;
    SliderDirection _direction = SliderDirection::BottomToTop;
    Ref<RectTransform> _handle;
    SliderTrack _track;
};

}  // namespace engine
