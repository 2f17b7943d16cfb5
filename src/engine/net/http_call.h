#pragma once

#include "engine/base/delegate.h"
#include "engine/net/http_message.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

// The HTTP client, for http and https with checked certificates. Main thread only; its sockets live on a thread of
// their own.
//
// - Every call ends in exactly one completion: in a "posted work" step, never inside SendHttp or Abort.
// - A request leaves as it is given: no "Expect", no content type of its own, "//" in a path stays.
// - No redirect is followed unless the request says so. Resending is the caller's business.
// - The issuers that are trusted are the system's, or those in the file that SSL_CERT_FILE names.
// - Connections are reused. Loopback addresses are reached without a proxy.

namespace Lib::Engine
{

struct HttpResult;

// Takes an answer of any length piece by piece, on the client's thread: no more is read than it has taken. Answering
// false breaks the request off with an error.
class IHttpStream
{
public:
    virtual ~IHttpStream() = default;

    // status and headers, before the first piece
    virtual bool Begin(const HttpResponse& head) = 0;
    virtual bool Take(std::string_view piece) = 0;

    // Once, before the completion is posted: a caller that blocks the main thread learns of the end here.
    virtual void End(const HttpResult& result) = 0;
};

struct HttpRequest
{
    HttpMethod Method = HttpMethod::Get;
    std::string Url{};
    HttpHeaders Headers{};
    std::string Body{}; // travels with POST, PUT and PATCH

    double ConnectSeconds = 20;
    double TotalSeconds = 60; // 0: no limit
    int SilentSeconds = 0;    // without a byte on the line; 0: no limit

    int RedirectLimit = 0;                 // one more is an error
    std::shared_ptr<IHttpStream> Stream{}; // gets the body in place of the result

    // In place of the usual check of the chain of issuers: gets the server's certificate as DER, on the client's
    // thread.
    std::function<bool(std::span<const std::uint8_t> certificate)> AcceptsCertificate{};
};

enum class HttpRequestState
{
    Finished, // an answer arrived, whatever its status
    Error,
    Aborted,
    ConnectionTimedOut,
    TimedOut,
};

std::string_view HttpRequestStateName(HttpRequestState state);

struct HttpResult
{
    static constexpr std::size_t LargestBody = 8 << 20;

    HttpRequestState State = HttpRequestState::Error;

    // only when finished
    HttpResponse Response{.Status = 0};

    // The answer was broken off above LargestBody. It counts as finished, with status and headers but no body.
    bool IsTooLarge = false;

    // The request left more than once: a kept connection had ended without an answer, or it was redirected.
    bool WasResent = false;

    // Of a failure: the request had left before it, so the server may have done it.
    bool HasLeft = false;

    // what the transport says of a failure; it may be empty
    std::string Failure{};
};

// Names one call. Dropping it ends nothing.
class HttpCall
{
public:
    HttpCall() = default;

    // The completion will say Aborted. Does nothing once that has run.
    void Abort() const;

    bool IsRunning() const;

private:
    friend HttpCall SendHttp(HttpRequest, Delegate<void(const HttpResult&)>);

    std::uint64_t _number = 0;
};

HttpCall SendHttp(HttpRequest request, Delegate<void(const HttpResult&)> completed);

}
