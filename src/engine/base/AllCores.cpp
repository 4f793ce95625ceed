#include "engine/base/AllCores.h"

#include <atomic>
#include <exception>
#include <future>
#include <mutex>
#include <thread>

namespace engine {

void OnAllCores(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0, end = count;
    std::exception_ptr failure;
    std::mutex mutex;  // of the failure
    const auto takeTurns = [&] {
        for (std::size_t i = next++; i < end; i = next++) {
            try {
                work(i);
            } catch (...) {
                const std::lock_guard lock(mutex);
                if (i < end) end = i, failure = std::current_exception();
            }
        }
    };
    std::vector<std::future<void>> helpers;
    const std::size_t most = std::min<std::size_t>(std::max(std::thread::hardware_concurrency(), 1u), count);
    for (std::size_t i = 1; i < most; ++i) helpers.push_back(std::async(std::launch::async, takeTurns));
    takeTurns();
    for (std::future<void>& helper : helpers) helper.get();
    if (failure) std::rethrow_exception(failure);
}

}  // namespace engine
