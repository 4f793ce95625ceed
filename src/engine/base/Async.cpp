/*
 * Runs work on a small pool of threads and hands each result back as a function to call on the
 * main thread. A piece gets a number, waits in a queue and is run by a worker, which puts the
 * delivery among the finished results; Deliver and FinishAll take them from there in order of
 * number. Numbers, paces and wanted flags are kept by the main thread without a lock, while the
 * queue, the results and the counters share one mutex and one condition variable. Functions from
 * callers run outside that mutex.
 */
#include "engine/base/Async.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/BackgroundPace.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

class Workers {
public:
    static Workers& Instance() {
        static Workers workers;
        return workers;
    }

    // Pieces not yet begun are dropped, and results not yet delivered go with the object. Running
    // work is told through its flag that it may stop, but it is still waited for. The joins come
    // after the lock is released, since a worker needs the mutex to store its result and to see
    // _isEnding.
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
        const std::uint64_t number = Begin();
        const std::lock_guard lock(_mutex);
        _waiting.push_back({number, std::move(work)});
        // A worker that was notified but has not woken yet still counts as idle, and its piece
        // still counts as waiting, so the two balance: with two idle workers, only a third waiting
        // piece starts a thread.
        if (_waiting.size() > _idle && _threads.size() < MaxThreads()) _threads.emplace_back([this] { Work(); });
        _changed.notify_all();
    }

    void AddDone(Background::Delivery delivery) {
        const std::uint64_t number = Begin();
        const std::lock_guard lock(_mutex);
        _done.push_back({number, std::move(delivery)});
    }

    void Watch(std::shared_ptr<Background::Unwanted> unwanted, std::function<bool()> isWanted) {
        _watched.push_back({std::move(unwanted), std::move(isWanted)});
    }

    void SetPace(std::function<int()> framesOfNext) { _framesOfNext = std::move(framesOfNext); }

    // What is done; with a pace, what is due in this frame and nothing else.
    std::vector<Background::Delivery> TakeDue() {
        std::set<std::uint64_t> later, due;
        // A piece with a pace of 3 goes to 2, then to 1, and is due on the third call.
        for (auto& [number, frames] : _framesLeft) (--frames > 0 ? later : due).insert(number);
        WaitUntil([&] {
            return std::ranges::all_of(due, [this](std::uint64_t number) {
                return std::ranges::find(_done, number, &Result::number) != _done.end();
            });
        });
        // Pieces without a pace are in neither set and pass as soon as they are done. A paced one
        // that finished early stays in _done until its frame.
        return Take([&](const Result& result) { return !later.contains(result.number); });
    }

    // Paces don't hold anything back here, but Take still removes the countdowns; otherwise a
    // later TakeDue would wait for a number that was already delivered.
    std::vector<Background::Delivery> WaitForAll() {
        WaitUntil([this] { return _waiting.empty() && _working == 0; });
        return Take([](const Result&) { return true; });
    }

private:
    struct Watched {
        std::shared_ptr<Background::Unwanted> unwanted;
        std::function<bool()> isWanted;
    };
    struct Piece {
        std::uint64_t number;
        std::function<Background::Delivery()> work;
    };
    struct Result {
        std::uint64_t number;
        Background::Delivery deliver;
    };

    // hardware_concurrency may return 0 when the number is unknown; the lower bound still gives
    // two threads.
    static std::size_t MaxThreads() { return std::clamp(std::thread::hardware_concurrency(), 2u, 8u); }

    std::uint64_t Begin() {
        if (_framesOfNext) _framesLeft[_lastNumber + 1] = _framesOfNext();
        return ++_lastNumber;
    }

    // Tells the long workers whose result nobody waits for. Those that are done hold their flag no longer.
    void AskWhoIsWanted() {
        std::erase_if(_watched, [](const Watched& watched) { return watched.unwanted.use_count() == 1; });
        for (Watched& watched : _watched)
            if (!watched.isWanted()) *watched.unwanted = true;
    }

    template <class Condition>
    void WaitUntil(Condition condition) {
        AskWhoIsWanted();
        std::unique_lock lock(_mutex);
        // Wakes every 20 ms even when nothing was finished, so that long work can be told
        // meanwhile that nobody wants it. The lock is open during the questions, so workers can go
        // on storing results.
        while (!_changed.wait_for(lock, std::chrono::milliseconds(20), condition)) {
            lock.unlock();
            AskWhoIsWanted();
            lock.lock();
        }
    }

    // In the order in which the work was begun.
    template <class Condition>
    std::vector<Background::Delivery> Take(Condition isWanted) {
        const std::lock_guard lock(_mutex);
        // What stays moves to the front, and the rest is returned. It needs sorting because pieces
        // finish in any order: results 3 and 1 are delivered as 1 and 3.
        const auto taken = std::ranges::stable_partition(_done, std::not_fn(isWanted));
        std::ranges::sort(taken, {}, &Result::number);
        std::vector<Background::Delivery> deliveries;
        for (Result& result : taken) {
            _framesLeft.erase(result.number);
            deliveries.push_back(std::move(result.deliver));
        }
        _done.erase(taken.begin(), taken.end());
        return deliveries;
    }

    void Work() {
        std::unique_lock lock(_mutex);
        for (;;) {
            ++_idle;
            _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
            --_idle;
            if (_isEnding) return;
            Piece piece = std::move(_waiting.front());
            _waiting.pop_front();
            ++_working;
            lock.unlock();
            Background::Delivery delivery = Run(piece.work);
            // Lets go of what the work captured, its flag included, before the result is announced
            // and while the lock is open.
            piece.work = nullptr;
            lock.lock();
            --_working;
            _done.push_back({piece.number, std::move(delivery)});
            // Idle workers wait on the same condition variable as the main thread, so waking just
            // one could miss the thread that waits for this result.
            _changed.notify_all();
        }
    }

    // Workers answer for their own failures; what slips through is logged where the result would have come.
    static Background::Delivery Run(const std::function<Background::Delivery()>& work) {
        try {
            return work();
        } catch (const std::exception& error) {
            // The text is copied because the exception no longer exists when the main thread calls
            // this.
            return [text = std::string(error.what())] { LogError("Background work failed: " + text); };
        } catch (...) {
            return [] { LogError("Background work failed."); };
        }
    }

    // The main thread's.
    std::vector<Watched> _watched;
    std::function<int()> _framesOfNext;
    std::map<std::uint64_t, int> _framesLeft;  // of the pieces that have a pace
    std::uint64_t _lastNumber = 0;

    std::mutex _mutex;  // guards everything below
    std::condition_variable _changed;
    std::deque<Piece> _waiting;
    std::vector<Result> _done;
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
    // State and error are set before the calls, so a callback sees the final outcome, and a
    // WhenDone inside it calls at once. The list is moved out first, so the loop doesn't depend on
    // the operation's members.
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
    for (const Delivery& delivery : Workers::Instance().TakeDue()) Call(delivery);
}

void Background::FinishAll() {
    // A delivery may begin more work, so this goes on until a round brings nothing.
    for (;;) {
        const std::vector<Delivery> deliveries = Workers::Instance().WaitForAll();
        if (deliveries.empty()) return;
        for (const Delivery& delivery : deliveries) Call(delivery);
    }
}

void SetBackgroundPace(std::function<int()> framesOfNext) { Workers::Instance().SetPace(std::move(framesOfNext)); }

}  // namespace engine
