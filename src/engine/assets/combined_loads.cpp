/*
 * Builds one load out of others. GroupLoad counts down as its loads finish, ListLoad turns their
 * results into a list of objects, and ChainLoad lets a callback start the second load once the
 * first is done. Group and chain take their own hold on their loads in Start and give it back in
 * Destroy.
 */
#include "engine/assets/combined_loads.h"

#include "engine/assets/download_count.h"
#include "engine/base/error.h"
#include "engine/describe/type_table.h"
#include "engine/loop/guard.h"

#include <algorithm>

namespace Lib::Engine
{

void GroupLoad::Start()
{
    // The full count stands before the first callback is asked for, so that a load that is done
    // early can't bring it to zero while others are still to be added.
    _unfinished = _loads.size();
    if (_loads.empty())
        Succeed(TakeResult());
    for (auto& load : _loads)
    {
        load.Acquire();
        CallAfter(*load.Operation(), &GroupLoad::CountDown);
    }
}

void GroupLoad::CountDown()
{
    if (--_unfinished == 0)
        End();
}

void GroupLoad::End()
{
    // The first failure in the order of the list is reported, not the first in time.
    auto failed = std::ranges::find(_loads, LoadStatus::Failed, &PendingLoad<>::Status);
    if (failed == _loads.end())
    {
        Succeed(TakeResult());
        return;
    }
    Fail(failed->Error());
    if (!_releasesAllOnFailure)
        return;
    // This gives up the starter's holds, Destroy those of the group. Destroy also empties the
    // list, so a later call of it releases nothing twice.
    for (auto& load : _loads)
        load.Release();
    Destroy();
}

void GroupLoad::Destroy()
{
    for (auto& load : std::exchange(_loads, {}))
        if (load.IsValid())
            load.Release();
}

void GroupLoad::Hurry()
{
    // Goes over a copy, because the last wait may lead to End, which can empty the list.
    for (auto& load : std::vector(_loads))
        if (load.IsValid())
            load.WaitForCompletion();
}

float GroupLoad::Progress() const
{
    float sum = 0;
    for (auto& load : _loads)
        sum += load.PercentComplete();
    // The maximum avoids dividing by zero for an empty group. Loads at 1 and 0.5 give 0.75.
    return sum / static_cast<float>(std::max<std::size_t>(1, _loads.size()));
}

DownloadStatus GroupLoad::Download() const
{
    const DownloadCount count;
    DownloadStatus sum{.IsDone = true};
    for (auto& load : _loads)
        sum += load.GetDownloadStatus();
    return sum;
}

void ListLoad::Start()
{
    GroupLoad::Start();
    // The group has just taken a second hold on each load. Giving up the starter's leaves one,
    // which Destroy returns.
    for (auto& load : _loads)
        load.Release();
}

std::any ListLoad::TakeResult()
{
    std::vector<Object*> objects;
    // Objects that are missing or of another class are left out, so the list can be shorter than
    // the loads.
    for (auto& load : _loads)
        if (auto* object = load.Result(); object && TypeOf(*object).Is(_type))
            objects.push_back(object);
    if (_perAsset)
        for (auto* object : objects)
            Guard(object, [&] { _perAsset(*object); });
    return objects;
}

void ChainLoad::Start()
{
    _first.Acquire();
    CallAfter(*_first.Operation(), &ChainLoad::Follow);
}

void ChainLoad::Follow()
{
    try
    {
        _second = PendingLoad<>(std::exchange(_next, {})(_first));
        if (!_second.IsValid())
            throw InvalidOperationError("The load that shall follow another one was released before.");
        // What is there already belongs to the chain from now on, also if it is released in the next moment.
        if (_second.IsDone())
            End();
        else
            CallAfter(*_second.Operation(), &ChainLoad::End);
    }
    catch (...)
    {
        Fail(std::current_exception());
    }
}

void ChainLoad::End()
{
    auto& second = *_second.Operation();
    Finish(second.Status(), second.Result(), second.Failure());
}

DownloadStatus ChainLoad::Download() const
{
    const DownloadCount count;
    auto sum = _first.GetDownloadStatus();
    sum += _second.GetDownloadStatus();
    return sum;
}

void ChainLoad::Hurry()
{
    _first.WaitForCompletion();
    // Waiting for the first load can run Follow, which sets the second one and may already finish
    // the chain.
    if (!IsDone() && _second.IsValid())
        _second.WaitForCompletion();
}

void ChainLoad::Destroy()
{
    if (_second.IsValid())
        _second.Release();
    _first.Release();
}

}
