// What every panel does to its widgets. Those that a layout does not have are null, and skipped.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

// The button's only listener, besides those of the scene file, however often this is called.
void BindClick(engine::Button* button, const engine::Object* owner, std::function<void()> action);
template <class T, std::derived_from<T> Owner>
void BindClick(engine::Button* button, Owner* owner, void (T::*action)()) {
    BindClick(button, owner, [owner, action] { (owner->*action)(); });
}

void SetActive(engine::Node* node, bool isActive);
void SetActive(const engine::Component* widget, bool isActive);  // its node
// The look of a button that is switched on; for one that cannot act now there is `ButtonDecorator::Enable`.
void SetMarked(const engine::Component* button, bool isMarked);

void SetText(engine::Label* label, std::string_view text);
// The text of this key, also after the language has changed.
void SetTextKey(engine::Label* label, std::string_view key);

}  // namespace atlas
