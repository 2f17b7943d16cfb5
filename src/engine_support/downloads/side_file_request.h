#pragma once

#include "engine/assets/resource_manager.h"
#include "engine/base/files.h"
#include "engine/net/http_call.h"

#include <atomic>
#include <future>
#include <mutex>
#include <optional>

namespace Lib::Engine::Utils
{

// One attempt to fetch a file. Its bytes go into a side file, which the next attempt continues, and which is moved to
// the destination when it is whole.
//
// - Only a 206 that begins at the byte asked for is appended. A 200 starts anew; other answers write nothing.
// - It needs no frames to come to its end, so a caller may block on it. Its operations are for the main thread.
class SideFileRequest final : public IQueuedRequest,
                              public IHttpStream,
                              public std::enable_shared_from_this<SideFileRequest>
{
public:
    struct Order
    {
        HttpRequest Request{};
        Files::Path Destination{};
        std::int64_t Size = 0;    // as announced; 0 when unknown
        bool IsSizeLimit = false; // an answer that outgrows it fails, and the side file goes
    };

    // such an address is copied, on a thread of its own
    static constexpr std::string_view FileScheme = "file://";

    static Files::Path SideFileOf(Files::Path destination) { return destination += ".tmp"; }

    explicit SideFileRequest(Order order);

    // may be changed until the start
    HttpRequest& Request() { return _order.Request; }

    void Start() override;
    bool IsDone() const override { return _isDone; }

    // Ends it at once, also before its start. The side file stays, and nothing more is written to it.
    void Abort(std::string reason = "Request aborted");

    std::int64_t DownloadedBytes() const { return _initialBytes + _newBytes; }
    std::int64_t NewBytes() const { return _newBytes; }

    // Once it is done. The failure is empty when the file lies at its destination.
    const std::string& Failure() const { return _failure; }
    HttpRequestState State() const { return _state; }
    const std::optional<HttpResponse>& Head() const { return _head; }

private:
    bool Begin(const HttpResponse& head) override;
    bool Take(std::string_view piece) override;
    void End(const HttpResult& result) override;

    void CopyLocalFile();
    void Open(const HttpResponse& head);
    bool Step(const auto& work);

    Order _order;
    const Files::Path _sideFile;
    HttpCall _call;
    std::atomic<std::int64_t> _initialBytes = 0;
    std::atomic<std::int64_t> _newBytes = 0;
    std::atomic<bool> _isDone = false;

    std::mutex _lock; // for what follows, until it is done
    std::optional<OutputFile> _file;
    std::optional<HttpResponse> _head;
    HttpRequestState _state = HttpRequestState::Aborted;
    std::string _failure;

    std::future<void> _copying; // the last member: what it uses must outlive it
};

}
