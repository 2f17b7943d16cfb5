#pragma once

#include "engine/assets/asset_location.h"
#include "engine/base/disposable.h"
#include "engine/base/files.h"
#include "engine/device/system_downloads.h"
#include "engine/loop/task.h"
#include "engine_support/prefs/player_preference.h"

namespace Lib::Engine::Assets::ResourceProviders
{

// Has the system download a pack's file, and moves it to its place. The download's id is stored meanwhile, so that the
// next start of the game follows the same one. It must outlive its runs.
class NativeContentPackDownloadTask final : public Disposable
{
public:
    static constexpr std::string_view DOWNLOADS_FOLDER = "downloaded_bundles";
    static constexpr double STATE_CHECK_DELAY = 0.1;
    static constexpr double PROGRESS_LOG_INTERVAL = 1;
    static constexpr int NO_PROGRESS_TIMEOUT = 30;
    static constexpr double DOWNLOAD_SPEED_INTERVAL = 2;

    // the system has not accepted the download
    class InitFailedException : public Error
    {
    public:
        InitFailedException() : Error("The system refuses the download.") {}
    };

    std::int64_t DownloadedBytes = 0;

    NativeContentPackDownloadTask(std::string url, Files::Path destinationPath, const ContentPackOptions& options,
                                  std::string localizedTitle);

    // An attempt that is worth another one fails with a DownloadException.
    Task<> DownloadAsync();

    // Cancels the system's download. A run then ends without a file and without an error.
    void Dispose() override;

private:
    // what a run remembers between two looks
    struct Watch
    {
        bool IsPaused = true;
        double NoProgressTimeoutAt = 0;
        double NextProgressAt = 0;
        std::int64_t LastBytes = 0;

        std::int64_t Speed = 0;
        std::int64_t BytesAtLastSample = -1;
        double SampledAt = 0;
    };

    void StartOrTakeUp();
    bool IsStillUnderWay(Watch& watch);
    void WatchRunning(Watch& watch, const SystemDownloadState& state);
    void MoveDownloadedBundleToCache(const std::string& localUri);
    void ResetDownloadState();

    static inline double _anyTaskLastProgressAt = 0;

    std::shared_ptr<ISystemDownloads> _system = ISystemDownloads::Current();
    std::string _url;
    Files::Path _destinationPath;
    std::string _bundleUniqueName;
    std::string _localizedTitle;
    Prefs::PlayerPreference<std::string> _savedDownloadId;
    bool _isDisposed = false;
    std::int64_t _downloadId = ISystemDownloads::NoDownload;
};

}
