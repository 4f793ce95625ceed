// Joins what belongs together: the corners of one place, the triangles of one piece.
#pragma once

#include <cstdint>
#include <numeric>
#include <vector>

namespace sample {

class Groups {
public:
    explicit Groups(size_t count) : _of(count) { std::iota(_of.begin(), _of.end(), 0u); }
    // One that stands for its group.
    uint32_t Of(uint32_t i) {
        while (_of[i] != i) i = _of[i] = _of[_of[i]];
        return i;
    }
    // Whether the two were apart.
    bool Join(uint32_t a, uint32_t b) {
        a = Of(a), b = Of(b);
        _of[a] = b;
        return a != b;
    }
    long Count() {
        long count = 0;
        for (uint32_t i = 0; i < _of.size(); ++i) count += Of(i) == i;
        return count;
    }

private:
    std::vector<uint32_t> _of;
};

}  // namespace sample
