// The status strip: keeps clear of the panels at the side, and tells for a few seconds what the pointer does now: at
// the very first start, and whenever that changes.
#pragma once

#include "annotation/hover/HoverPanel.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
class RectTransform;
}  // namespace engine

namespace atlas {

class UIState;

class CopyrightPanel : public engine::Component {
public:
    void UpdateHoverState(HoverPanel::HoverState state);
    void OnHoverStateChanged(HoverPanel::HoverState oldState, HoverPanel::HoverState newState);

    void OnStart() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(CopyrightPanel, (engine::Component), (), (),
                         (_container, _learningOffset, _toolsOffset, _colorizeOffset, _shareOffset, _stylesOffset,
                          _epostersOffset, _defaultOffset, _hoverPanel, _hoverStatus, _hoverOnWithLabelKey, _hoverOnKey,
                          _hoverOffKey))

private:
    float OffsetFor(const UIState& state) const;
    engine::Routine DoMoveToOffset(engine::Vector2 target);
    void TellOf(HoverPanel::HoverState state);
    engine::Routine TellWhenBodyIsSeen();
    engine::Routine DoHoverCycle();
    engine::Routine DoHoverAnimate(float height);

    engine::Ref<engine::RectTransform> _container;
    // Of its right edge from the anchor, while each kind of panel is open.
    float _learningOffset = -800;
    float _toolsOffset = -500;
    float _colorizeOffset = -500;
    float _shareOffset = -60;
    float _stylesOffset = 200;
    float _epostersOffset = 816.33f;
    float _defaultOffset = -600;

    engine::Ref<engine::RectTransform> _hoverPanel;
    engine::Ref<engine::Label> _hoverStatus;  // without it nothing is told
    std::string _hoverOnWithLabelKey = "Hover_On_With_Label_Message";
    std::string _hoverOnKey = "Hover_On_Message";
    std::string _hoverOffKey = "Hover_Off_Message";

    engine::RoutineHandle _doMove;
    engine::RoutineHandle _doAnimateHover;
};

}  // namespace atlas
