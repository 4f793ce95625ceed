// A list that nobody sees only notes that it is out of date, and renders when it is shown.
//
//     WhenShown::Render(*_table->GetNode(), [this] { _table->Reload(true, true); });
#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace atlas {

class WhenShown : public engine::Component {
public:
    // At once while the node is active; else when it becomes so, and then only what was asked for last.
    static void Render(engine::Node& node, std::function<void()> render);

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(WhenShown, (engine::Component), (), (), ())

private:
    std::function<void()> _render;
};

}  // namespace atlas
