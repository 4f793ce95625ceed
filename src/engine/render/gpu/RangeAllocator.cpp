/*
 * Keeps the gaps in a map ordered by their first place, so that a search begins at the lowest and
 * a returned range finds its neighbours directly beside it.
 */
#include "engine/render/gpu/RangeAllocator.h"

namespace engine {

int RangeAllocator::Take(int length) {
    if (length == 0) return 0;
    for (auto gap = _free.begin(); gap != _free.end(); ++gap) {
        const auto [first, available] = *gap;
        if (available < length) continue;
        _free.erase(gap);
        // From a gap of 10 at place 0, a range of 4 takes 0 and leaves 6 at 4.
        if (available > length) _free[first + length] = available - length;
        return first;
    }
    return -1;
}

void RangeAllocator::Give(int first, int length) {
    if (length == 0) return;
    auto gap = _free.emplace(first, length).first;
    if (const auto next = std::next(gap); next != _free.end() && next->first == first + length) {
        gap->second += next->second;
        _free.erase(next);
    }
    if (gap == _free.begin()) return;
    if (const auto previous = std::prev(gap); previous->first + previous->second == first) {
        previous->second += gap->second;
        _free.erase(gap);
    }
}

}  // namespace engine
