/*
 * Keeps what providers share in one Manager for the whole process: the providers by id, the hooks
 * for ids and requests, the frame receivers and the request queue. A queued request waits in
 * Waiting until StartRequests moves it to Running. Queue and Advance both call StartRequests, so
 * places that became free are filled in the next frame at the latest, as long as Advance is called
 * in each.
 */
#include "engine/assets/resource_manager.h"

#include "engine/loop/guard.h"

#include <chrono>
#include <deque>
#include <thread>
#include <unordered_map>

namespace Lib::Engine
{

namespace
{

struct Manager
{
    std::unordered_map<std::string, std::shared_ptr<IAssetProvider>> Providers;
    Delegate<std::string(const AssetLocation&)> IdTransform;
    std::shared_ptr<ICertificateHandler> CertificateHandler;
    Delegate<void(IQueuedRequest&)> RequestOverride;
    std::vector<Delegate<void(float)>> FrameReceivers;
    std::vector<std::shared_ptr<IQueuedRequest>> Running;
    std::deque<std::shared_ptr<WaitingRequest>> Waiting;
};

Manager& Current()
{
    // Allocated and not deleted, so it can still be used while other static objects are destroyed
    // at exit.
    static auto& manager = *new Manager;
    return manager;
}

void StartRequests()
{
    auto& manager = Current();
    // Finished requests leave first, which frees their places: with three running and one of them
    // done, one waiting request starts.
    std::erase_if(manager.Running, [](auto& request) { return request->IsDone(); });
    while (!manager.Waiting.empty() && std::ssize(manager.Running) < ResourceManager::RequestLimit)
    {
        auto next = std::move(manager.Waiting.front());
        manager.Waiting.pop_front();
        // Entered as running before Start, because Start or Started may queue another request and
        // so come back into this function, where this one must count against the limit.
        manager.Running.push_back(next->Request);
        next->IsStarted = true;
        Guard(nullptr, [&] {
            next->Request->Start();
            next->Started.Raise(*next->Request);
        });
    }
}

}

void ResourceManager::AddProvider(std::string id, std::shared_ptr<IAssetProvider> provider)
{
    Current().Providers[std::move(id)] = std::move(provider);
}

std::shared_ptr<IAssetProvider> ResourceManager::FindProvider(const std::string& id)
{
    auto found = Current().Providers.find(id);
    return found != Current().Providers.end() ? found->second : nullptr;
}

void ResourceManager::SetIdTransform(Delegate<std::string(const AssetLocation&)> transform)
{
    Current().IdTransform = std::move(transform);
}

std::string ResourceManager::TransformedId(const AssetLocation& location)
{
    return Current().IdTransform ? Current().IdTransform(location) : location.InternalId;
}

std::shared_ptr<ICertificateHandler>& ResourceManager::CertificateHandler() { return Current().CertificateHandler; }

Delegate<void(IQueuedRequest&)>& ResourceManager::RequestOverride() { return Current().RequestOverride; }

void ResourceManager::AddFrameReceiver(Delegate<void(float)> receiver)
{
    Current().FrameReceivers.push_back(std::move(receiver));
}

void ResourceManager::RemoveFrameReceiver(const Delegate<void(float)>& receiver)
{
    // Removes each equal entry, so a receiver added twice is gone after one call.
    std::erase(Current().FrameReceivers, receiver);
}

std::shared_ptr<WaitingRequest> ResourceManager::Queue(std::shared_ptr<IQueuedRequest> request)
{
    auto waiting = std::make_shared<WaitingRequest>();
    waiting->Request = std::move(request);
    Current().Waiting.push_back(waiting);
    // The request may start in here and raise Started before the caller has the result, so he must
    // look at IsStarted before he waits for the event.
    StartRequests();
    return waiting;
}

void ResourceManager::Advance(float unscaledDelta)
{
    StartRequests();
    // Goes through a copy, as receivers may add or remove others. One added now is first called in
    // the next frame; one removed now may still get this call.
    for (auto& receiver : std::vector(Current().FrameReceivers))
        Guard(nullptr, [&] { receiver(unscaledDelta); });
}

bool ResourceManager::AdvanceForCaller()
{
    // A finished request counts as running until Advance drops it, so the answer can be true once
    // more after the last one is done.
    if (Current().FrameReceivers.empty() && Current().Running.empty() && Current().Waiting.empty())
        return false;
    // The pause of one millisecond matches the 0.001 seconds that the receivers are told, and
    // keeps a waiting caller from spinning.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Advance(0.001f);
    return true;
}

// Requests still waiting are forgotten without being started.
void ResourceManager::Reset() { Current() = {}; }

}
