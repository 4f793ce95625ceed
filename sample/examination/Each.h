// The same measure of many things.
#pragma once

#include "output/Faults.h"
#include "sculpt/Parallel.h"

namespace sample {

// All that `faultsOf` finds in each of them, on all cores.
template <class T, class F>
std::vector<Fault> FaultsOfEach(const std::vector<T>& all, F faultsOf) {
    std::vector<std::vector<Fault>> found(all.size());
    InParallel(int(all.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) found[i] = faultsOf(all[i]);
    });
    return Joined(found);
}

}  // namespace sample
