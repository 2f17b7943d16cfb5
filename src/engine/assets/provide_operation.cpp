/*
 * Carries one load from its start to its end. Start waits for the dependencies, CountDown notices
 * the last of them, and Provide hands the operation to a provider in a ProvideHandle. The provider
 * answers through the handle: it may leave functions for progress, download status and waiting in
 * the operation, and it ends the load with Complete. Progress, Download and Hurry ask those
 * functions until ForgetProvider drops them.
 */
#include "engine/assets/provide_operation.h"

#include "engine/assets/download_count.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"

#include <utility>

namespace Lib::Engine
{

void ProvideOperation::Start()
{
    // Set before the loop, because a CountDown that came with the count still at 0 would wrap it
    // around and Provide would not be reached.
    _unfinished = Dependencies.size();
    for (auto& dependency : Dependencies)
        CallAfter(*dependency.Operation(), &ProvideOperation::CountDown);
    // Without dependencies nothing calls CountDown, so the provider's turn comes here.
    if (Dependencies.empty())
        Provide();
}

void ProvideOperation::CountDown()
{
    if (--_unfinished == 0)
        Provide();
}

void ProvideOperation::Provide()
{
    try
    {
        // A dependency that failed counts down like one that succeeded, so the outcome is looked
        // at here. The first failure ends the load before a provider is asked.
        for (auto& dependency : Dependencies)
            if (!dependency.HasSucceeded())
                throw Error("A content pack is missing for " + Location.InternalId + ": " +
                                (dependency.Error() ? MessageOf(dependency.Error()) : "no reason given"),
                            dependency.Error());
        const std::string id(_providerId);
        _provider = ResourceManager::FindProvider(id);
        if (!_provider)
            throw InvalidOperationError("There is no provider \"" + id + "\" for " + Location.InternalId + ".");
        _provider->Provide(ProvideHandle(std::static_pointer_cast<ProvideOperation>(shared_from_this())));
    }
    catch (...)
    {
        // An exception from the checks, the search or the provider's own Provide becomes the error
        // of this load, so waiting callers learn of it.
        Complete({}, false, std::current_exception());
    }
}

void ProvideOperation::Complete(std::any result, bool hasSucceeded, std::exception_ptr error)
{
    // The last status is taken before ForgetProvider clears the function; from then on Download
    // answers with this copy.
    if (AskDownloadStatus)
        _download = AskDownloadStatus();
    _download.IsDone = true;
    ForgetProvider();
    // released meanwhile
    if (!IsHeld())
    {
        // Finish is skipped for a load that nobody holds, and Destroy gives back a result only in
        // the state Succeeded, so the provider gets it back here.
        if (hasSucceeded && _provider)
            _provider->Release(Location, result);
        return;
    }
    Finish(hasSucceeded ? LoadStatus::Succeeded : LoadStatus::Failed, std::move(result), std::move(error));
}

// Its functions may hold this load in turn.
void ProvideOperation::ForgetProvider()
{
    AskProgress = nullptr;
    AskDownloadStatus = nullptr;
    AskToComplete = nullptr;
}

float ProvideOperation::Progress() const
{
    // The load's own part weighs as much as one dependency. With three dependencies at 1 and its
    // own part at 0.5 the result is 3.5 / 4 = 0.875. The added 1 also keeps the divisor above
    // zero.
    float sum = AskProgress ? AskProgress() : 0;
    for (auto& dependency : Dependencies)
        sum += dependency.PercentComplete();
    return sum / static_cast<float>(Dependencies.size() + 1);
}

DownloadStatus ProvideOperation::Download() const
{
    // The count lives until the sum is complete. An operation met again within it adds an empty
    // finished status, so a dependency shared by several loads isn't summed twice.
    const DownloadCount count;
    if (!count.MeetsFirstTime(_lastCount))
        return {.IsDone = true};

    auto sum = AskDownloadStatus ? AskDownloadStatus() : _download;
    for (auto& dependency : Dependencies)
        sum += dependency.GetDownloadStatus();
    return sum;
}

void ProvideOperation::Hurry()
{
    // The provider is asked after the last dependency has ended and can leave AskToComplete no
    // earlier than that, so the function is read after this loop.
    for (auto& dependency : Dependencies)
        dependency.WaitForCompletion();
    // a copy: the completion forgets it
    if (auto complete = AskToComplete; complete && !IsDone())
        complete();
}

void ProvideOperation::Destroy()
{
    // The own result goes back first, while the dependencies it may be built on are still held.
    if (Status() == LoadStatus::Succeeded)
        _provider->Release(Location, Result());
    ForgetProvider();
    // The list is emptied before the first release, so code that runs during a release finds no
    // dependencies here.
    for (auto& dependency : std::exchange(Dependencies, {}))
        dependency.Release();
}

const AssetLocation& ProvideHandle::Location() const { return _operation->Location; }

const WantedObjects& ProvideHandle::Wanted() const { return _operation->Wanted; }

std::vector<std::any> ProvideHandle::Dependencies() const
{
    // The results keep the order of the dependencies. Provide has checked that they succeeded
    // before a provider gets the handle.
    std::vector<std::any> results;
    for (auto& dependency : _operation->Dependencies)
        results.push_back(dependency.Operation()->Result());
    return results;
}

void ProvideHandle::SetProgress(std::function<float()> progress) const
{
    _operation->AskProgress = std::move(progress);
}

void ProvideHandle::SetDownloadStatus(std::function<DownloadStatus()> status) const
{
    _operation->AskDownloadStatus = std::move(status);
}

void ProvideHandle::SetWaitForCompletion(std::function<bool()> wait) const
{
    _operation->AskToComplete = std::move(wait);
}

void ProvideHandle::Complete(std::any result, bool hasSucceeded, std::exception_ptr error) const
{
    _operation->Complete(std::move(result), hasSucceeded, std::move(error));
}

}
