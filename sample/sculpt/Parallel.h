// Work shared among all cores.
#pragma once

#include <algorithm>
#include <thread>
#include <vector>

namespace sample {

// Calls `work(from, to)` for parts of 0 to `count`.
template <class F>
void InParallel(int count, F work) {
    const int workers = int(std::max(1u, std::thread::hardware_concurrency()));
    std::vector<std::jthread> threads;
    for (int w = 0; w < workers; ++w)
        threads.emplace_back([=] { work(count * w / workers, count * (w + 1) / workers); });
}

}  // namespace sample
