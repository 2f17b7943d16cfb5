/*
 * Declares the screen's controls, its download settings and the state it keeps between updates:
 * the handle of the download and the base of the speed measurement.
 */
#pragma once

#include "engine/device/system_downloads.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"

namespace Lib::Engine::WebData::NativeDownload
{

// A screen for trying the system's downloads out. It takes a download up again after a restart.
class DownloadTestBehaviour : public SceneBehaviour
{
public:
    // In seconds; the shortest time between two speed samples.
    static constexpr double DOWNLOAD_SPEED_INTERVAL = 2;

    Ref<Button> StartButton;
    Ref<TextLabel> ButtonLabel;
    Ref<TextLabel> StatusLabel;
    Ref<TextLabel> StateLabel;
    std::string Url;
    std::string LocalFileName;

    static void Describe(TypeBuilder<DownloadTestBehaviour>& type);

private:
    void OnStarted() override;
    void OnUpdate() override;

    void OnButtonClick();
    std::string StatusText(const SystemDownloadState& state);
    void SampleSpeed(std::int64_t downloadedBytes);
    void Reset();

    // NoDownload means idle. It changes together with the stored handle.
    std::int64_t _downloadHandle = ISystemDownloads::NoDownload;
    std::int64_t _lastDownloadedBytes = 0;
    // Empty before the first sample and after a pause or Reset; the next sample then just sets the
    // base.
    std::optional<double> _lastDownloadedAt;
    std::int64_t _downloadSpeed = 0;
};

}
