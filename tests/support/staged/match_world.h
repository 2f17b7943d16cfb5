#pragma once

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/world/run_order.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/loot/loot_position_setter.h"
#include "battle/match/loot/loot_registry.h"
#include "battle/match/statistics/statistics_data_provider.h"
#include "engine/base/guid.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_schedule.h"
#include "engine/ecs/world.h"
#include "tests/support/staged/participants.h"

#include <memory>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{
class VisibilityGrid;
}

namespace Mechanic::Battle::Impl::Shared
{
class IVisibility;
}

namespace Mechanic::Battle::Staged
{

// A battle as the meta server would assign it: so many humans, who all have the same league points, in teams of so
// many.
std::unique_ptr<Model::BattleParameters> AssignBattle(std::string mode, int leaguePoints, int humans,
                                                      int squadCapacity);

// The players of such a battle are numbered from 0, the humans first.
Lib::Engine::Guid IdOfPlayer(int number);

// What a match knows of its map besides the open scene.
struct Ground
{
    const Lib::Engine::Pathfinding::BakedGraphProvider& Graph;
    // none: nobody can hide
    const Impl::Server::Visibility::BakedVisibility::VisibilityGrid* Hideouts = nullptr;
};

// All rules of a match, with stand-ins for the server and without its deployment. Nobody steers its fighters.
// Its arguments must outlive it.
class MatchWorld final
{
public:
    // The world takes more systems until its start.
    MatchWorld(Model::IBattleParams& parameters, const Ground& ground,
               Impl::Server::IBattleStatisticsEmitter& statistics);
    ~MatchWorld();

    // Fills the markers of the open scene. From the next frame on it runs with the frame loop.
    void Start(std::vector<ECS::SystemType> runOrder = Impl::Shared::BattleRunOrder());

    // The fighter of that player, in the astral world. Numbers beyond the humans' are bots, who fill up the teams.
    Entity Deploy(int number, Vector2 place);

    Impl::Shared::IVisibility& Visibility() { return *_visibility; }

    ECS::World World;
    ECS::EntityManager& Entities = World.EntityManager();
    Impl::Shared::Component::IdentityFabric Identities{Impl::Shared::Component::IdentityFabric::SERVER_OWNER_ID};
    Impl::Server::Loot::LootRegistry Loot;
    Staged::Participants Participants;

private:
    void AddSystems(const Ground& ground, Impl::Server::IBattleStatisticsEmitter& statistics);
    Impl::Shared::Component::Subject CreateBot(int number, Vector2 place);

    Model::IBattleParams& _parameters;
    Impl::Server::Loot::LootPositionSetter _lootPositions;
    Impl::Server::StatisticsDataProvider _statisticsData{Entities, Participants, Participants};
    Impl::Shared::CollidersFabric _areas;
    Impl::Shared::IVisibility* _visibility = nullptr;
};

}
