#include "engine/base/Async.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

namespace engine {

namespace {

class Workers {
public:
    static Workers& Instance() {
        static Workers workers;
        return workers;
    }

    ~Workers() {
        for (Watched& watched : _watched) *watched.unwanted = true;
        {
            const std::lock_guard lock(_mutex);
            _isEnding = true;
            _waiting.clear();
        }
        _changed.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void Add(std::function<Background::Delivery()> work) {
        const std::lock_guard lock(_mutex);
        _waiting.push_back(std::move(work));
        if (_waiting.size() > _idle && _threads.size() < MaxThreads()) _threads.emplace_back([this] { Work(); });
        _changed.notify_all();
    }

    void Watch(std::shared_ptr<Background::Unwanted> unwanted, std::function<bool()> isWanted) {
        _watched.push_back({std::move(unwanted), std::move(isWanted)});
    }

    // Tells the long workers whose result nobody waits for. Those that are done hold their flag no longer.
    void AskWhoIsWanted() {
        std::erase_if(_watched, [](const Watched& watched) { return watched.unwanted.use_count() == 1; });
        for (Watched& watched : _watched)
            if (!watched.isWanted()) *watched.unwanted = true;
    }

    void AddDone(Background::Delivery delivery) {
        const std::lock_guard lock(_mutex);
        _done.push_back(std::move(delivery));
    }

    // In the order in which the work was done.
    std::vector<Background::Delivery> TakeDone() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_done, {});
    }

    bool WaitForDone() {
        const auto isSettled = [this] { return !_done.empty() || (_waiting.empty() && _working == 0); };
        std::unique_lock lock(_mutex);
        while (!_changed.wait_for(lock, std::chrono::milliseconds(20), isSettled)) {
            lock.unlock();
            AskWhoIsWanted();
            lock.lock();
        }
        return !_done.empty();
    }

private:
    struct Watched {
        std::shared_ptr<Background::Unwanted> unwanted;
        std::function<bool()> isWanted;
    };

    static std::size_t MaxThreads() { return std::clamp(std::thread::hardware_concurrency(), 2u, 8u); }

    void Work() {
        std::unique_lock lock(_mutex);
        for (;;) {
            ++_idle;
            _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
            --_idle;
            if (_isEnding) return;
            std::function<Background::Delivery()> work = std::move(_waiting.front());
            _waiting.pop_front();
            ++_working;
            lock.unlock();
            Background::Delivery delivery = Run(work);
            work = nullptr;
            lock.lock();
            --_working;
            _done.push_back(std::move(delivery));
            _changed.notify_all();
        }
    }

    // Workers answer for their own failures; what slips through is logged where the result would have come.
    static Background::Delivery Run(const std::function<Background::Delivery()>& work) {
        try {
            return work();
        } catch (const std::exception& error) {
            return [text = std::string(error.what())] { LogError("Background work failed: " + text); };
        } catch (...) {
            return [] { LogError("Background work failed."); };
        }
    }

    std::vector<Watched> _watched;  // the main thread's
    std::mutex _mutex;              // guards everything below
    std::condition_variable _changed;
    std::deque<std::function<Background::Delivery()>> _waiting;
    std::vector<Background::Delivery> _done;
    std::vector<std::thread> _threads;
    std::size_t _idle = 0;
    std::size_t _working = 0;
    bool _isEnding = false;
};

void Call(const std::function<void()>& function) {
    try {
        if (function) function();
    } catch (const std::exception& error) {
        LogError(std::string("The end of background work failed: ") + error.what());
    } catch (...) {
        LogError("The end of background work failed.");
    }
}

}  // namespace

void AsyncOperation::WhenDone(std::function<void()> call) {
    if (_done)
        call();
    else
        _whenDone.push_back(std::move(call));
}

void AsyncOperation::Finish(std::string error) {
    if (_done) return;
    _done = true;
    _error = std::move(error);
    for (const std::function<void()>& call : std::exchange(_whenDone, {})) Call(call);
}

void Background::Run(std::function<Delivery()> worker) { Workers::Instance().Add(std::move(worker)); }

void Background::Run(std::function<Delivery(const Unwanted&)> worker, std::function<bool()> isWanted) {
    auto unwanted = std::make_shared<Unwanted>(false);
    Workers::Instance().Watch(unwanted, std::move(isWanted));
    // The flag comes first, so that it is let go last.
    Run([unwanted = std::move(unwanted), worker = std::move(worker)] { return worker(*unwanted); });
}

void Background::DeliverNext(Delivery delivery) { Workers::Instance().AddDone(std::move(delivery)); }

void Background::Deliver() {
    Workers::Instance().AskWhoIsWanted();
    for (const Delivery& delivery : Workers::Instance().TakeDone()) Call(delivery);
}

void Background::FinishAll() {
    while (Workers::Instance().WaitForDone()) Deliver();
}

}  // namespace engine
