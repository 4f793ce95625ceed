/*
 * Matches the target to IsOn at each transition and each update.
 */
#include "ui/widgets/ImprovedToggle.h"

namespace atlas {

REGISTER_CLASS(ImprovedToggle);

void ImprovedToggle::OnTransition(engine::WidgetState state, bool instant) {
    Toggle::OnTransition(state, instant);
    ShowTarget();
}

}  // namespace atlas
