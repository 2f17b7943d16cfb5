#pragma once

#include "engine/assets/asset_location.h"
#include "engine/assets/asset_provider.h"
#include "engine/base/delegate.h"
#include "engine/base/event_list.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace Lib::Engine
{

// A request of the network layer, as the queue sees it.
class IQueuedRequest
{
public:
    virtual ~IQueuedRequest() = default;
    virtual void Start() = 0;
    virtual bool IsDone() const = 0;
};

// Decides whether a server is trusted, in place of the usual check.
class ICertificateHandler
{
public:
    virtual ~ICertificateHandler() = default;
    virtual bool Accepts(std::span<const std::uint8_t> certificate) = 0;
};

struct WaitingRequest
{
    std::shared_ptr<IQueuedRequest> Request;
    bool IsStarted = false;
    EventList<IQueuedRequest&> Started;
};

// What providers share. Main thread only.
struct ResourceManager
{
    static void AddProvider(std::string id, std::shared_ptr<IAssetProvider> provider);

    // none for an unknown id
    static std::shared_ptr<IAssetProvider> FindProvider(const std::string& id);

    // Where a location is in this run, as the url of the server in use. Without a transform the internal id.
    static void SetIdTransform(Delegate<std::string(const AssetLocation&)> transform);
    static std::string TransformedId(const AssetLocation& location);

    // For requests that fetch content; none by default. The override sees each of them before it starts.
    static std::shared_ptr<ICertificateHandler>& CertificateHandler();
    static Delegate<void(IQueuedRequest&)>& RequestOverride();

    // Called in each frame with its unscaled duration in seconds, until removed.
    static void AddFrameReceiver(Delegate<void(float)> receiver);
    static void RemoveFrameReceiver(const Delegate<void(float)>& receiver);

    // Starts requests in order, at most three at a time: this one at once if its turn has come.
    static std::shared_ptr<WaitingRequest> Queue(std::shared_ptr<IQueuedRequest> request);
    static constexpr int RequestLimit = 3;

    static void Advance(float unscaledDelta);

    // While a caller blocks. False when nothing here can go on without him.
    static bool AdvanceForCaller();

    static void Reset();
};

}
