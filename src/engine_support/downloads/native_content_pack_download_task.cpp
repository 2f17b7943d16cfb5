/*
 * Has the system fetch a pack's file, polls it until it ends, and moves the file to its
 * destination. Each look either goes on, finishes or throws, and a running download is also
 * watched for speed and standstill. The id is stored once the system accepts the download and
 * cleared when the run succeeds, fails or is disposed, so that just a game that ends midway leaves
 * it behind. The time of the last progress is shared by all tasks, because their downloads may
 * wait for one another.
 */
#include "engine_support/downloads/native_content_pack_download_task.h"

#include "core/basis/formats.h"
#include "engine/base/folders.h"
#include "engine/loop/clock.h"
#include "engine_support/downloads/critical_lodestores_exception.h"
#include "engine_support/downloads/download_exception.h"
#include "engine_support/downloads/provider_stat_log.h"

#include <fmt/format.h>

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using Utils::DownloadException;
using enum ProviderStatLog::Action;

constexpr ProviderStatLog statLog("NativeContentPackDownloadTask");
constexpr auto noDownload = ISystemDownloads::NoDownload;
constexpr std::string_view fileScheme = "file://";

}

// The unique name must stay declared before _savedDownloadId, whose key is built from it: members
// are initialised in the order of their declaration. Name and hash in the key give each version of
// a pack its own stored id.
NativeContentPackDownloadTask::NativeContentPackDownloadTask(std::string url, Files::Path destinationPath,
                                                             const ContentPackOptions& options,
                                                             std::string localizedTitle)
    : _url(std::move(url)),
      _destinationPath(std::move(destinationPath)),
      _bundleUniqueName(options.Name + "_" + options.Hash),
      _localizedTitle(std::move(localizedTitle)),
      _savedDownloadId("NativeContentPackDownload_" + _bundleUniqueName, "")
{}

Task<> NativeContentPackDownloadTask::DownloadAsync()
{
    if (_isDisposed)
        throw Error("Task was disposed.");

    // Not in a destructor: when the game ends in mid-download, the id must stay.
    try
    {
        StartOrTakeUp();
        // Counts the start as progress, so that an old shared time does not make a new download
        // look stalled.
        _anyTaskLastProgressAt = Clock::UnscaledNow();
        // The id is checked first because Dispose clears it during the wait; the loop then ends
        // without asking the system about it.
        for (Watch watch; _downloadId != noDownload && IsStillUnderWay(watch);)
            co_await RealSeconds(STATE_CHECK_DELAY);
    }
    catch (...)
    {
        // Without this the next attempt would take up the failed download again.
        ResetDownloadState();
        throw;
    }
    // Dispose has already cleared the id. Clearing again could erase one that another task for the
    // same pack has stored since.
    if (!_isDisposed)
        ResetDownloadState();
}

void NativeContentPackDownloadTask::StartOrTakeUp()
{
    _downloadId = ISystemDownloads::ReadId(_savedDownloadId.Value());
    // A download from an earlier start is followed as it is; if it has finished meanwhile, the
    // first look moves its file.
    if (_downloadId != noDownload)
        return;

    const auto folder = CurrentFolders().PersistentData / DOWNLOADS_FOLDER;
    Files::CreateFolder(folder);
    _downloadId = _system->StartDownload(
        _url, fmt::format("{}{}/{}.bundle", fileScheme, folder.string(), _bundleUniqueName), _localizedTitle);
    if (_downloadId == noDownload)
    {
        statLog.SendAndLogErrorEvent("Failed to initiate download via DownloadManager! Use logcat for details.\n" +
                                     _url);
        throw InitFailedException();
    }
    _savedDownloadId.SetValue(std::to_string(_downloadId));
}

bool NativeContentPackDownloadTask::IsStillUnderWay(Watch& watch)
{
    const auto state = _system->GetDownloadState(_downloadId);
    // The exception lets the caller try again, and by then the id is cleared, so that a new
    // download starts.
    if (!state.IsValid)
        throw DownloadException(fmt::format(
            "Failed to get download state by id [{}], probably user pressed Cancel on download notification.",
            _downloadId));

    DownloadedBytes = state.DownloadedBytes;
    switch (state.Status)
    {
    case SystemDownloadStatus::Running:
        WatchRunning(watch, state);
        return true;
    case SystemDownloadStatus::Successful:
        MoveDownloadedBundleToCache(_system->GetDownloadedUri(_downloadId));
        return false;
    case SystemDownloadStatus::Failed:
        throw DownloadException(state.ReasonAsString());
    default:
        // Takes in pending as well as paused states. The exchange logs just the change from
        // running to waiting; a download that waits from the beginning is not logged, as a Watch
        // starts out paused.
        if (!std::exchange(watch.IsPaused, true))
            ProviderStatLog::SendDebugEvent(Lodestores_BundleDownloadPaused,
                                            fmt::format("[{}] {} : {}", _downloadId, _url, state.ToString()));
        return true;
    }
}

void NativeContentPackDownloadTask::WatchRunning(Watch& watch, const SystemDownloadState& state)
{
    const auto now = Clock::UnscaledNow();
    const auto bytes = state.DownloadedBytes;
    // Also true at the first running look. Time spent waiting does not count as standstill, as the
    // full time-out starts here, and the zero makes the next progress entry due at once.
    if (std::exchange(watch.IsPaused, false))
    {
        watch.NoProgressTimeoutAt = now + NO_PROGRESS_TIMEOUT;
        watch.NextProgressAt = 0;
    }

    if (now > watch.SampledAt + DOWNLOAD_SPEED_INTERVAL)
    {
        // The first sample has no base, marked by -1, and gives a speed of 0. Later, 3,000,000
        // more bytes in 2.5 seconds give 1,200,000 per second.
        const auto grown = static_cast<double>(watch.BytesAtLastSample < 0 ? 0 : bytes - watch.BytesAtLastSample);
        watch.Speed = static_cast<std::int64_t>(grown / (now - watch.SampledAt));
        watch.SampledAt = now;
        watch.BytesAtLastSample = bytes;
    }

    // Just a new highest count is progress; falling back and catching up is not.
    if (bytes > watch.LastBytes)
    {
        watch.NoProgressTimeoutAt = now + NO_PROGRESS_TIMEOUT;
        watch.LastBytes = bytes;
        _anyTaskLastProgressAt = now;
    }

    if (now >= watch.NextProgressAt)
    {
        ProviderStatLog::SendDebugEvent(
            Lodestores_BundleDownloadProgress,
            fmt::format("[{}] {} : {} : {}/s", _downloadId, _url, bytes, Basis::DownloadSize(watch.Speed)));
        watch.NextProgressAt = now + PROGRESS_LOG_INTERVAL;
    }

    // while another download grows, this one may only be waiting for its turn
    if (now >= watch.NoProgressTimeoutAt && now >= _anyTaskLastProgressAt + NO_PROGRESS_TIMEOUT)
    {
        // Both times must have run out. If this download last grew at second 100 and another at
        // 120, the end comes at 150, not at 130. The system's download is cancelled so that it
        // does not go on beside the next attempt.
        _system->CancelDownload(_downloadId);
        throw DownloadException(fmt::format("[{}] No download progress for more than {}s, aborting. {}", _downloadId,
                                            NO_PROGRESS_TIMEOUT, state.ToString()));
    }
}

void NativeContentPackDownloadTask::MoveDownloadedBundleToCache(const std::string& localUri)
{
    const auto path = localUri.substr(localUri.starts_with(fileScheme) ? fileScheme.size() : 0);
    if (!Files::Exists(path))
        throw CriticalLodestoresException(
            fmt::format("[{}] Download was successful, but resulting file cannot be found: {}", _downloadId, path));

    ProviderStatLog::SendDebugEvent(Lodestores_BundleDownloaded, fmt::format("[{}] {}\n{}\n{}", _downloadId, _url,
                                                                             localUri, _destinationPath.string()));
    Files::Move(path, _destinationPath);
}

void NativeContentPackDownloadTask::ResetDownloadState()
{
    _downloadId = noDownload;
    _savedDownloadId.ResetSetting();
}

void NativeContentPackDownloadTask::Dispose()
{
    // The flag is set even when nothing is under way, so that a later DownloadAsync throws. A
    // second call does nothing.
    if (std::exchange(_isDisposed, true) || _downloadId == noDownload)
        return;
    statLog.SendAndLogErrorEvent(fmt::format("[{}] Download aborted due to being disposed.", _downloadId));
    // Must come before the reset, which clears the id it needs.
    _system->CancelDownload(_downloadId);
    ResetDownloadState();
}

}
