/*
 * Defines operations that stand for several loads, for two in a row, or for an outcome known
 * beforehand. ListLoad keeps the counting and holding of GroupLoad and replaces only its result
 * and its start. The handles inside are held by the operation from Start until Destroy.
 */
#pragma once

#include "engine/assets/pending_load.h"

namespace Lib::Engine
{

// Done when all of some loads are.
class GroupLoad : public LoadOperation
{
public:
    GroupLoad(std::vector<PendingLoad<>> loads, bool releaseAllOnFailure)
        : _loads(std::move(loads)),
          _releasesAllOnFailure(releaseAllOnFailure)
    {}

    void Start();

    float Progress() const override;
    DownloadStatus Download() const override;

protected:
    void Hurry() override;
    void Destroy() override;

    // all have succeeded
    virtual std::any TakeResult() { return _loads; }

    std::vector<PendingLoad<>> _loads;

private:
    void CountDown();
    void End();

    // If set, a failure gives back two holds on each load: the group's and the starter's.
    const bool _releasesAllOnFailure;
    // Loads that have yet to call back; the one that brings it to zero runs End.
    std::size_t _unfinished = 0;
};

// The main objects of some loads as one list. It has those loads for itself.
class ListLoad final : public GroupLoad
{
public:
    // Passes false because Start gives up the starter's holds in any case, so a failure must not
    // release them again.
    ListLoad(std::vector<PendingLoad<>> loads, const ClassInfo& type, std::function<void(Object&)> perAsset)
        : GroupLoad(std::move(loads), false),
          _type(type),
          _perAsset(std::move(perAsset))
    {}

    void Start();

private:
    std::any TakeResult() override;

    // Only referred to, so the class description must outlive the load.
    const ClassInfo& _type;
    std::function<void(Object&)> _perAsset;
};

// One load, then another one that depends on it.
class ChainLoad final : public LoadOperation
{
public:
    using Next = std::function<std::shared_ptr<LoadOperation>(const PendingLoad<>&)>;

    ChainLoad(PendingLoad<> first, Next next) : _first(std::move(first)), _next(std::move(next)) {}

    void Start();

    // Both halves weigh the same, whatever their size: a finished first load and a second one at
    // 0.5 give 0.75.
    float Progress() const override { return (_first.PercentComplete() + _second.PercentComplete()) / 2; }
    DownloadStatus Download() const override;

protected:
    void Hurry() override;
    void Destroy() override;

private:
    void Follow();
    void End();

    PendingLoad<> _first;
    // Empty until the first load is done and the callback has answered.
    PendingLoad<> _second;
    // Moved out when it is called, so it runs once and what it captured is freed afterwards.
    Next _next;
};

// An operation whose outcome is fixed at construction. Start moves the value and the error out, so
// it may run only once.
class FinishedLoad final : public LoadOperation
{
public:
    FinishedLoad(LoadStatus status, std::any result, std::exception_ptr error = nullptr)
        : _outcome(status),
          _value(std::move(result)),
          _cause(std::move(error))
    {}

    void Start()
    {
        Finish(_outcome, std::move(_value), std::move(_cause));
        LeaveToHandles();
    }

private:
    LoadStatus _outcome;
    std::any _value;
    std::exception_ptr _cause;
};

}
