/*
 * Carries work between threads: any thread can queue an action for the main one, and a small pool
 * runs jobs in the background. A worker calls a job's Run without holding the pool's lock, then
 * posts a closure that owns the job, so that Finish and the destructor happen in RunPostedWork.
 * The posted list and the pool each have a lock of their own.
 */
#include "engine/loop/posted_work.h"

#include "engine/base/process.h"
#include "engine/loop/guard.h"

#include <algorithm>
#include <cassert>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Lib::Engine
{
namespace
{

using Action = std::move_only_function<void()>;

struct PostedWork
{
    std::mutex Lock;
    std::condition_variable HasActions;
    std::vector<Action> Actions;

    // the other half of the pair, so that a steady frame allocates no list
    std::vector<Action> Running;
};

// Threads of libraries may post until the very end of the process.
PostedWork& Posted()
{
    [[clang::no_destroy]] static PostedWork work;
    return work;
}

class WorkerPool
{
public:
    ~WorkerPool() { Stop(); }

    void Start(std::unique_ptr<WorkerJob> job)
    {
        {
            std::lock_guard lock(_lock);
            _jobs.push_back(std::move(job));
        }
        _hasWork.notify_one();

        auto cores = static_cast<int>(std::thread::hardware_concurrency());
        // One core is left to the main thread, within one to four workers: 8 cores give 4, 2 give
        // 1, and an unknown count, reported as 0, gives 1 too.
        while (static_cast<int>(_threads.size()) < std::clamp(cores - 1, 1, 4))
            _threads.emplace_back([this] { Work(); });
    }

    void Wait()
    {
        std::unique_lock lock(_lock);
        _hasRun.wait(lock, [this] { return _jobs.empty() && _running == 0; });
    }

    void Stop()
    {
        // Outlives the lock and the joins below, so jobs that did not start are destroyed with the
        // lock free.
        std::deque<std::unique_ptr<WorkerJob>> dropped;
        {
            std::lock_guard lock(_lock);
            _isStopping = true;
            dropped.swap(_jobs);
        }
        _hasWork.notify_all();
        for (auto& thread : _threads)
            thread.join();
        _threads.clear();
        // Reset after the joins, so that a later Start can fill the pool anew.
        _isStopping = false;
    }

private:
    void Work()
    {
        std::unique_lock lock(_lock);
        while (true)
        {
            _hasWork.wait(lock, [this] { return _isStopping || !_jobs.empty(); });
            if (_isStopping)
                return;
            auto job = std::move(_jobs.front());
            _jobs.pop_front();
            ++_running;

            lock.unlock();
            job->Run();
            // Posted before the count goes down: when Wait returns, the finishes of the jobs that
            // ran are already in the list.
            PostToMain([finished = std::move(job)] { finished->Finish(); });
            lock.lock();
            --_running;
            _hasRun.notify_all();
        }
    }

    std::mutex _lock;
    std::condition_variable _hasWork;
    std::condition_variable _hasRun;
    int _running = 0;
    std::deque<std::unique_ptr<WorkerJob>> _jobs;
    std::vector<std::thread> _threads;
    bool _isStopping = false;
};

WorkerPool& Workers()
{
    static WorkerPool pool;
    return pool;
}

}

void PostToMain(Action action)
{
    auto& posted = Posted();
    std::lock_guard lock(posted.Lock);
    posted.Actions.push_back(std::move(action));
    posted.HasActions.notify_one();
}

void WaitForPostedWork(double seconds)
{
    auto& posted = Posted();
    std::unique_lock lock(posted.Lock);
    posted.HasActions.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return !posted.Actions.empty(); });
}

void RunPostedWork()
{
    auto& posted = Posted();
    {
        std::lock_guard lock(posted.Lock);
        // Running was left empty by the last call, so new posts gather in Actions while these run
        // without the lock.
        std::swap(posted.Actions, posted.Running);
    }
    // Each action is moved out for its call, so its captures end right after it and not with the
    // whole list.
    for (auto& action : posted.Running)
        Guard(nullptr, std::exchange(action, nullptr));
    posted.Running.clear();
}

void StartJob(std::unique_ptr<WorkerJob> job)
{
    assert(IsMainThread());
    Workers().Start(std::move(job));
}

void WaitForWorkers() { Workers().Wait(); }

void StopWorkers()
{
    Workers().Stop();

    // Declared before the lock and so destroyed after its release: a destructor that posts does
    // not block on this mutex.
    std::vector<Action> dropped;
    std::lock_guard lock(Posted().Lock);
    dropped.swap(Posted().Actions);
}

}
