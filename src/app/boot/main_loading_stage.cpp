#include "app/boot/main_loading_stage.h"

#include "app/boot/loading_texts.h"
#include "config/resources/resource_provider.h"
#include "core/basis/formats.h"
#include "core/logging/debug_logger.h"
#include "engine/base/numbers.h"
#include "engine/loop/clock.h"
#include "engine_support/downloads/native_download_content_pack_provider.h"
#include "engine_support/localization/helper.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Boot
{

using namespace Lib::Engine;
using Lib::Basis::DownloadSize;
using Lib::Localization::Helper;

static constexpr std::string_view logTag = "MainLoadingStage";

double MainLoadingStage::HeaderParams::DownloadEstimateSeconds() const
{
    if (DownloadSpeed < 1)
        return -1;
    return static_cast<double>(DownloadSizeBytes - DownloadedBytes) / static_cast<double>(DownloadSpeed);
}

MainLoadingStage::MainLoadingStage()
    : MainLoadingStage(*Resources::ResourceProvider::Instance().LoadOperation(), Catalogue::Download(PREDOWNLOAD_LABEL))
{}

MainLoadingStage::MainLoadingStage(const Resources::IResourceLoader& preload, PendingLoad<> predownload)
    : _preload(preload),
      _predownload(std::move(predownload)),
      _group(Catalogue::Group({preload.OperationHandle(), _predownload}))
{}

WeightedSum MainLoadingStage::GetProgress()
{
    const auto progress = _preload.WeightedProgress().Add(_predownload.PercentComplete(), 0.5f);
    const float percent = progress.GetNormalizedWeightedSum() * 100;
    while (_reportedMarks < DebugMarks.size() && static_cast<float>(DebugMarks[_reportedMarks]) <= percent)
        Statistics::Client::ClientStatisticsInitializer::SendDebugEvent(
            logTag, Lib::Basis::DebugEvent::ActionType::MainLoadingStageProgressReached,
            std::to_string(DebugMarks[_reportedMarks++]));
    return progress;
}

bool MainLoadingStage::ProgressChanged()
{
    const auto preload = _preload.OperationHandle();
    // not the sum of the two: they wait for the same packs
    const auto download = _group.GetDownloadStatus();

    const HeaderParams now{
        .IsError = preload.Status() == LoadStatus::Failed || _predownload.Status() == LoadStatus::Failed,
        .DownloadSizeBytes = download.TotalBytes,
        .DownloadedBytes = download.DownloadedBytes,
        .DownloadSpeed = MeasureSpeed(download.DownloadedBytes),
    };
    return std::exchange(_lastParams, now) != now;
}

std::int64_t MainLoadingStage::MeasureSpeed(std::int64_t downloadedBytes)
{
    const double elapsed = Clock::UnscaledNow() - _measuredAt;
    if (elapsed <= DOWNLOAD_SPEED_INTERVAL)
        return _lastParams.DownloadSpeed;

    _measuredAt = Clock::UnscaledNow();
    const auto before = std::exchange(_measuredBytes, downloadedBytes);
    return before ? static_cast<std::int64_t>(static_cast<double>(downloadedBytes - *before) / elapsed) : 0;
}

std::string MainLoadingStage::GetHeaderCaption() const
{
    if (_lastParams.IsError && IsStorageFull())
        return TranslateOr(StorageFullKey, "Your device is full. Free some space and try again.");
    if (_lastParams.IsError)
        return TranslateOr("loading.network_error",
                           "Server is unreachable. Please connect to another network and restart the app.");
    return _lastParams.IsSomethingLeftToDownload() ? DownloadText() : LoadingText();
}

std::string MainLoadingStage::DownloadText() const
{
    auto text = Format(TranslateOr("loading.download_content", "Downloading {0} content..."),
                       DownloadSize(_lastParams.DownloadedBytes) + " / " + DownloadSize(_lastParams.DownloadSizeBytes));

    if (_lastParams.DownloadSpeed > 0)
        text += " - " + Format(TranslateOr("loading.download_estimate", "{0}/s - {1} remaining"),
                               DownloadSize(_lastParams.DownloadSpeed),
                               Helper::ToLocalizedString(TimeSpan::FromSeconds(_lastParams.DownloadEstimateSeconds()),
                                                         Helper::TimeUnit::Seconds));

    if (Assets::ResourceProviders::NativeDownloadContentPackResource::NumBackgroundDownloads > 0)
        text += "\n" + TranslateOr("loading.minimize_app", "Download will continue if you close the game.");
    return text;
}

bool MainLoadingStage::CheckIfLoadingSucceeded() const
{
    if (_group.HasSucceeded())
        return true;
    Logging::DebugLogger::LogError(
        logTag, Format("Invalid status after preloaded LoadTask is completed: {0}, handle IsValid: {1}.",
                       _group.Status() == LoadStatus::Failed ? "Failed" : "None", _group.IsValid()));
    return false;
}

}
