/*
 * Counts the holds on a load and tells listeners and tasks of its end. Finish only notes the
 * outcome and queues the load; TellOfFinishedLoads works through that queue, while
 * WaitForCompletion tells at once. Held loads are kept alive by the shared Loads until the last
 * Release or DropLoads.
 */
#include "engine/assets/load_operation.h"

#include "engine/assets/pending_load.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/loop/guard.h"

#include <deque>
#include <unordered_set>

namespace Lib::Engine
{

namespace
{

using Operation = std::shared_ptr<LoadOperation>;

struct Loads
{
    std::unordered_set<Operation> Held; // they go on although nobody has their handle
    std::deque<Operation> ToTell;
    // Counts the calls of TellOfFinishedLoads; each load notes the value at its start.
    std::uint64_t Round = 0;
    int WaitingCallers = 0;
};

// Never destroyed: objects with static lifetime may still hold loads.
Loads& Current()
{
    static auto& loads = *new Loads;
    return loads;
}

}

float DownloadStatus::Fraction() const
{
    if (TotalBytes > 0)
        return static_cast<float>(DownloadedBytes) / static_cast<float>(TotalBytes);
    return IsDone ? 1 : 0;
}

DownloadStatus& DownloadStatus::operator+=(const DownloadStatus& other)
{
    TotalBytes += other.TotalBytes;
    DownloadedBytes += other.DownloadedBytes;
    // A default status is not done, so a sum that shall become done has to start with IsDone set.
    IsDone = IsDone && other.IsDone;
    return *this;
}

LoadOperation::LoadOperation() : _round(Current().Round) {}

void LoadOperation::Acquire()
{
    if (_holds++ == 0)
        Current().Held.insert(shared_from_this());
}

void LoadOperation::Release()
{
    // Erasing the load from Held may drop the last other reference, so this one keeps it alive to
    // the end.
    const auto self = shared_from_this();
    // The hold still counts here, so listeners can read the result. One that acquires the load
    // again keeps it: the count falls from 2 to 1 and nothing is destroyed.
    if (_holds == 1)
        for (auto& listener : std::exchange(_onDestroyed, {}))
            Guard(nullptr, [&] { listener(self); });
    if (--_holds > 0)
        return;

    Guard(nullptr, [&] { Destroy(); });
    End();
    Current().Held.erase(self);
}

void LoadOperation::End()
{
    // DropLoads comes here with holds left; setting them to 0 makes IsHeld false for whoever still
    // has the load.
    _holds = 0;
    _result.reset();
    _onCompleted.clear();
    _onDestroyed.clear();
    if (_task)
        _task->SetResult();
}

void LoadOperation::LeaveToHandles() { Current().Held.erase(shared_from_this()); }

void LoadOperation::OnCompleted(Listener listener)
{
    // A listener that comes after the end is queued too, and not called from in here.
    _onCompleted.push_back(std::move(listener));
    if (IsDone())
        TellSoon();
}

void LoadOperation::TellSoon()
{
    if (!std::exchange(_isToTell, true))
        Current().ToTell.push_back(shared_from_this());
}

void LoadOperation::Finish(LoadStatus status, std::any result, std::exception_ptr error)
{
    if (IsDone())
    {
        EngineLog::Error("A load was completed a second time; that result is ignored.");
        return;
    }
    _status = status;
    _result = std::move(result);
    _error = std::move(error);
    TellSoon();
}

void LoadOperation::Tell()
{
    // Cleared first, so that a listener added during the calls can queue the load again.
    _isToTell = false;
    if (!IsHeld())
        return;
    // all of them see the result, whoever releases it
    Acquire();
    if (_task)
        _task->SetResult();
    for (auto& listener : std::exchange(_onCompleted, {}))
        Guard(nullptr, [&] { listener(shared_from_this()); });
    Release();
}

Task<> LoadOperation::GetTask()
{
    if (IsDone())
        return FinishedTask();
    if (!_task)
        _task = std::make_unique<TaskSource<>>();
    return _task->GetTask();
}

void LoadOperation::WaitForCompletion()
{
    // The destructor lowers the count also when the wait ends with an exception.
    struct Waiting
    {
        Waiting() { ++Current().WaitingCallers; }
        ~Waiting() { --Current().WaitingCallers; }
    } waiting;

    const auto self = shared_from_this();
    while (!IsDone())
    {
        Hurry();
        if (!IsDone() && !ResourceManager::AdvanceForCaller())
            throw InvalidOperationError("This load needs further frames, so nobody can wait for it inside one.");
    }
    // The load may still stand in the queue; its turn there no longer finds the listeners told
    // here.
    Tell();
}

void TellOfFinishedLoads()
{
    auto& loads = Current();
    const auto round = ++loads.Round;
    // even an empty list would allocate, in each frame
    if (loads.ToTell.empty())
        return;
    decltype(loads.ToTell) later;
    while (!loads.ToTell.empty())
    {
        auto load = std::move(loads.ToTell.front());
        loads.ToTell.pop_front();
        // A load that a listener starts in round 7 has _round 7 and, even if done at once, is told
        // in round 8.
        if (load->_round == round)
            later.push_back(std::move(load));
        else
            load->Tell();
    }
    loads.ToTell = std::move(later);
}

void DropLoads()
{
    Current().ToTell.clear();
    // Held is emptied before the loop, so what End sets off may change the set without upsetting
    // the iteration.
    for (auto& load : std::exchange(Current().Held, {}))
        load->End();
}

bool IsCallerWaiting() { return Current().WaitingCallers > 0; }

Task<> FinishedTask()
{
    TaskSource<> source;
    source.SetResult();
    return source.GetTask();
}

void ThrowInvalidLoad() { throw InvalidOperationError("This load was released before, or there never was one."); }

}
