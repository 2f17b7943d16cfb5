/*
 * Runs one download through the system's downloads from a single button and shows how it goes in
 * two labels. The handle decides what happens: without one a click starts a download, with one a
 * click cancels it, and each update asks the system for its state. The handle is also written to a
 * preference that is read back at the start, which is how a download is found again. Reset clears
 * both together when the download ends or is cancelled.
 */
#include "engine_support/downloads/download_test_behaviour.h"

#include "core/basis/formats.h"
#include "engine/base/engine_log.h"
#include "engine/base/folders.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine_support/prefs/player_preference.h"

#include <fmt/format.h>

namespace Lib::Engine::WebData::NativeDownload
{

static const Prefs::PlayerPreference<std::string> storedHandle("DownloadTestBehaviour-DownloadHandle", "");
static constexpr auto noDownload = ISystemDownloads::NoDownload;

void DownloadTestBehaviour::OnStarted()
{
    // Without a system the handle stays at NoDownload, so OnUpdate returns before it needs one.
    if (ISystemDownloads::Current())
        _downloadHandle = ISystemDownloads::ReadId(storedHandle.Value());
    StartButton->OnClick().Add({this, &DownloadTestBehaviour::OnButtonClick});
}

void DownloadTestBehaviour::OnButtonClick()
{
    const auto& system = ISystemDownloads::Current();
    // A handle is set just where a system was present, so this branch uses it without asking
    // again.
    if (_downloadHandle != noDownload)
    {
        StatusLabel->SetCaption(fmt::format("Downloading cancelled: {}", system->CancelDownload(_downloadHandle)));
        return Reset();
    }

    if (system)
        _downloadHandle =
            system->StartDownload(Url, "file://" + CurrentFolders().PersistentData.string() + "/" + LocalFileName,
                                  "Downloading " + LocalFileName + " !");
    // Covers both a missing system and one that did not accept the download; nothing is stored
    // then.
    if (_downloadHandle == noDownload)
        return EngineLog::Error("Error starting download!");

    storedHandle.SetValue(std::to_string(_downloadHandle));
    EngineLog::Info("Download queued: {0}", _downloadHandle);
    ButtonLabel->SetCaption("Cancel Download");
}

void DownloadTestBehaviour::OnUpdate()
{
    if (_downloadHandle == noDownload)
        return;
    const auto state = ISystemDownloads::Current()->GetDownloadState(_downloadHandle);
    if (!state.IsValid)
        return;

    // The text must be made before Reset, because the completed case asks for the file's URI by
    // the handle that Reset clears.
    StatusLabel->SetCaption(StatusText(state));
    StateLabel->SetCaption(state.ToString());
    if (state.Status == SystemDownloadStatus::Successful || state.Status == SystemDownloadStatus::Failed)
        Reset();
}

std::string DownloadTestBehaviour::StatusText(const SystemDownloadState& state)
{
    const auto progress = Basis::DownloadSize(state.DownloadedBytes) + " / " + Basis::DownloadSize(state.TotalBytes);
    switch (state.Status)
    {
    case SystemDownloadStatus::Running:
        SampleSpeed(state.DownloadedBytes);
        return fmt::format("Downloading... ({} - {}/s)", progress, Basis::DownloadSize(_downloadSpeed));
    case SystemDownloadStatus::Paused:
        // Forgetting the sample time keeps the pause out of the average. The first sample after it
        // shows a speed of 0 and sets a new base.
        _lastDownloadedAt.reset();
        return fmt::format("Download paused: {} ({})", state.ReasonAsString(), progress);
    case SystemDownloadStatus::Successful:
        return "Download completed: " + ISystemDownloads::Current()->GetDownloadedUri(_downloadHandle);
    case SystemDownloadStatus::Failed:
        return "Download failed: " + state.ReasonAsString();
    default:
        return fmt::format("Download pending... ({})", state.Reason);
    }
}

// Averages over at least two seconds; calls in between leave the last speed standing. With
// 1,000,000 bytes at second 10 and 5,000,000 at second 12.5, the speed is 4,000,000 / 2.5 =
// 1,600,000 bytes per second.
void DownloadTestBehaviour::SampleSpeed(std::int64_t downloadedBytes)
{
    const auto now = Clock::UnscaledNow();
    if (_lastDownloadedAt && now - *_lastDownloadedAt < DOWNLOAD_SPEED_INTERVAL)
        return;

    const auto grown = static_cast<double>(downloadedBytes - _lastDownloadedBytes);
    _downloadSpeed = _lastDownloadedAt ? static_cast<std::int64_t>(grown / (now - *_lastDownloadedAt)) : 0;
    _lastDownloadedBytes = downloadedBytes;
    _lastDownloadedAt = now;
}

// StatusLabel is left alone, so the last message, such as the failure's reason, stays readable.
void DownloadTestBehaviour::Reset()
{
    _downloadHandle = noDownload;
    _lastDownloadedAt.reset();
    storedHandle.ResetSetting();
    ButtonLabel->SetCaption("Start Download");
    StateLabel->SetCaption("...");
}

void DownloadTestBehaviour::Describe(TypeBuilder<DownloadTestBehaviour>& type)
{
    type.Define<SceneBehaviour>({FIELD(StartButton), FIELD(ButtonLabel), FIELD(StatusLabel), FIELD(StateLabel),
                                 FIELD(Url), FIELD(LocalFileName)});
}

}
