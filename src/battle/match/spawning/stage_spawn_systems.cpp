#include "battle/match/spawning/stage_spawn_systems.h"

#include "battle/actors/monster_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "config/battle_rules/chest_spawn_config.h"
#include "config/battle_rules/loot_spawn_config.h"
#include "config/battle_rules/mob_spawn_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "net/battle/protocol/events/notification_events.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::IdentityFabric;
using Configs::ScenarioConfig;
using Server::IPlayerNotificationSender;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

MonsterSpawnSystem::MonsterSpawnSystem(IPlayerNotificationSender& notifications, IdentityFabric& identities,
                                       const ScenarioConfig& scenario)
    : ASpawnSystem(*Game().MobSpawnConfig, notifications, scenario),
      _identities(identities)
{}

void MonsterSpawnSystem::SpawnObjects(std::span<const Point> points)
{
    Lib::Engine::Map<const Configs::Actor::MonsterConfig*, std::uint32_t> counts;
    for (auto& point : points)
    {
        CreateActorAtPosition(EntityManager(), _identities, point.Position2D(), point.Rotation2D, *point.Config);
        counts.GetOrAdd(point.Config)++;
    }

    for (auto [monster, count] : counts)
    {
        Api::Protocol::Message::Events::MonsterSpawnEvent announcement;
        announcement.MonsterName = monster->GetActorNameKeyForRegExp();
        announcement.MonsterCount = count;
        NotificationSender.SendNotificationToAllPlayers(announcement);
    }
}

ChestSpawnSystem::ChestSpawnSystem(IPlayerNotificationSender& notifications, IdentityFabric& identities,
                                   const ScenarioConfig& scenario)
    : ASpawnSystem(*Game().ChestSpawnConfig, notifications, scenario),
      _identities(identities)
{}

void ChestSpawnSystem::SpawnObjects(std::span<const Point> points)
{
    auto& entities = EntityManager();
    for (auto& point : points)
        entities.Add(
            CreateActorPreviewAtPosition(entities, _identities, point.Position2D(), point.Rotation2D, *point.Config),
            Component::Spawn::InSpawnProcess{SpawnConfig.GetSpawnDuration(), SpawnConfig.GetEndSpawnDuration()});
}

LootDropSpawnSystem::LootDropSpawnSystem(IPlayerNotificationSender& notifications, Server::Loot::LootRegistry& loot,
                                         IdentityFabric& identities, const ScenarioConfig& scenario)
    : ASpawnSystem(*Game().LootSpawnConfig, notifications, scenario),
      _loot(loot),
      _identities(identities)
{}

void LootDropSpawnSystem::SpawnObjects(std::span<const Point> points)
{
    constexpr std::uint16_t level = 1;
    for (auto& point : points)
        _loot.CreateStatic(EntityManager(), _identities, ResourceId<Configs::LootConfig>::GetId(point.Config), level,
                           point.Position, point.Rotation2D);
}

}
