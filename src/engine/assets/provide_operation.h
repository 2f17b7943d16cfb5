#pragma once

#include "engine/assets/asset_provider.h"
#include "engine/assets/pending_load.h"

namespace Lib::Engine
{

// Loads what a location names: first its dependencies, then itself by a provider, mostly that of the location.
class ProvideOperation final : public LoadOperation
{
public:
    // the provider's id must live as long as the location
    ProvideOperation(const AssetLocation& location, std::string_view providerId, WantedObjects wanted,
                     std::vector<PendingLoad<>> dependencies)
        : Location(location),
          Wanted(wanted),
          Dependencies(std::move(dependencies)),
          _providerId(providerId)
    {}

    void Start();
    void Complete(std::any result, bool hasSucceeded, std::exception_ptr error);

    float Progress() const override;
    DownloadStatus Download() const override;

    const AssetLocation& Location;
    const WantedObjects Wanted;
    std::vector<PendingLoad<>> Dependencies; // held by this one alone

    std::function<float()> AskProgress;
    std::function<DownloadStatus()> AskDownloadStatus;
    std::function<bool()> AskToComplete;

protected:
    void Hurry() override;
    void Destroy() override;

private:
    void CountDown();
    void Provide();
    void ForgetProvider();

    const std::string_view _providerId;
    std::size_t _unfinished = 0; // dependencies
    std::shared_ptr<IAssetProvider> _provider;
    DownloadStatus _download; // when it ended
    mutable std::uint64_t _lastCount = 0;
};

}
