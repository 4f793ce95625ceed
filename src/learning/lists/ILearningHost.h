// What a learning list asks of the panel in which it stands.
#pragma once

#include <functional>

namespace atlas {

class ILearningHost {
public:
    virtual ~ILearningHost() = default;

    // Isolates the selected structure, or ends the isolation. Phones never call back: there a tap only ends it.
    virtual void ToggleIsolateSelectedObject(std::function<void()> onDeisolate = {}) = 0;
    // On phones list and body share the screen. Elsewhere these do nothing.
    virtual void SwitchView() = 0;
    virtual void LowerView() = 0;
};

}  // namespace atlas
