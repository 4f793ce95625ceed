// Hears clicks and drags on its node for others, who add their handlers at run time. Kinds without a handler go on to
// the nodes above, as if the trigger were not there.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace engine {

class EventTrigger final : public Component,
                           public IPointerClick,
                           public IBeginDrag,
                           public IDrag,
                           public IEndDrag,
                           public IPointerFilter {
public:
    Event<const PointerData&> OnClick;
    Event<const PointerData&> OnDragBegan;
    Event<const PointerData&> OnDragged;
    Event<const PointerData&> OnDragEnded;

    void OnPointerClick(const PointerData& data) override { OnClick.Raise(data); }
    void OnBeginDrag(const PointerData& data) override { OnDragBegan.Raise(data); }
    void OnDrag(const PointerData& data) override { OnDragged.Raise(data); }
    void OnEndDrag(const PointerData& data) override { OnDragEnded.Raise(data); }
    bool Handles(PointerEvent kind) const override;

    BOOST_DESCRIBE_CLASS(EventTrigger, (Component), (OnClick, OnDragBegan, OnDragged, OnDragEnded), (), ())
};

}  // namespace engine
