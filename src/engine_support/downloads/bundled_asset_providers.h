#pragma once

#include "engine/assets/asset_provider.h"
#include "engine/assets/content_pack.h"
#include "engine/base/receiver.h"

#include <chrono>
#include <deque>

// Those who take an asset out of the pack that its location depends on.

namespace Lib::Engine::Assets::ResourceProviders
{

// After the pack's preload, if it has one; at once while a caller blocks.
class UniversalBundledAssetProvider final : public IAssetProvider
{
public:
    void Provide(const ProvideHandle& handle) override;
};

// Obsolete. It saves frames by making them long: as many whole loads in each as fit into its time.
class SyncBundledAssetProvider final : public IAssetProvider, public Receiver
{
public:
    static constexpr std::chrono::milliseconds UPDATE_TIME_THRESHOLD_MS{400};

    void Provide(const ProvideHandle& handle) override;

private:
    struct LoadData
    {
        ProvideHandle Handle;
        std::weak_ptr<ContentPack> Bundle;
    };

    void Update(float unscaledDeltaTime);

    std::deque<LoadData> _loadQueue;
    PendingLoad<> _preloadRequest;
};

}
