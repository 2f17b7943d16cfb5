#include "client/battle/facade/player_battle.h"

#include "core/logging/debug_logger.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Api::Protocol::Message::Calls;
using namespace Api::Protocol::Message::Events;
using Lib::Engine::DeliveryMethod;
using Lib::Engine::Logging::DebugLogger;
using Shared::Component::Commands::CommandsCall;
using Shared::Component::Commands::CommandsSnapshot;

namespace
{

// a missing payload is a damaged one
Bytes BytesOf(const std::optional<Bytes>& payload) { return payload.value_or(Bytes()); }

void Deliver(const IBaseEvent& event, IPlayerBattleHandler& handler)
{
    if (auto* snapshot = dynamic_cast<const SnapshotAndSchemasEvent*>(&event))
        handler.HandleSnapshot(BytesOf(snapshot->Payload), snapshot->Frame);
    else if (auto* schemas = dynamic_cast<const NewSchemasEvent*>(&event))
        handler.HandleNewSchemas(BytesOf(schemas->Payload));
    else if (auto* important = dynamic_cast<const ImportantEvents*>(&event))
        handler.HandleImportantEvents(BytesOf(important->Payload));
    else if (auto* reliable = dynamic_cast<const ReliableEvents*>(&event))
        handler.HandleReliableEvents(BytesOf(reliable->Payload), reliable->Frame);
    else if (auto* deploy = dynamic_cast<const BattleDeploySettingsEvent*>(&event))
        handler.HandleDeploySettings(deploy->DeploySettings);
    else if (auto* settings = dynamic_cast<const BattleSettingsEvent*>(&event))
        handler.HandleBattleSettings(settings->BattleSettings);
    else if (auto* state = dynamic_cast<const BattleStateEvent*>(&event))
        handler.HandleBattleState(state->State);
    else if (auto* inventory = dynamic_cast<const BattleInventoryEvent*>(&event))
        handler.HandleInventory(inventory->BattleInventoryData);
    else if (auto* result = dynamic_cast<const BattleResultEvent*>(&event))
        handler.HandleBattleResult(result->PlayerFinishData);
    else if (auto* players = dynamic_cast<const BattlePlayerInfoMappingEvent*>(&event))
        handler.HandlePlayerInfoMapping(players->PlayerMapping.value_or(BattlePlayerInfoMappingEvent::PlayerInfos()));
    else if (auto* fabric = dynamic_cast<const IdentityFabricInitEvent*>(&event))
        handler.HandleIdentityFabricEvent(fabric->OwnerId);
    else if (auto* notification = dynamic_cast<const INotificationEvent*>(&event))
        handler.HandleNotification(*notification);
}

}

PlayerBattle::PlayerBattle(std::shared_ptr<Api::IClient> client, Handlers handlers)
    : _client(std::move(client)),
      _handlers(std::move(handlers)),
      _removeListener(_client->AddListener(*this))
{}

void PlayerBattle::CallReliably(const Api::SharedCall& call) { _client->Call(call, DeliveryMethod::ReliableOrdered); }

void PlayerBattle::Invalidate()
{
    _hasAskedForState = true;
    CallReliably(std::make_shared<BattleInvalidateCall>());
}

void PlayerBattle::AcceptInput(const CommandsSnapshot& commandsSnapshot)
{
    _client->Call(std::make_shared<CommandsCall>(commandsSnapshot), DeliveryMethod::Unreliable);
}

void PlayerBattle::ConfirmStartPosition()
{
    _hasConfirmedStart = true;
    CallReliably(std::make_shared<BattleConfirmPositionCall>());
}

void PlayerBattle::SelectStartPosition(std::int32_t positionId)
{
    _startPosition = positionId;
    CallReliably(std::make_shared<BattleSelectPositionCall>(positionId));
}

void PlayerBattle::GetDeploySettings() { CallReliably(std::make_shared<BattleStartPositionsCall>()); }

void PlayerBattle::GetBattleSettings() { CallReliably(std::make_shared<BattleSettingsCall>()); }

void PlayerBattle::CollectLoot(std::uint32_t lootId) { CallReliably(std::make_shared<BattleCollectLootCall>(lootId)); }

void PlayerBattle::ScrollSpectator(ScrollDirection direction)
{
    CallReliably(std::make_shared<BattleScrollSpectatorCall>(direction));
}

void PlayerBattle::HandleServerEvent(const Api::SharedEvent& event)
{
    _hasHeardServer = true;
    if (!event)
        return;

    if (auto* result = dynamic_cast<const BattleResultEvent*>(event.get()))
        DebugLogger::Log(Lib::Engine::Format("Battle result player place: {0}", result->PlayerFinishData.Place));

    try
    {
        for (auto* handler : _handlers)
            Deliver(*event, *handler);
    }
    catch (const std::exception&)
    {
        DebugLogger::LogException(std::current_exception());
    }

    if (auto* state = dynamic_cast<const BattleStateEvent*>(event.get());
        state && state->State == PlayerBattleState::Deployment)
        RepeatStart();
}

// The server says with each connection whether he still has to start. What he had chosen was lost with the one before.
void PlayerBattle::RepeatStart()
{
    if (_startPosition)
        SelectStartPosition(*_startPosition);
    if (_hasConfirmedStart)
        ConfirmStartPosition();
}

void PlayerBattle::HandleConnectionUpdate()
{
    for (auto* handler : _handlers)
        handler->OnReconnect();
    Invalidate();
}

void PlayerBattle::HandleConnect()
{
    if (_hasAskedForState && !_hasHeardServer)
        Invalidate();
}

void PlayerBattle::Dispose()
{
    // the client would go on telling of connections until its next event
    StopReceiving();
    if (auto remove = std::exchange(_removeListener, nullptr))
        remove();

    for (auto* handler : _handlers)
        if (auto* disposable = dynamic_cast<Lib::Engine::Disposable*>(handler))
            disposable->Dispose();
}

}
