// Lights up the structure on which the pointer rests, and shows its name.
#pragma once

#include "body/looks/HighlightRenderer.h"
#include "engine/scene/Event.h"
#include "state/ModelObjects.h"
#include "ui/panels/PanelController.h"

namespace atlas {

class HoverLabel;

class HoverPanel : public PanelController {
public:
    enum class HoverState { HighlightLabel, Highlight, Off };
    enum class LabelState { English, Latin };

    static HoverPanel* Instance();  // null on phones

    HoverState CurrentState() const { return _currentState; }
    void SetCurrentState(HoverState state);
    void ToggleHover();
    engine::Event<HoverState, HoverState> OnHoverStateChanged;  // old and new, before the new one holds

    LabelState CurrentLabelState() const { return _currentLabelState; }
    void SetCurrentLabelState(LabelState state) { _currentLabelState = state; }
    void ToggleHoverLabelMode();

    void DisableLabel();

    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(HoverPanel, (PanelController), (), (), (_alpha, _labelBreakTime, _label))

private:
    void Rest(engine::Vector2 pointer);
    void Follow(engine::Vector2 pointer);
    bool IsOnStructure(engine::Vector2 pointer) const;  // the one that is lit
    void Pick(engine::Vector2 pointer);
    void RemoveHighlight();
    std::string NameOf(const ModelObject& structure) const;
    std::optional<engine::Vector2> GetLabelPosition(engine::Vector2 screenPosition) const;

    float _alpha = 0.3f;           // of the highlight
    float _labelBreakTime = 0.5f;  // seconds of rest between two looks
    engine::Ref<HoverLabel> _label;

    HoverState _currentState = HoverState::HighlightLabel;
    LabelState _currentLabelState = LabelState::Latin;
    float _currentbreakTime = 0;
    engine::Vector2 _previousMousePosition{5000};
    ModelObjectPtr _previousColorized;
    HighlightRenderer::Handle _highlight;
};

}  // namespace atlas
