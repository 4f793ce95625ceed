// Turns the keyboard into notifications, for whoever offers a shortcut. Copies the ids of the selected structures
// itself.
#pragma once

#include "common/BodySystems.h"
#include "engine/scene/Component.h"

namespace atlas {

// clang-format off
#define SHORTCUT_NOTIFICATIONS(NAME)                                                                                   \
    NAME(OnHideInvoked) NAME(OnHideOthersInvoked) NAME(OnIsolateInvoked) NAME(OnFadeInvoked) NAME(OnColorizeInvoked)    \
    NAME(OnCancelInvoked) NAME(OnLayerUp) NAME(OnLayerDown) NAME(OnMultipleOpen) NAME(OnPenOpen) NAME(OnLabelsOpen)     \
    NAME(OnUndo) NAME(OnSearchOpen) NAME(OnHoverToggle) NAME(OnHoverLabelToggle) NAME(OnEPostersOpen)                   \
    NAME(OnShortcutsOpen) NAME(OnLabelTypeToggle) NAME(OnCreateLabel) NAME(OnAutoallignLabels)                          \
    NAME(OnToolsVisibilityToggle)
// clang-format on

class KeyboardShortcutsController : public engine::Component {
public:
#define NOTIFICATION(Name) static inline engine::Event<> Name;
    SHORTCUT_NOTIFICATIONS(NOTIFICATION)
#undef NOTIFICATION
    static inline engine::Event<BodySystemsType> OnSystemOpen;

    void OnUpdate() override;
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(KeyboardShortcutsController, (engine::Component), (), (), ())
};

}  // namespace atlas
