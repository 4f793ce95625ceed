// Work shared among all cores.
#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <thread>
#include <vector>

namespace sample {

// Calls `work(from, to)` for parts of 0 to `count`. They are small, as some take much longer than others.
template <class F>
void InParallel(int count, F work) {
    const int workers = int(std::max(1u, std::thread::hardware_concurrency())), parts = std::min(16 * workers, count);
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (int w = 0; w < std::min(workers, parts); ++w)
        threads.emplace_back([&] {
            for (int i; (i = next++) < parts;)
                work(int(int64_t(count) * i / parts), int(int64_t(count) * (i + 1) / parts));
        });
}

// Calls `work(i)` for each. Up to `few` are not worth other threads.
template <class F>
void ForEach(size_t count, size_t few, F work) {
    const auto some = [&](int from, int to) {
        for (int i = from; i < to; ++i) work(size_t(i));
    };
    count > few ? InParallel(int(count), some) : some(0, int(count));
}

}  // namespace sample
