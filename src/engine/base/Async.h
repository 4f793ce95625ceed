// An operation that goes on in the background and hands its result to the main thread: loading, reading, downloading.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class AsyncOperation {
public:
    virtual ~AsyncOperation() = default;

    bool IsDone() const { return _done; }
    float Progress() const { return _done ? 1.0f : _progress; }
    const std::string& Error() const { return _error; }  // empty when it went well
    bool Failed() const { return !_error.empty(); }
    // On the main thread, in the frame in which the operation is done; at once when it already is.
    void WhenDone(std::function<void()> call);

protected:
    // Main thread only.
    void SetProgress(float progress) { _progress = progress; }
    void Finish(std::string error = {});

private:
    bool _done = false;
    float _progress = 0;
    std::string _error;
    std::vector<std::function<void()>> _whenDone;
};

// An operation with a result.
template <class T>
class AsyncResult : public AsyncOperation {
public:
    T TakeResult() { return std::move(_result); }
    void FinishWith(T result) {
        _result = std::move(result);
        Finish();
    }
    void Fail(std::string error) { Finish(std::move(error)); }

private:
    T _result{};
};

// Background work. The worker runs on another thread and touches nothing that the main thread does; the function it
// returns is called on the main thread, in the part of the frame for finished background work.
class Background {
public:
    using Delivery = std::function<void()>;
    static void Run(std::function<Delivery()> worker);
    // For work that may take long: its flag goes up when nobody wants the result any more. The question is asked on the
    // main thread in each frame, and while the program waits for its workers.
    using Unwanted = std::atomic<bool>;
    static void Run(std::function<Delivery(const Unwanted&)> worker, std::function<bool()> isWanted);
    // Without a worker: called with the next finished work.
    static void DeliverNext(Delivery delivery);
    static void Deliver();    // for the frame loop
    static void FinishAll();  // waits for all workers and delivers; for quitting and for tests
};

}  // namespace engine
