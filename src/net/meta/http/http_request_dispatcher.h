#pragma once

#include "engine/base/receiver.h"
#include "engine/loop/delayed_call.h"
#include "engine/net/http_call.h"
#include "net/meta/http/i_http_request_dispatcher.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Net::Http
{

// Takes requests to the meta server.
//
// - One is in flight at a time, so the server sees a player's changes in the order in which he made them.
// - One that fails on its way is sent again after a second, byte for byte and without limit; the others wait. Its key
//   tells the server that it is the same one, which may have been done already.
// - One that hangs on the server must not keep all others from it. A question goes behind them when it is met with
//   silence, and soon when something that the player does waits. Four silences count as an unreadable answer.
// - An outage is told when it begins, when it changes its kind and when it is over, however many attempts it takes.
// - Every answer that arrives is raised, one that can't be read as an UnreadableResponse.
class HttpRequestDispatcher final : public IHttpRequestDispatcher, public Engine::Receiver
{
public:
    static constexpr const char* HEADER_AUTH_TOKEN = "X-QUELM-TOKEN";
    static constexpr const char* HEADER_VERSION_TOKEN = "X-QUELM-VERSION";
    static constexpr const char* HEADER_CONTENT_TYPE = "Content-Type";
    static constexpr const char* HEADER_KEY = "Idempotency-Key"; // of requests with a body

    HttpRequestDispatcher(const std::string& host, std::uint32_t port);
    ~HttpRequestDispatcher() override { Dispose(); }

    // For an answer to requests sent from now on. A long one may take its time on a slow line, a silent one not.
    double TimeoutSeconds = 60;
    int SilentSeconds = 15;

    bool Send(std::shared_ptr<const HttpRequestBase> request, const std::string& token) override;

    // while one request is under way and another waits
    bool IsBusy() const override { return _currentRequest && !_requestQueue.empty(); }

    // Nothing is sent or raised afterwards.
    void Dispose() override;

private:
    struct PreparedRequest
    {
        std::shared_ptr<const HttpRequestBase> Request;
        Engine::HttpRequest Message;
        bool WasResent = false;
        int Silences = 0;
    };

    Engine::HttpRequest Prepare(const HttpRequestBase& request, const std::string& token) const;
    void StartNext();
    void SendCurrent();
    void OnCompleted(const Engine::HttpResult& result);
    void TellChange(const Engine::HttpResult& result);
    void ResendLater(const Engine::HttpResult& failure);
    void LetOrdersPass();
    void MoveBack();

    const std::string _address;
    const std::string _version;

    std::optional<PreparedRequest> _currentRequest; // in flight, or waiting for its resend
    std::deque<PreparedRequest> _requestQueue;
    Engine::HttpRequestState _lastState = Engine::HttpRequestState::Finished;
    Engine::HttpCall _call;
    Engine::DelayedCall _resend;
    Engine::DelayedCall _patience; // with a question
    bool _isDisposed = false;
};

}
