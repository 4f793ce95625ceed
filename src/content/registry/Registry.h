// Keeps the one registry of a kind. A new one takes the place of the old one only when it has loaded whole; old ones
// stay in memory, because others hold on to what they contain.
#pragma once

#include <memory>
#include <utility>
#include <vector>

namespace atlas {

template <class T>
class Registry {
public:
    T& Get() {
        if (!_current || _isOutdated) Load();
        return *_current;
    }
    // The next use loads a new one.
    void SetOutdated() { _isOutdated = true; }
    // What fails is thrown. Whoever asks while the registry loads gets the part that is there.
    void Load() {
        _isOutdated = false;
        auto previous = std::exchange(_current, std::make_shared<T>());
        try {
            _current->LoadFromDb();
        } catch (...) {
            _current = std::move(previous);
            throw;
        }
        if (previous) _retired.push_back(std::move(previous));
    }

private:
    std::shared_ptr<T> _current;
    std::vector<std::shared_ptr<T>> _retired;
    bool _isOutdated = false;
};

}  // namespace atlas
