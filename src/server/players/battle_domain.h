#pragma once

#include "battle/foundation/replication/player_battle_handler.h"
#include "engine/base/receiver.h"
#include "engine/loop/delayed_call.h"
#include "net/battle/transport/router.h"
#include "server/players/i_server_mechanic.h"

#include <typeindex>
#include <vector>

namespace App::Server::Domain
{

// Where one player's connection meets the battle: his calls become operations of his entry point, and what the battle
// has for him becomes events. It stays through reconnections and from battle to battle.
class BattleDomain final : public Api::IRoutingDomain,
                           public Mechanic::Battle::IPlayerBattleHandler,
                           public Lib::Engine::Receiver
{
public:
    // The mechanic must outlive it. The writer is lent each event for the call only.
    BattleDomain(Mechanic::IServerMechanic& mechanic, std::shared_ptr<Api::EventWriter> connection,
                 const Lib::Engine::Guid& player)
        : _mechanic(mechanic),
          _player(player),
          _connection(std::move(connection))
    {}
    ~BattleDomain() override;

    // The first call that it takes is the player's admission.
    bool ProcessCall(const Api::SharedCall& call) override;

    void HandleSnapshot(Payload payload, std::int32_t frame) override;
    void HandleNewSchemas(Payload payload) override;
    void HandleImportantEvents(Payload payload) override;
    void HandleReliableEvents(Payload payload, std::int32_t frame) override;

    void HandleBattleState(Mechanic::Battle::PlayerBattleState state) override;
    void HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings& settings) override;
    void HandleBattleSettings(const Mechanic::Battle::Model::BattleSettings& settings) override;
    void HandleInventory(const Mechanic::Battle::BattleInventoryData& inventory) override;
    void
    HandlePlayerInfoMapping(const Lib::Engine::Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                                   Mechanic::Battle::Impl::Server::BattlePlayerInfo>& players) override;
    void HandleBattleResult(const Mechanic::Battle::Model::BattlePlayerFinishData& result) override;
    void HandleIdentityFabricEvent(std::uint32_t ownerId) override;
    void OnReconnect() override {}
    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& event) override;

private:
    Mechanic::Battle::IPlayerBattle& Entrypoint();

    // Takes a call of that class. Without a valid battle nothing comes of it.
    template <class TCall, class Operation>
    bool Take(const Api::SharedCall& call, const Operation& operation);

    void Send(const Api::Protocol::Message::Events::IBaseEvent& event);

    // For large events that a player can cause as often as he likes. The first of a kind is sent at once, and of all
    // further ones in that frame the newest at its end.
    void Answer(Api::SharedEvent event);
    void SendNewestAnswers();

    Mechanic::IServerMechanic& _mechanic;
    const Lib::Engine::Guid _player;
    const std::shared_ptr<Api::EventWriter> _connection;
    std::shared_ptr<Mechanic::Battle::IPlayerBattle> _entrypoint;

    struct SentAnswer
    {
        std::type_index Kind;
        Api::SharedEvent Newest;
    };
    std::vector<SentAnswer> _answers; // of this frame
    Lib::Engine::DelayedCall _endOfFrame;
};

}
