#include "engine/base/AllCores.h"

#include <atomic>
#include <condition_variable>
#include <exception>
#include <list>
#include <mutex>
#include <thread>

namespace engine {

namespace {

class Job {
public:
    Job(std::size_t count, const std::function<void(std::size_t)>& work) : _end(count), _work(work) {}

    void TakeTurns() {
        for (std::size_t i = _next++; i < _end; i = _next++) {
            try {
                _work(i);
            } catch (...) {
                const std::lock_guard lock(_mutex);
                if (i < _end) _end = i, _failure = std::current_exception();
            }
        }
    }
    void ThrowFailure() const {
        if (_failure) std::rethrow_exception(_failure);
    }

    int helpers = 0;  // at it now; the team's

private:
    std::atomic<std::size_t> _next = 0, _end;
    const std::function<void(std::size_t)>& _work;
    std::exception_ptr _failure;
    std::mutex _mutex;  // of the failure
};

// Threads that sleep until there is a job. Whoever brings one works at it, too, so it never waits for a free helper.
class Team {
public:
    Team() {
        for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) _threads.emplace_back([this] { Help(); });
    }
    ~Team() {
        {
            const std::lock_guard lock(_mutex);
            _isOver = true;
        }
        _hasWork.notify_all();
    }

    void Do(Job& job) {
        {
            const std::lock_guard lock(_mutex);
            _jobs.push_back(&job);
        }
        _hasWork.notify_all();
        job.TakeTurns();
        std::unique_lock lock(_mutex);
        _jobs.remove(&job);
        _isLeft.wait(lock, [&] { return job.helpers == 0; });
    }

private:
    void Help() {
        std::unique_lock lock(_mutex);
        while (true) {
            _hasWork.wait(lock, [this] { return _isOver || !_jobs.empty(); });
            if (_isOver) return;
            Job& job = *_jobs.front();
            ++job.helpers;
            lock.unlock();
            job.TakeTurns();
            lock.lock();
            _jobs.remove(&job);  // nothing is left to begin
            if (--job.helpers == 0) _isLeft.notify_all();
        }
    }

    std::mutex _mutex;  // of all that follows, and of the helpers of jobs
    std::condition_variable _hasWork, _isLeft;
    std::list<Job*> _jobs;  // with something left to begin
    bool _isOver = false;
    std::vector<std::jthread> _threads;  // end first
};

}  // namespace

void OnAllCores(std::size_t count, const std::function<void(std::size_t)>& work) {
    Job job(count, work);
    static Team team;
    if (count > 1)
        team.Do(job);
    else
        job.TakeTurns();
    job.ThrowFailure();
}

}  // namespace engine
