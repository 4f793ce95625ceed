/*
 * Runs a render call at once, or leaves it on the node for OnEnabled to run.
 */
#include "ui/lists/WhenShown.h"

namespace atlas {

REGISTER_CLASS(WhenShown);

void WhenShown::Render(engine::Node& node, std::function<void()> render) {
    auto* note = node.Get<WhenShown>();
    if (!node.ActiveInHierarchy()) {
        (note ? note : node.Add<WhenShown>())->_render = std::move(render);
        return;
    }
    if (note) note->_render = nullptr;
    render();
}

void WhenShown::OnEnabled() {
    // Emptied before the call, so that the next activation does not repeat it.
    if (const auto render = std::exchange(_render, nullptr)) render();
}

}  // namespace atlas
