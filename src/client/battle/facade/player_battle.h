#pragma once

#include "app/reconnect/reconnect_mechanic.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "net/battle/transport/client.h"

namespace Mechanic::Battle::Impl::Shared::Component::Commands
{
struct CommandsSnapshot;
}

namespace Mechanic::Battle::Impl::Client
{

// The client's end of a battle's connection: requests become calls, and each event reaches all handlers, in their
// order. The server answers with events, where it answers at all. Without a connection requests are lost.
class PlayerBattle final : public Api::IBattleEventListener,
                           public Reconnect::IPlayerReconnectHandler,
                           public Lib::Engine::Disposable
{
public:
    // they outlive it
    using Handlers = std::vector<IPlayerBattleHandler*>;

    PlayerBattle(std::shared_ptr<Api::IClient> client, Handlers handlers);

    bool IsValid() const { return true; }

    // asks for the whole state of the battle
    void Invalidate();

    void AcceptInput(const Shared::Component::Commands::CommandsSnapshot& commandsSnapshot);
    void ConfirmStartPosition();
    void SelectStartPosition(std::int32_t positionId);
    void GetDeploySettings();
    void GetBattleSettings();
    void CollectLoot(std::uint32_t lootId);
    void ScrollSpectator(Shared::Component::Spectation::ScrollDirection direction);

    // An event that fails is logged, and costs no other one.
    void HandleServerEvent(const Api::SharedEvent& event) override;

    // Comes with each connection after the first event.
    void HandleConnectionUpdate() override;

    // Before that event: the request for the state may have been lost with an earlier connection.
    void HandleConnect() override;
    void HandleDisconnect(bool) override {}
    void HandleLatency(std::int32_t) override {}

    // stops listening, and disposes the handlers that can be
    void Dispose() override;

private:
    void CallReliably(const Api::SharedCall& call);
    void RepeatStart();

    const std::shared_ptr<Api::IClient> _client;
    const Handlers _handlers;
    Api::RemoveListener _removeListener;
    std::optional<std::int32_t> _startPosition; // his last choice
    bool _hasConfirmedStart = false;
    bool _hasAskedForState = false;
    bool _hasHeardServer = false;
};

}
