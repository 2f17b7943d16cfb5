#pragma once

#include "app/boot/boot_loading_stages.h"

#include <array>
#include <cstdint>
#include <optional>

namespace Lib::Engine::Resources
{
class IResourceLoader;
}

namespace App::Boot
{

// Preloads the configs, and downloads what must be on the device before the menus.
class MainLoadingStage final : public IBootLoadingStage
{
public:
    static constexpr std::string_view PREDOWNLOAD_LABEL = "Predownload";
    static constexpr double DOWNLOAD_SPEED_INTERVAL = 4; // seconds

    struct HeaderParams
    {
        bool IsError = false;
        std::int64_t DownloadSizeBytes = 0;
        std::int64_t DownloadedBytes = 0;
        std::int64_t DownloadSpeed = 0; // per second

        bool IsSomethingLeftToDownload() const { return DownloadSizeBytes >= 1 && DownloadedBytes < DownloadSizeBytes; }

        // -1 while the speed is unknown
        double DownloadEstimateSeconds() const;

        bool operator==(const HeaderParams&) const = default;
    };

    MainLoadingStage();

    // The loader must outlive it.
    MainLoadingStage(const Lib::Engine::Resources::IResourceLoader& preload, Lib::Engine::PendingLoad<> predownload);

    // as of the last ProgressChanged
    const HeaderParams& Params() const { return _lastParams; }

    bool ProgressChanged() override;
    std::string GetHeaderCaption() const override;

    // also reports the marks that it has reached
    WeightedSum GetProgress() override;

    Lib::Engine::Task<> LoadTask() const override { return _group.GetTask(); }
    bool CheckIfLoadingSucceeded() const override;

private:
    static constexpr std::array DebugMarks{0, 1, 50, 100}; // percent

    std::int64_t MeasureSpeed(std::int64_t downloadedBytes);
    std::string DownloadText() const;

    const Lib::Engine::Resources::IResourceLoader& _preload;
    const Lib::Engine::PendingLoad<> _predownload;
    const Lib::Engine::PendingLoad<> _group;
    HeaderParams _lastParams;
    std::optional<std::int64_t> _measuredBytes;
    double _measuredAt = 0;
    std::size_t _reportedMarks = 0;
};

}
