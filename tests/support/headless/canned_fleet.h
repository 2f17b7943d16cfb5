#pragma once

#include "engine/base/guid.h"
#include "net/meta/http/i_http_client.h"
#include "net/meta/http/i_http_request_dispatcher.h"
#include "net/meta/offline/static_http_response_provider.h"
#include "net/meta/protocol/battle_api.h"

#include <deque>
#include <functional>
#include <optional>
#include <span>

namespace Headless
{

// The offline mode's answers to a battle server, with a match of one's own in place of the canned one.
class CannedFleet
{
public:
    using Battle = Api::Protocol::Message::HttpResponse::Models::BattleData;
    using Request = Lib::Net::Http::HttpRequestBase;

    struct Answer
    {
        int Status = 200;
        std::string Body;
    };

    CannedFleet();

    Battle CannedBattle() const;
    // The same with these players, in squads of so many. They take turns at the classes. It keeps its id, so that who
    // has been in one match knows the next one's.
    Battle MakeBattle(std::span<const Lib::Engine::Guid> players, int squadCapacity) const;

    // for the next server that asks, once
    std::optional<Battle> NextBattle;

    Answer AnswerTo(const Request& request);

private:
    Lib::Net::Http::StaticHttpResponseProvider _canned;
};

// Stands for the way to the meta server, in programs that make their own time: requests wait in order until they are
// answered by hand.
class QueuedRequests final : public Lib::Net::Http::IHttpRequestDispatcher
{
public:
    using Request = std::shared_ptr<const CannedFleet::Request>;

    // A battle server's client over a new queue, which lives as long as the client.
    static std::pair<std::shared_ptr<Api::IHttpClient>, QueuedRequests*> MakeClient();

    std::deque<Request> Waiting;

    void AnswerFirst(const CannedFleet::Answer& answer);

    bool Send(Request request, const std::string& token) override;
    bool IsBusy() const override { return !Waiting.empty(); }
    void Dispose() override { Waiting.clear(); }
};

}
