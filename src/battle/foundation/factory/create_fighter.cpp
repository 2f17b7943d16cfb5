/*
 * Creates the entities of humans, bots and practice dummies. All of them pass through
 * CreateFighter, which lays out the player archetype and writes identity, base stats, health,
 * collider, team and place. What sets the kinds apart is added afterwards: a human number, the bot
 * ids or the dummy tag. Human numbers come from a counter in the NextPlayerId singleton, so the
 * order of creation decides who gets which.
 */
#include "battle/foundation/factory/create_fighter.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_table.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component;
using namespace Component::Stats;
using ECS::Buffer;

// The layout that all kinds of fighter share. The factories reach these components with Set and
// Get and use Add only for what is not listed here, so a component taken off this list needs an
// Add elsewhere.
ECS::Archetype GetPlayerArchetype()
{
    auto types = ECS::Archetype::Of<
        Identity, Inventory::PlayerClassComponent, Inventory::EquippedItems, Buffer<Inventory::ConsumableSlot>,
        Buffer<Inventory::Card>, Snapshot::TagPlayer, TagAlive, Health, Aiming::AbilityAimingRadius,
        Trigger::TagCollisionTriggerTarget, ColliderRadius, TagWinnablePlayer, Actor::TagActorVisibleOnMinimap,
        LastActingOnMe, Space::TransformComponent, PlayerKills, Server::Component::AttackStatistics,
        Buffer<OffendedTargets::OffendedTarget>, OffendedTargets::LastManuallyAttackedTarget, StatBonus, Teams::TeamId,
        CanSeeInsideBuildings, LocatedInsideBuildings, SeenByHumanPlayers, Mob::CaptureSourceComponent>();
    types.Add(ECS::Archetype::Of<Movement::LookDirection, Movement::DesiredLookDirection, Movement::DesiredVelocity,
                                 Movement::ExternalVelocity, Movement::ActualVelocity, Movement::ActionPermissions>());
    // One component for each row of the table. A new stat thus reaches the fighters without a
    // change here, and CreateFighter counts on finding it when it writes the base values.
    for (auto& stat : StatTable())
        types.Add(stat.Component());
    return types;
}

namespace
{

// The identity comes in already allocated, and the returned Subject pairs it with the new entity.
// Class, items, cards and consumables are left to the functions of equip_fighter.cpp.
Subject CreateFighter(ECS::EntityManager& entities, float colliderRadius, const Configs::IBaseStats& stats,
                      Identity identity, Vector2 startPosition, std::int32_t teamId)
{
    auto fighter = entities.CreateEntity(GetPlayerArchetype());
    entities.Set(fighter, identity);
    // The component is fetched by its runtime type, because a loop over the table has no static
    // type to name; the row itself knows which value of stats belongs in it.
    for (auto& stat : StatTable())
        stat.SetBase(entities.Get(fighter, stat.Component()), stats);
    // Taken from the same stats as the base values: a cap of 1200 gives 1200 health.
    entities.Set(fighter, Health{stats.Base().HealthCap});
    entities.Set(fighter, ColliderRadius{colliderRadius});
    entities.Set(fighter, Teams::TeamId{teamId});
    entities.Set(fighter, Space::TransformComponent(startPosition, 0));
    // Not part of GetPlayerArchetype, so an entity made from that archetype alone has no such
    // buffer.
    entities.Add<Buffer<Loot::IgnoringLoot>>(fighter);
    return identity.CreateSubject(fighter);
}

}

Subject CreateHumanPlayerSubjectAtPosition(ECS::EntityManager& entities, const Configs::PlayerConfig& playerConfig,
                                           const Configs::IBaseStats& stats, Identity identity, Vector2 startPosition,
                                           std::int32_t teamId)
{
    auto human = CreateFighter(entities, playerConfig.ColliderRadius, stats, identity, startPosition, teamId);
    AddHumanIdToPlayer(entities, human.Entity);
    return human;
}

// Other than for humans and dummies, the collider radius comes from the global game config; the
// caller decides only stats, identity, place and team.
Subject CreateBotPlayerSubjectAtPosition(ECS::EntityManager& entities, const Configs::IBaseStats& stats,
                                         Identity identity, Vector2 startPosition, std::int32_t teamId,
                                         bool isInHumanTeam)
{
    using namespace Server::Component;
    auto& config = Configs::GameConfigProvider::Instance().GetGameConfig();
    auto& generator = config.DefaultBotGeneratorConfig;
    BotIdComponent botId{generator->BotConfig.Id()}; // first what may fail

    auto bot = CreateFighter(entities, config.PlayerConfig.ColliderRadius, stats, identity, startPosition, teamId);
    // A bot in a team without humans gets no HumanPlayerId.
    if (isInHumanTeam)
        AddHumanIdToPlayer(entities, bot.Entity);
    entities.Add(bot.Entity, botId);
    entities.Add(bot.Entity, BotGeneratorComponent{generator.Id()});
    return bot;
}

Subject CreateDummyPlayerSubjectAtPosition(ECS::EntityManager& entities, const Configs::PlayerConfig& playerConfig,
                                           Identity identity, Vector2 startPosition)
{
    // The stats are those of the player config itself, not of a class, and no human number is
    // given.
    auto dummy = CreateFighter(entities, playerConfig.ColliderRadius, playerConfig.Stats, identity, startPosition, -1);
    entities.Add<Server::Component::TagDummy>(dummy.Entity);
    return dummy;
}

void AddHumanIdToPlayer(ECS::EntityManager& entities, Entity fighter)
{
    auto* next = entities.FindSingleton<NextPlayerId>();
    // Both conditions are checked before the counter moves, so a repeated call uses up no number.
    if (!next || entities.Has<HumanPlayerId>(fighter))
        return;
    // The argument is evaluated before Add runs, so the pointer into the singleton is no longer
    // used when Add changes the fighter's components. With Id at 4 the fighter gets 4 and the
    // singleton holds 5.
    entities.Add(fighter, HumanPlayerId(next->Id++));
}

}
