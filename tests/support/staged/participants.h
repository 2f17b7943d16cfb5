/*
 * Declares one object that plays several server roles at once, so that the systems can be given
 * the same instance under different interfaces. Systems report through the overrides, the reports
 * pile up in plain lists, and a test reads them back through the accessors. Enter and Connect fill
 * two separate maps: the first says who fights, the second who is sent data, and neither requires
 * the other. Nothing is removed from these maps and lists, so they cover the whole match.
 */
#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/i_battle_finish_handler.h"
#include "battle/foundation/model/i_battle_pass_ability_cast_handler.h"
#include "battle/foundation/model/i_battle_pass_loot_exchange_handler.h"
#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"
#include "engine/base/event_list.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Model
{
class IBattleParams;
}

namespace Mechanic::Battle::Staged
{

// Stands in for the server's battle manager and its results: knows who takes part, and writes down what the systems
// tell of them.
class Participants final : public Impl::Server::IConsumersHolder,
                           public IPlayerStateHolder,
                           public Impl::Server::IBattleFinishHandler,
                           public Impl::Server::IPlayerNotificationSender,
                           public Impl::Server::IBattlePassLootExchangeHandler,
                           public Impl::Server::IBattlePassAbilityCastHandler
{
public:
    using Guid = Lib::Engine::Guid;

    // One entry for a death or a win, added at the moment it is reported.
    struct Result
    {
        Subject Fighter;
        // nobody for winners, and for those whom the zone has killed alone
        Subject Killer;
        // A winner gets 1. For the dead it is the place that the reporting system passes in.
        std::int32_t Place;
    };

    // Only references are kept, so the parameters and the entity manager must outlive this object.
    Participants(Model::IBattleParams& parameters, ECS::EntityManager& entities)
        : _parameters(parameters),
          _entities(entities)
    {}

    // Has to come before a win is reported for the fighter, because HandlePlayerWin looks him up
    // among the entered players.
    void Enter(const Guid& player, Subject fighter);
    // Stores the address without owning the client, who must stay alive for as long as the systems
    // may use Consumers.
    void Connect(const Guid& player, IPlayerBattleHandler& client) { _consumers.Set(player, &client); }

    // in the order in which they came
    const std::vector<Result>& Results() const { return _results; }

    // the identities of the loot that was taken
    const std::vector<std::uint32_t>& TakenLoot() const { return _takenLoot; }
    // whose inventory was sent, each time
    const std::vector<Entity>& SentInventories() const { return _sentInventories; }

    // Hears every notice, whoever is connected. The receiver is Entity::Null where it is for all.
    std::function<void(Entity receiver, const Notification& notice)> OnNotice;

    const Lib::Engine::Map<Guid, IPlayerBattleHandler*>& Consumers() const override { return _consumers; }
    const Lib::Engine::Map<Guid, Subject>& Players() const override { return _players; }
    Guid GetPlayerId(std::uint32_t identity) const override;
    // Nothing is sent. The call is only noted, and repeated calls for one player leave repeated
    // entries.
    void UpdateInventoryByPlayerEntity(Entity playerEntity) override { _sentInventories.push_back(playerEntity); }

    std::vector<Guid> NotFinishedPlayers() const override;
    // With 10 entered and 3 marked as dying this gives 7. HandlePlayerDeath does not change the
    // count, so a death that was not marked before still counts as active.
    std::int32_t ActivePlayersCount() const override { return std::int32_t(_players.Count()) - _dyingCount; }
    bool IsDeveloper(const Guid&) const override { return false; }
    bool IsPlayerFinished(const Guid& playerId) const override;
    std::string GetPlayerFlags(const Guid& playerId) const override;
    void HandleBotRegistration(const Guid& botGuid,
                               const std::vector<Impl::Shared::Component::Inventory::Card>& botSkills,
                               std::int32_t teamId) override;
    // Counts calls and does not look at the subject, so it relies on one call for each dying
    // fighter.
    void MarkPlayerAsDying(Subject) override { ++_dyingCount; }

    void HandlePlayerDeath(Subject deceased, Subject killer, std::int32_t place) override;
    void HandlePlayerWin(std::uint32_t identityValue) override;

    void SendNotificationToPlayer(Entity playerEntity, const Notification& notification) override;
    void SendNotificationToAllPlayers(const Notification& notification) override;

    void HandleLootCollect(Entity looter, Entity lootEntity,
                           const Impl::Shared::Component::Loot::LootComponent& loot) override;

private:
    // these serve the players' result screens and the meta server, and there are neither
    using FinishData = Model::BattlePlayerFinishData;
    // Private here, yet still reachable through the interfaces, because access is checked against
    // the type of the reference. Callers have to cope with the null.
    const FinishData* GetPlayerFinishData(const Guid&) const override { return nullptr; }
    void HandlePlayerDeployed(const Guid&, Vector2, bool) override {}
    // Not the overload that records results: that one takes Subjects. A death reported only here
    // leaves no entry in Results.
    void HandlePlayerDeath(const Guid&, const FinishData&, bool, const BattlePassEvents&) override {}
    void HandlePlayerVictory(const Guid&, const FinishData&, bool, const BattlePassEvents&) override {}
    void CollectKillerData(Subject, Subject) override {}
    void HandleAbilityCast(Entity, const Impl::Shared::Configs::AbilityConfig&,
                           Impl::Shared::Configs::AbilityType) override
    {}

    Model::IBattleParams& _parameters;
    ECS::EntityManager& _entities;

    // Pointers to clients owned elsewhere.
    Lib::Engine::Map<Guid, IPlayerBattleHandler*> _consumers;
    // Filled by Enter alone, for humans and bots alike.
    Lib::Engine::Map<Guid, Subject> _players;
    std::int32_t _dyingCount = 0;
    // Shared by deaths and wins, and read by IsPlayerFinished, so an entry here also takes the
    // player out of NotFinishedPlayers.
    std::vector<Result> _results;
    std::vector<std::uint32_t> _takenLoot;
    std::vector<Entity> _sentInventories;
};

}
