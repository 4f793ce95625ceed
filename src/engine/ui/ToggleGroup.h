// Toggles of which at most one is on. Inactive toggles count too.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Toggle;

class ToggleGroup final : public Component {
public:
    // Whether pressing the toggle that is on switches it off. Code may always do so.
    bool AllowsNone() const { return _allowsNone; }
    void SetAllowsNone(bool allows) { _allowsNone = allows; }
    std::vector<Toggle*> Toggles() const;
    Toggle* ActiveToggle() const;  // the one that is on, or null

    BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (), (), (_allowsNone))

private:
    bool _allowsNone = false;
};

}  // namespace engine
