// What all widgets share: they can be switched off, and their look follows their state. The state's colour tints the
// target graphic.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/ui/Graphic.h"

namespace engine {

struct ColorBlock {
    Color normal = White;
    Color highlighted{0.96f, 0.96f, 0.96f};
    Color pressed{0.78f, 0.78f, 0.78f};
    Color selected{0.96f, 0.96f, 0.96f};
    Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float multiplier = 1;
    float fadeTime = 0.1f;  // seconds
    bool operator==(const ColorBlock&) const = default;
};
BOOST_DESCRIBE_STRUCT(ColorBlock, (), (normal, highlighted, pressed, selected, disabled, multiplier, fadeTime))

enum class WidgetState { Normal, Highlighted, Pressed, Selected, Disabled };
BOOST_DESCRIBE_ENUM(WidgetState, Normal, Highlighted, Pressed, Selected, Disabled)

// A widget whose navigation is "none" never becomes the selected one.
enum class Navigation { None, Automatic };
BOOST_DESCRIBE_ENUM(Navigation, None, Automatic)

class Selectable : public Component,
                   public IPointerEnter,
                   public IPointerExit,
                   public IPointerDown,
                   public IPointerUp,
                   public ISelectable {
public:
    // A widget that is not interactable, by itself or by a canvas group above, looks disabled and hears nothing of the
    // user, but still covers what lies behind.
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool IsInteractable() const;  // groups above included
    const ColorBlock& Colors() const { return _colors; }
    void SetColors(const ColorBlock& colors);
    void SetNavigation(Navigation navigation);
    // Without one, the graphic of the same node.
    Graphic* TargetGraphic() const;

    WidgetState State() const;               // the first that applies: disabled, pressed, selected, highlighted, normal
    Color ColorOf(WidgetState state) const;  // with the multiplier
    // Makes this the selected widget, as a press does.
    void Select();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerEnter(const PointerData& data) override;
    void OnPointerExit(const PointerData& data) override;
    void OnPointerDown(const PointerData& data) override;
    void OnPointerUp(const PointerData& data) override;
    bool CanBeSelected() const override;
    void OnSelected() override;
    void OnDeselected() override;

    BOOST_DESCRIBE_CLASS(Selectable, (Component), (), (),
                         (_interactable, _colors, _navigation, _targetGraphic, _takesDoubleClicks))

protected:
    // Whether a click acts.
    bool Takes(const PointerData& click) const;
    // The look changes to that of the state, over the fade time or at once.
    virtual void OnTransition(WidgetState state, bool instant);
    // Brings the look up to date.
    void Refresh(bool instant = false);

private:
    friend class CanvasGroup;

    bool _interactable = true;
    ColorBlock _colors;
    Navigation _navigation = Navigation::Automatic;
    Ref<Graphic> _targetGraphic;
    bool _takesDoubleClicks = true;  // otherwise the second click of one does nothing

    int _pointersInside = 0;
    int _pointersDown = 0;
    bool _isSelected = false;
    std::optional<WidgetState> _shownState;
};

}  // namespace engine
