#include "tests/support/headless/canned_fleet.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/folders.h"
#include "net/meta/http/http_client.h"
#include "net/meta/http/response_reading.h"
#include "net/meta/login/static_token_provider.h"
#include "net/meta/offline/fake_http_request_dispatcher.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/record_json.h"

namespace Headless
{

using namespace Api::Protocol::Message;
using namespace JsonSerializers;
using HttpCalls::ServerPresenceRequest;
using HttpResponse::ServerPresenceResponse;
using Lib::Engine::Guid;

static ServerPresenceResponse ReadPresence(const Lib::Net::Http::StaticHttpResponseProvider& canned)
{
    return ReadRecord<ServerPresenceResponse>(ParseMessage(canned.GetResponseByRequest(ServerPresenceRequest()).Body));
}

CannedFleet::CannedFleet()
    : _canned(Lib::Engine::CurrentFolders().StreamingAssets /
              Lib::Net::Http::FakeHttpRequestDispatcher::FAKE_RESPONSE_PATH)
{}

CannedFleet::Battle CannedFleet::CannedBattle() const { return ReadPresence(_canned).GetResult().Battle.value(); }

CannedFleet::Battle CannedFleet::MakeBattle(std::span<const Guid> players, int squadCapacity) const
{
    using Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider;
    auto& classes = GameConfigProvider::Instance().GetGameConfig().Classes->Classes;

    auto battle = CannedBattle();
    const auto model = std::exchange(battle.Players, {}).at(0);
    if (squadCapacity > 1)
        battle.Scenario = "squad";

    for (std::size_t i = 0; i < players.size(); ++i)
    {
        auto& player = battle.Players.emplace_back(model);
        player.Uuid = players[i].ToString();
        player.MetaData->Name += " " + std::to_string(i + 1);
        // a squad goes by the id of its first member
        player.Squad = {players[i - i % std::size_t(squadCapacity)].ToString(), squadCapacity};
        player.Equipment->Class = HttpResponse::Models::InventoryPlayerClass::FromConfig(*classes[i % classes.size()]);
    }
    return battle;
}

CannedFleet::Answer CannedFleet::AnswerTo(const Request& request)
{
    if (!dynamic_cast<const ServerPresenceRequest*>(&request))
    {
        auto [status, body] = _canned.GetResponseByRequest(request);
        return {status, std::string(body)};
    }
    auto presence = ReadPresence(_canned);
    presence.Result->Battle = std::exchange(NextBattle, std::nullopt);
    return {200, WriteJson(WriteRecord(presence), Lib::Engine::JsonLayout::Compact)};
}

std::pair<std::shared_ptr<Api::IHttpClient>, QueuedRequests*> QueuedRequests::MakeClient()
{
    auto queue = std::make_unique<QueuedRequests>();
    auto* requests = queue.get();
    auto token = std::make_shared<Lib::Net::Http::StaticTokenProvider>(std::nullopt);
    return {std::make_shared<Api::HttpClient>(std::move(queue), token), requests};
}

bool QueuedRequests::Send(Request request, const std::string&)
{
    Waiting.push_back(std::move(request));
    return true;
}

void QueuedRequests::AnswerFirst(const CannedFleet::Answer& answer)
{
    auto request = Waiting.at(0);
    Waiting.pop_front();
    OnResponseReceived.Raise(request, Lib::Net::Http::ReadResponse(request, answer.Status, answer.Body));
}

}
