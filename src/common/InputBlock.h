// Blocks the user's input for as long as it is held. However its holder ends, the block is given back exactly once.
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/scene/Object.h"

namespace engine {
class Node;
}

namespace atlas {

class GlobalState;

class InputBlock {
public:
    InputBlock() = default;
    // The comment and the caller's name show in the log. Without a model scene nothing is blocked.
    InputBlock(std::string_view comment, const engine::Node* caller);
    InputBlock(InputBlock&& other) noexcept
        : _state(std::exchange(other._state, {})),
          _comment(std::move(other._comment)),
          _caller(std::move(other._caller)) {}
    InputBlock& operator=(InputBlock&& other) noexcept;
    ~InputBlock() { Release(); }

    void Release();

private:
    engine::Ref<GlobalState> _state;
    std::string _comment;
    std::string _caller;
};

}  // namespace atlas
