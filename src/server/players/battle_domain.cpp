#include "server/players/battle_domain.h"

#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/protocol/message_union.h"
#include "server/players/i_player_battle.h"

#include <algorithm>

namespace App::Server::Domain
{

using namespace Api::Protocol::Message::Calls;
using namespace Api::Protocol::Message::Events;
using namespace Mechanic::Battle;
using Impl::Shared::Component::Commands::CommandsCall;

BattleDomain::~BattleDomain()
{
    if (_entrypoint)
        _mechanic.DestroyPlayerEntrypoint(_player);
}

IPlayerBattle& BattleDomain::Entrypoint()
{
    if (!_entrypoint)
        _entrypoint = _mechanic.InitPlayerEntrypoint(_player, *this);
    return *_entrypoint;
}

template <class TCall, class Operation>
bool BattleDomain::Take(const Api::SharedCall& call, const Operation& operation)
{
    auto* record = dynamic_cast<const TCall*>(call.get());
    if (record && Entrypoint().IsValid())
        operation(*record);
    return record != nullptr;
}

bool BattleDomain::ProcessCall(const Api::SharedCall& call)
{
    // also without a battle: that is how he learns that he has none
    if (dynamic_cast<const BattleInvalidateCall*>(call.get()))
    {
        Entrypoint().Invalidate();
        return true;
    }

    auto& battle = _entrypoint;
    return Take<CommandsCall>(call, [&](auto& input) { battle->AcceptInput(input.CommandsSnapshot); }) ||
           Take<BattleConfirmPositionCall>(call, [&](auto&) { battle->ConfirmStartPosition(); }) ||
           Take<BattleSelectPositionCall>(call, [&](auto& choice) { battle->SelectStartPosition(choice.PointId); }) ||
           Take<BattleCollectLootCall>(call, [&](auto& wish) { battle->CollectLoot(wish.LootId); }) ||
           Take<BattleStartPositionsCall>(call, [&](auto&) { battle->GetDeploySettings(); }) ||
           Take<BattleSettingsCall>(call, [&](auto&) { battle->GetBattleSettings(); }) ||
           Take<BattleScrollSpectatorCall>(call, [&](auto& scroll) { battle->ScrollSpectator(scroll.Direction); });
}

void BattleDomain::Send(const IBaseEvent& event)
{
    const Api::SharedEvent lent(Api::SharedEvent(), &event);
    _connection->Send(lent, Api::Protocol::Message::EVENTS.DeliveryOf(event));
}

void BattleDomain::Answer(Api::SharedEvent event)
{
    const auto& content = *event;
    const std::type_index kind = typeid(content);
    if (const auto sent = std::ranges::find(_answers, kind, &SentAnswer::Kind); sent != _answers.end())
    {
        sent->Newest = std::move(event);
        return;
    }
    Send(content);
    _answers.push_back({kind, nullptr});
    _endOfFrame.AtEndOfFrame({this, &BattleDomain::SendNewestAnswers});
}

void BattleDomain::SendNewestAnswers()
{
    const auto answers = std::exchange(_answers, {});
    // his battle may have ended in this frame, and he has heard of it
    if (!_entrypoint || !_entrypoint->IsValid())
        return;
    for (auto& answer : answers)
        if (answer.Newest)
            Send(*answer.Newest);
}

void BattleDomain::HandleSnapshot(Payload payload, std::int32_t frame)
{
    Send(SnapshotAndSchemasEvent(std::move(payload), frame));
}

void BattleDomain::HandleNewSchemas(Payload payload) { Send(NewSchemasEvent(std::move(payload))); }
void BattleDomain::HandleImportantEvents(Payload payload) { Send(ImportantEvents(std::move(payload))); }

void BattleDomain::HandleReliableEvents(Payload payload, std::int32_t frame)
{
    Send(ReliableEvents(std::move(payload), frame));
}

void BattleDomain::HandleBattleState(PlayerBattleState state) { Send(BattleStateEvent(state)); }

void BattleDomain::HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings& settings)
{
    Answer(std::make_shared<BattleDeploySettingsEvent>(settings));
}

void BattleDomain::HandleBattleSettings(const Model::BattleSettings& settings)
{
    Answer(std::make_shared<BattleSettingsEvent>(settings));
}

void BattleDomain::HandleInventory(const BattleInventoryData& inventory)
{
    Answer(std::make_shared<BattleInventoryEvent>(inventory));
}

void BattleDomain::HandlePlayerInfoMapping(const BattlePlayerInfoMappingEvent::PlayerInfos& players)
{
    Answer(std::make_shared<BattlePlayerInfoMappingEvent>(players));
}

void BattleDomain::HandleBattleResult(const Model::BattlePlayerFinishData& result) { Send(BattleResultEvent(result)); }
void BattleDomain::HandleIdentityFabricEvent(std::uint32_t ownerId) { Send(IdentityFabricInitEvent(ownerId)); }
void BattleDomain::HandleNotification(const INotificationEvent& event) { Send(event); }

}
