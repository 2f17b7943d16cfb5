#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Engine
{

enum class SystemDownloadStatus
{
    Unknown = 0,
    Pending = 1,
    Running = 2,
    Paused = 4,
    Successful = 8,
    Failed = 16
};

struct SystemDownloadState
{
    bool IsValid = false; // the system knows a download of that id
    SystemDownloadStatus Status = SystemDownloadStatus::Unknown;

    // Why it is paused or has failed. Of a failure below 1000 it is the status of the server's answer.
    std::int32_t Reason = 0;

    std::int64_t DownloadedBytes = 0;
    std::int64_t TotalBytes = 0;

    std::string ReasonAsString() const;
    std::string ToString() const;
};

// A service of the system that goes on downloading while the game is closed. Downloads are followed by their ids.
class ISystemDownloads
{
public:
    static constexpr std::int64_t NoDownload = -1;

    // of an id that was stored as text; NoDownload for any other text
    static std::int64_t ReadId(std::string_view text);

    // none on Linux
    static std::shared_ptr<ISystemDownloads>& Current();

    virtual ~ISystemDownloads() = default;

    // The destination is a file url. NoDownload when the system refuses.
    virtual std::int64_t StartDownload(const std::string& url, const std::string& destination,
                                       const std::string& title) = 0;
    virtual SystemDownloadState GetDownloadState(std::int64_t id) = 0;
    virtual std::string GetDownloadedUri(std::int64_t id) = 0;
    virtual bool CancelDownload(std::int64_t id) = 0;
};

}
