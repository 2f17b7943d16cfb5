#pragma once

#include "engine/base/disposable.h"
#include "engine/loop/task.h"
#include "engine_support/downloads/side_file_request.h"

namespace Lib::Engine::Utils
{

// Downloads one file, going on where an earlier run has stopped, and reports how that went. Held by a shared_ptr.
class DownloadTask final : public Disposable, public std::enable_shared_from_this<DownloadTask>
{
public:
    static constexpr double TIME_STEP_S = 0.05;
    static constexpr int IDLE_TIMEOUT_S = 5;
    static constexpr int CONNECTION_TIMEOUT_S = 15;

    // whether more bytes than were announced end a run
    bool LimitsSize = false;

    // a summary of the last request that has ended
    std::string LastResponseInfo;

    ~DownloadTask() override;

    // Ends when the file lies at its path. The time-out is for the whole run; below 1 there is none.
    Task<> Start(std::string uri, Files::Path downloadPath, std::int64_t bytesToDownload, int timeout = 0,
                 int redirectLimit = 0);

    std::int64_t DownloadedBytes() const { return _request ? _request->DownloadedBytes() : 0; }

    // may exceed 1
    float DownloadProgress() const;

    // A run fails at its next step; its side file stays.
    void Dispose() override;

private:
    Task<> Watch(std::string uri);

    std::shared_ptr<SideFileRequest> _request; // of the latest run
    std::int64_t _bytesToDownload = 0;
    bool _isRunning = false;
    bool _isDisposed = false;
};

}
