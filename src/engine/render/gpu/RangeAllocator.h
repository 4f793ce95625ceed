// Hands out ranges of a fixed length of places, first come first served, and takes them back.
#pragma once

#include <map>

namespace engine {

class RangeAllocator {
public:
    explicit RangeAllocator(int length) { _free[0] = length; }

    // The first place of the range; -1 when no gap is long enough.
    int Take(int length);
    void Give(int first, int length);

private:
    std::map<int, int> _free;  // length of each gap by its first place; neighbours are always joined
};

}  // namespace engine
