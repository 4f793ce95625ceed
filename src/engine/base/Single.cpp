/*
 * Keeps reset functions in a list and runs them newest first until none are left.
 */
#include "engine/base/Single.h"

#include <vector>

namespace engine {

namespace {
std::vector<std::function<void()>>& Resets() {
    static std::vector<std::function<void()>> resets;
    return resets;
}
}  // namespace

void single_detail::OnReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }

void ResetSingles() {
    while (!Resets().empty()) {
        const auto reset = std::move(Resets().back());
        // Removed before it runs, so that a reset may register new ones.
        Resets().pop_back();
        reset();
    }
}

}  // namespace engine
