#pragma once

#include "engine/base/receiver.h"
#include "engine/loop/delayed_call.h"
#include "engine/net/http_call.h"
#include "net/meta/http/i_http_request_dispatcher.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Lib::Net::Http
{

// Takes requests to the meta server.
//
// - They leave in order, each after the answer to the one before, so the server sees a player's changes in the order in
//   which he made them.
// - One that isn't answered soon, or meets a closed connection again and again, lets the others pass: one broken route
//   must not hold up the whole game. Only orders, which change something, never pass each other, but for those that
//   stand alone.
// - A question that was under way when an order was done, or a newer one like it, is asked anew: its answer may be
//   older.
// - What fails on its way is sent again after a second, byte for byte and without limit. Its key tells the server that
//   it is the same one, which may have been done already.
// - What the server has had for SilentSeconds in all without an answer ends as an UnreadableResponse, an order after
//   twice as long. A battle server's reports don't end.
// - An outage is told when it begins and when it is over, however many attempts it takes. Each route has its own: one
//   may hang beside healthy ones.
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

    // without a byte from the server, for requests sent from now on. A long answer may take its time on a slow line.
    int SilentSeconds = 15;

    bool Send(std::shared_ptr<const HttpRequestBase> request, const std::string& token) override;

    // while one request is under way and another waits
    bool IsBusy() const override { return !_underWay.empty() && !_requestQueue.empty(); }

    // Nothing is sent or raised afterwards.
    void Dispose() override;

private:
    struct PreparedRequest
    {
        std::shared_ptr<const HttpRequestBase> Request;
        Engine::HttpRequest Message;
        Engine::HttpCall Call{};
        Engine::DelayedCall Resend{};
        bool WasResent = false;
        double SecondsInVain = 0; // the server had it, and didn't answer
        double Departure = 0;     // the latest
        bool IsOvertaken = false; // since then: the answer may be older than what is known

        bool IsOrder() const { return Engine::CarriesBody(Message.Method); }

        // what the server does or tells at the other one
        bool Changes(const PreparedRequest& other) const;
    };
    using Sent = std::shared_ptr<PreparedRequest>;

    Engine::HttpRequest Prepare(const HttpRequestBase& request, const std::string& token) const;
    void StartNext();
    void Depart(const Sent& sent);
    void DepartLater(const Sent& sent);
    void LetOthersPass();
    void OnCompleted(const Sent& sent, const Engine::HttpResult& result);
    void OvertakeQuestions(const PreparedRequest& done);
    void TellChange(const PreparedRequest& sent, const Engine::HttpResult& result);

    static bool IsGivenUp(const PreparedRequest& sent);
    static std::shared_ptr<ServerResponseBase> ReadAnswer(const PreparedRequest& sent,
                                                          const Engine::HttpResult& result);

    const std::string _address;
    const std::string _version;

    std::deque<Sent> _requestQueue;
    std::vector<Sent> _underWay; // or about to be sent again
    Sent _currentRequest;        // one of them: the others wait for its answer
    Engine::DelayedCall _patience;
    std::set<std::string> _failingRoutes;
    bool _isDisposed = false;
};

}
