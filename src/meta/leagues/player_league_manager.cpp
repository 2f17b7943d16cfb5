#include "meta/leagues/player_league_manager.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"

namespace Mechanic::League::Client
{

using namespace Messages;
using namespace Meta;

PlayerLeagueManager::PlayerLeagueManager(Meta::Requests& requests) : AMetaService(requests)
{
    Hear(&PlayerLeagueManager::OnLeagueRequestMessage);
    Hear(&PlayerLeagueManager::HandleLeagueRewardRequest);
}

void PlayerLeagueManager::Invalidate() { Ask<Calls::LeagueInfoRequest>(); }

void PlayerLeagueManager::OnResponse(const Response& response)
{
    if (auto* leagues = As<Responses::LeagueInfoResponse>(response))
        HandleLeagueResponse(leagues->GetResult());
    else if (auto* request = RequestOf<Calls::LeagueRewardRequest>(response))
        HandleRewardResponse(*request, response);
}

void PlayerLeagueManager::HandleLeagueResponse(const std::vector<Models::LeagueInfoResult>& records)
{
    auto& classes = *CurrentConfig().Classes;
    auto state = std::make_shared<States::LeagueState>();
    auto& ladders = state->PlayerClassToState;

    ladders.Clear();
    for (auto& record : records)
        ladders.Set(record.PlayerClass, {record.MaxPoints,
                                         record.Points,
                                         {record.RewardsReceived.begin(), record.RewardsReceived.end()},
                                         classes.GetPlayerClassByMetaUid(record.PlayerClass)});

    // the server names only those on which he has played
    for (auto& playerClass : classes.Classes)
        ladders.GetOrAdd(playerClass->MetaUid).PlayerClass = playerClass.Config();
    ladders.GetOrAdd("");

    // what he claims now the answer doesn't know yet
    if (auto* newer = _requests.FindNewer<Calls::LeagueRewardRequest>())
        ladders.GetOrAdd(newer->Class).RewardReceived.insert(newer->StageId);

    state->IsRefresh = true;
    _state.SetValue(std::move(state));
}

void PlayerLeagueManager::HandleLeagueRewardRequest(const RequestLeagueRewardMessage& message)
{
    auto& stage = message.LeagueStage;
    Order<Calls::LeagueRewardRequest>(stage.StageMetaUid, stage.PlayerClassMetaUid, stage.RewardType);
}

void PlayerLeagueManager::OnOrderFailed(const Response& answer)
{
    Publish(LeagueRewardFailedMessage{Lib::Engine::Deref(RequestOf<Calls::LeagueRewardRequest>(answer)).StageId});
    Invalidate();
}

void PlayerLeagueManager::HandleRewardResponse(const Calls::LeagueRewardRequest& request, const Response& response)
{
    auto* crate = ResultOf<Responses::LeagueCrateRewardResponse>(response);
    auto* money = ResultOf<Responses::LeagueRewardResponse>(response);
    auto* ladder = crate || money ? _state->PlayerClassToState.Find(request.Class) : nullptr;
    if (ladder)
        ladder->RewardReceived.insert(request.StageId);

    // What came is asked for here: the gift's view may show another one by now.
    if (crate)
    {
        Publish(LeagueCrateRewardReceivedMessage{request.StageId, crate->CrateMetaUid, crate->RewardType});
        Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
    }
    else if (money)
    {
        Publish(LeagueRewardReceivedMessage{request.StageId, money->RewardAmount, money->RewardType});
        Publish(Currency::RequestCurrencyMessage());
        _state->IsRefresh = false;
        _state.Fire();
    }
}

}
