/*
 * Gathers facts about the map once, so that bots can share them instead of searching for
 * themselves. One system refills two lists of landmarks by a radius search in the zone at a fixed
 * interval, and in the updates between only strikes out entries that are gone or dead. The other
 * pairs mobs with their prey anew in each update and filters the pairs when asked. Both keep their
 * vectors from one update to the next, so clearing them doesn't give the memory back.
 */
#include "bots/perception/map_watch_systems.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_drop_components.h"
#include "bots/perception/bot_system_group.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Actor;
using namespace Component::Mob;
using namespace Component::Stats;
using Component::Space::TransformComponent;
using Zone = Component::DeathZone::DeathZone;

class BotBlackboardSystem;

// so that no list grows in the middle of a battle
static constexpr std::size_t MostLandmarks = 32;
static constexpr std::size_t MostHunts = 256;

void BotMapEntitiesSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().Before<BotBlackboardSystem>();
}

void BotMapEntitiesSystem::OnCreate()
{
    auto landmarks = [&] {
        return MakeQuery()
            .All<TagAlive, TransformComponent, TagAlwaysVisibleOnBattleMap>()
            .None<Component::Motion::Status::InvisibilityStatus, InAstralWorld>();
    };
    // SpeedMax tells the two groups apart: one demands it and the other excludes it, so no entity
    // lands in both lists.
    _bossesGroup = landmarks().All<ActorIdComponent, SpeedMax>();
    _airdropGroup = landmarks().All<Server::Component::Loot::LootContainer>().None<SpeedMax>();
    _spatialBucketSystem = &Lib::Engine::Deref(World().FindSystem<SpatialBucketSystem>());
    _spatialBucketSystem->RegisterGroups({_bossesGroup, _airdropGroup});
    // Renew reads the zone without a check of its own and relies on this.
    RequireSingleton<Zone>();

    Bosses.reserve(MostLandmarks);
    Airdrops.reserve(MostLandmarks);
    _found.reserve(MostLandmarks);
}

void BotMapEntitiesSystem::OnUpdate()
{
    // Counted up before the test, so updates 1 to 9 find both lists empty, and the tenth fills
    // them first.
    if (++_frameCount % UPDATE_INTERVAL_IN_FRAMES == 0)
    {
        Renew(Bosses, _bossesGroup);
        Renew(Airdrops, _airdropGroup);
        return;
    }

    auto& entities = EntityManager();
    // Positions aren't renewed here and can be nine updates old. A landmark that turns invisible
    // or leaves the circle also stays until the next refill.
    for (auto* list : {&Bosses, &Airdrops})
        std::erase_if(*list,
                      [&](auto& entry) { return !entities.Exists(entry.Actor) || entities.Has<TagDead>(entry.Actor); });
}

void BotMapEntitiesSystem::Renew(std::vector<ActorWithInfo>& list, const ECS::Query& group)
{
    auto& zone = EntityManager().GetSingleton<Zone>();
    _found.clear();
    _spatialBucketSystem->FindInRadius(group, zone.CurrentPosition, zone.CurrentRadius, _found);

    list.clear();
    for (auto actor : _found)
        list.push_back({actor, EntityManager().Get<TransformComponent>(actor).Position});
}

// Always, so that the last hunt is forgotten too.
void PreyMobsSystem::Declare(ECS::SystemSchedule& runs) { runs.In<BotSystemGroup>().Always(); }

void PreyMobsSystem::OnCreate()
{
    _preyingMobs = MakeQuery()
                       .All<TagAlive, Prey>()
                       .Any<StateBrainAttackOfAim, StateBrainChasingOfAim>()
                       .None<StateBrainSeekingOfAim, StateBrainReturnToSpawner, StateBrainWaitingForReturnCooldown>();
    _preysToMobs.reserve(MostHunts);
    _answer.reserve(MostHunts);
}

void PreyMobsSystem::OnUpdate()
{
    _preysToMobs.clear();
    // Pairs rather than groups: two mobs after the same prey give two entries.
    _preyingMobs.ForEach([&](Entity mob, Prey& prey) { _preysToMobs.push_back({prey.Value, mob}); });
}

// Scans all pairs: with (A, m1), (B, m2) and (A, m3), asking for A gives m1 and m3. An unhunted
// target gives an empty span. The pairs date from the last update, so a mob that has died since
// can still be among them.
std::span<const Entity> PreyMobsSystem::GetPreyingMobsOnTarget(Entity target)
{
    _answer.clear();
    for (auto& hunt : _preysToMobs)
        if (hunt.Prey == target)
            _answer.push_back(hunt.Mob);
    return _answer;
}

}
