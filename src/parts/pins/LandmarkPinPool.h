// Pins that are not in use, first in, first out. New ones are copies of a template.
#pragma once

#include <deque>

#include "engine/scene/Component.h"

namespace atlas {

template <class T>
class LandmarkPinPool {
public:
    explicit LandmarkPinPool(engine::Node* pinTemplate) : _template(pinTemplate) {}

    T& Get() {
        std::erase_if(_available, [](const engine::Ref<T>& pin) { return !pin; });  // gone with their bone
        if (_available.empty()) Add(*engine::Node::Copy(_template, _template->Parent())->template Get<T>(), false);
        T& pin = *_available.front();
        _available.pop_front();
        pin.GetNode()->SetActive(true);
        return pin;
    }
    void Add(T& pin, bool deactivate) {
        if (deactivate) pin.GetNode()->SetActive(false);
        pin.GetNode()->SetParent(_template->Parent(), false);
        _available.emplace_back(&pin);
    }

    int Count() const { return static_cast<int>(_available.size()); }
    auto begin() const { return _available.begin(); }
    auto end() const { return _available.end(); }

private:
    engine::Ref<engine::Node> _template;
    std::deque<engine::Ref<T>> _available;
};

}  // namespace atlas
