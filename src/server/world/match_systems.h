#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{
class World;
}

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle
{
class IPlayerStateHolder;
}

namespace Mechanic::Battle::Model
{
class IBattleParams;
}

namespace Mechanic::Battle::Impl::Shared
{
class IVisibility;
}

namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Shared::System
{
class LootCollectionHandler;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootPositionSetter;
class LootRegistry;
}

// The systems that make a match of a fight. Add the blocks in this order, after those of fight_systems.h.
namespace Mechanic::Battle::Impl::Server
{

class BattlePassEventManager;
class HumanPlayerGuidExtractor;
class IBattleFinishHandler;
class IBattlePassLootExchangeHandler;
class IBattleStatisticsEmitter;
class IConsumersHolder;
class IPlayerNotificationSender;
class StatisticsDataProvider;

// What the systems of one match share. All of it outlives the world.
struct MatchServices
{
    const Model::IBattleParams& Parameters;
    const Lib::Engine::Pathfinding::BakedGraphProvider& Ground;
    Shared::Component::IdentityFabric& Identities;
    Loot::LootRegistry& LootRegistry;
    const Loot::LootPositionSetter& LootPositions;

    IConsumersHolder& Consumers;
    IPlayerNotificationSender& Notifications;
    IPlayerStateHolder& PlayerStates;
    IBattleFinishHandler& Results;

    IBattleStatisticsEmitter& Statistics;
    StatisticsDataProvider& StatisticsData;
    IBattlePassLootExchangeHandler& BattlePass;
};

// The rules: the zone, which is made with them, the astral world, healing, loot, deaths, places, monsters and what the
// zone's stages bring.
Shared::System::LootCollectionHandler& AddMatchSystems(ECS::World& world, const MatchServices& services,
                                                       Shared::IVisibility& visibility);

// monsters and summons alone, for a fight without a match
void AddMonsterSystems(ECS::World& world, Shared::Component::IdentityFabric& identities,
                       Shared::IVisibility& visibility);

// what moves bots once they are there
void AddBotSystems(ECS::World& world, const MatchServices& services);

// what clients, telemetry and the battle pass learn besides the rules' own reports
void AddReportSystems(ECS::World& world, const MatchServices& services, BattlePassEventManager& battlePassEvents,
                      const HumanPlayerGuidExtractor& humans);

// the debug display, god mode and god speed
void AddDeveloperSystems(ECS::World& world, const MatchServices& services);

}
