#include "engine_support/downloads/side_file_request.h"

#include <fmt/format.h>

#include <fstream>
#include <limits>

namespace Lib::Engine::Utils
{

SideFileRequest::SideFileRequest(Order order) : _order(std::move(order)), _sideFile(SideFileOf(_order.Destination))
{
    std::error_code absent;
    const auto length = std::filesystem::file_size(_sideFile, absent);
    if (!absent && length < std::numeric_limits<std::int32_t>::max())
        _initialBytes = static_cast<std::int64_t>(length);
}

void SideFileRequest::Start()
{
    if (_isDone)
        return;
    if (_order.Request.Url.starts_with(FileScheme))
    {
        _copying = std::async(std::launch::async, [this] { CopyLocalFile(); });
        return;
    }

    auto request = _order.Request;
    if (_initialBytes > 0)
        request.Headers.push_back({"Range", fmt::format("bytes={}-", _initialBytes.load())});
    request.Stream = shared_from_this();
    _call = SendHttp(std::move(request), nullptr);
}

void SideFileRequest::Abort(std::string reason)
{
    // first, or the call's own end would give its reason
    if (std::lock_guard lock(_lock); !_isDone)
    {
        _file.reset();
        _failure = std::move(reason);
        _isDone = true;
    }
    _call.Abort();
}

// Works on the client's thread, unless the request is over. The first error stays as its failure.
bool SideFileRequest::Step(const auto& work)
{
    std::lock_guard lock(_lock);
    if (_isDone || !_failure.empty())
        return false;
    try
    {
        work();
    }
    catch (const std::exception& error)
    {
        _failure = error.what();
    }
    return _failure.empty();
}

// as if a server sent it
void SideFileRequest::CopyLocalFile()
{
    std::string piece(1 << 16, 0);
    std::ifstream file(_order.Request.Url.substr(FileScheme.size()), std::ios::binary);
    Begin({.Status = file.is_open() ? 200 : 404});
    while (file.read(piece.data(), std::ssize(piece)), file.gcount() > 0)
        if (!Take({piece.data(), static_cast<std::size_t>(file.gcount())}))
            break;
    End({.State = HttpRequestState::Finished});
}

bool SideFileRequest::Begin(const HttpResponse& head)
{
    return Step([&] { Open(_head.emplace(head)); });
}

void SideFileRequest::Open(const HttpResponse& head)
{
    if (head.Status == 200)
    {
        _initialBytes = 0;
        _file.emplace(_sideFile, OpenMode::Truncate);
        return;
    }

    const auto range = FindHeader(head.Headers, "Content-Range").value_or("");
    if (head.Status == 206 && range.starts_with(fmt::format("bytes {}-", _initialBytes.load())))
    {
        _file.emplace(_sideFile, _initialBytes > 0 ? OpenMode::Append : OpenMode::Truncate);
        return;
    }

    if (head.Status == 416)
    {
        // an earlier run was killed between the last byte and the move
        if (_initialBytes > 0 && _initialBytes == _order.Size)
            return;
        Files::Delete(_sideFile);
    }
    _failure = fmt::format("HTTP {}", head.Status);
}

bool SideFileRequest::Take(std::string_view piece)
{
    return Step([&] {
        // the side file was whole, and this is the page that says so
        if (!_file)
            return;

        if (_order.IsSizeLimit && _order.Size > 0 && DownloadedBytes() + std::ssize(piece) > _order.Size)
        {
            _failure = fmt::format("The answer is longer than {} bytes", _order.Size);
            Files::Delete(_sideFile);
            return;
        }
        _file->Write(piece);
        _newBytes += std::ssize(piece);
    });
}

void SideFileRequest::End(const HttpResult& result)
{
    Step([&] {
        if (result.State != HttpRequestState::Finished)
        {
            _failure = result.Failure.empty() ? std::string(HttpRequestStateName(result.State)) : result.Failure;
            return;
        }
        if (_file)
            _file->FlushToDisk();
        Files::Move(_sideFile, _order.Destination);
    });

    std::lock_guard lock(_lock);
    if (_isDone)
        return;
    _file.reset();
    _state = result.State;
    _isDone = true;
}

}
