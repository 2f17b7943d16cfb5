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
class UpdateDeathZoneSystem;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootPositionSetter;
class LootRegistry;
}

// The systems that make a match of a fight. Add the blocks in this order, after those of fight_systems.h.
namespace Mechanic::Battle::Impl::Server
{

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

// also makes the zone
Shared::System::UpdateDeathZoneSystem& AddDeathZoneSystems(ECS::World& world, const MatchServices& services);

// how fighters come into the real world, and heal there
void AddAstralWorldSystems(ECS::World& world, const MatchServices& services);
void AddAutoHealSystems(ECS::World& world);

Shared::System::LootCollectionHandler& AddLootSystems(ECS::World& world, const MatchServices& services);

// Who has no health left dies; in teams he is knocked down first. Neither, where a developer has disabled death.
void AddKnockOutSystems(ECS::World& world, const MatchServices& services);

// kills, places, winners, and what telemetry learns of deaths
void AddResultSystems(ECS::World& world, const MatchServices& services);

// monsters and summons, also in a fight without a match
void AddMonsterSystems(ECS::World& world, Shared::Component::IdentityFabric& identities,
                       Shared::IVisibility& visibility);

// what each stage of the zone brings to the markers of the open scenes, and the warnings of abilities
void AddSpawnSystems(ECS::World& world, const MatchServices& services);

}
