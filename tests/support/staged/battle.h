#pragma once

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/foundation/model/i_battle_pass_ability_cast_handler.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/world/run_order.h"
#include "config/ab/features_data.h"
#include "engine/ecs/world.h"

#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Staged
{

using Lib::Engine::Guid;
using Lib::Engine::Map;

// A world for fights without a match around them: either everybody sees everybody or nobody does, and nobody is told
// what happens.
class Battle final : private Impl::Server::IConsumersHolder,
                     private Impl::Server::NoBattleStatistics,
                     private Impl::Server::IStatisticsDataProvider,
                     private Impl::Server::IBattlePassAbilityCastHandler,
                     private Impl::Shared::IVisibility
{
public:
    using Subject = Impl::Shared::Component::Subject;

    // An empty map. The world takes more systems until its start.
    Battle(const std::string& id, const Impl::Shared::Configs::ScenarioConfig& scenario,
           const App::Client::Shared::ABTesting::FeaturesData& features);
    ~Battle() override;

    // From the next frame on it runs with the frame loop.
    void Start(std::vector<ECS::SystemType> runOrder = Impl::Shared::BattleRunOrder());

    Entity AddHuman(const Guid& player, int team,
                    const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment, Vector2 place);
    // The fighter takes part, in the real world.
    void Enter(const Guid& player, Subject fighter);
    void Connect(const Guid& player, IPlayerBattleHandler& client) { _consumers.Set(player, &client); }

    // Without sight nobody aims by himself.
    bool HasSight = true;

private:
    const Map<Guid, IPlayerBattleHandler*>& Consumers() const override { return _consumers; }
    const Map<Guid, Subject>& Players() const override { return _players; }
    Guid GetPlayerId(std::uint32_t identity) const override;
    void UpdateInventoryByPlayerEntity(Entity) override {}

    bool IsVisible(Entity, Entity) override { return HasSight; }
    const std::vector<Entity>* GetActorsAroundPlayer(Entity) override { return &_fighters; }

    Impl::Server::ActorInfo GetActorInfo(Entity) override { return Impl::Server::ActorInfo::Unknown(); }
    void HandleAbilityCast(Entity, const Impl::Shared::Configs::AbilityConfig&,
                           Impl::Shared::Configs::AbilityType) override
    {}

    Map<Guid, IPlayerBattleHandler*> _consumers;
    Map<Guid, Subject> _players;
    std::vector<Entity> _fighters;
    Impl::Shared::CollidersFabric _areas;

public:
    Impl::Shared::Component::IdentityFabric Identities{Impl::Shared::Component::IdentityFabric::SERVER_OWNER_ID};
    ECS::World World;
    ECS::EntityManager& Entities = World.EntityManager();
};

}
