/*
 * Gives out AggressionTarget anew in each update: old targets are removed, hits are answered, and
 * then a quarter of the fighters and summons is checked for enemies in view. For ordinary monsters
 * the search starts from the fighter and finds the monsters around him; summoned and captured ones
 * search for themselves. Both hits and sightings of ordinary monsters end in ProvokeWithGroup,
 * which spreads the target to neighbours. Radius searches go through the spatial buckets, where
 * their queries are registered in OnCreate.
 */
#include "battle/match/monsters/aggro_mobs_system.h"

#include "battle/abilities/contacts/collision_matrix.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "config/game_config/game_config_provider.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine_support/profiling/scopes.h"
#include "engine_support/scene/layer_holder.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Mob;
using namespace Component::Stats;
using Component::Identity;
using Component::Motion::Status::InvisibilityStatus;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Component::Spawn::TagSummonedActor;
using Lib::Engine::LayerHolder;

static const auto& General() { return Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig; }

// What stops a walker, but for fences: a monster doesn't start a chase across water or a wall.
static std::int32_t SightBlockingLayers()
{
    // The XOR takes the see-through layer out, provided the mask has it: 0b1100 without layer 2 is
    // 0b1000. If the mask lacked that layer, the XOR would add it.
    return CollisionMatrix::GetCollisionMaskForLayer2D(LayerHolder::SERVER_CHARACTERS_LAYER) ^
           std::int32_t(1u << (int(LayerHolder::SEE_THROUGH_STATIC_OBSTACLES_LAYER) & 31));
}

AggroMobsSystem::AggroMobsSystem(IVisibility& visibility)
    : _visibility(visibility),
      _interestRadius(General().InterestRadius),
      _mobAggroRadius(General().MobGroupAggroRadius),
      _layerMask(SightBlockingLayers())
{}

void AggroMobsSystem::OnCreate()
{
    // Disabled entities count too, or one could come back with a target from an earlier tick.
    _provoked = MakeQuery().All<AggressionTarget>().IncludeDisabled();
    // Monsters on their way home can still be provoked by a hit or a neighbour, while the sight
    // search below takes only those that seek.
    _mobs = MakeQuery()
                .All<TransformComponent, TagAlive, Identity, VisionRadius, LastActingOnMe>()
                .Any<StateBrainSeekingOfAim, StateBrainReturnToSpawner>()
                .None<TagSummonedActor>();
    _seekingAggressiveMobs =
        MakeQuery()
            .All<TransformComponent, TagAlive, Identity, StateBrainSeekingOfAim, AggressionRadius>()
            .None<AggressionTarget>();
    // What summoned and captured monsters may pick. Knocked-down fighters are left in here, unlike
    // in the next query.
    _allVisibleLivingCreatures = MakeQuery()
                                     .All<TransformComponent, TagAlive, Identity>()
                                     .Any<TagMonster, TagChest, TagPlayer, Server::Component::TagDummy>()
                                     .None<InvisibilityStatus, InAstralWorld>();
    _playersAndSummoned = MakeQuery()
                              .All<TagAlive, TransformComponent, InRealWorld>()
                              .Any<TagPlayer, TagSummonedActor>()
                              .None<TagKnockedDown, InvisibilityStatus>();
    _summonedMobs = MakeQuery()
                        .All<TransformComponent, TagAlive, Identity, VisionRadius, LastActingOnMe,
                             StateBrainSeekingOfAim, AggressionRadius>()
                        .Any<TagSummonedActor, CaptureTargetComponent>();

    _spatialBucketSystem = &Lib::Engine::Deref(World().FindSystem<SpatialBucketSystem>());
    _spatialBucketSystem->RegisterGroups({_seekingAggressiveMobs, _mobs, _allVisibleLivingCreatures});
}

void AggroMobsSystem::OnUpdate()
{
    const App::Client::Battle::Graphics::Profiling::EngineProfilerScope scope("AggroMobsSystem");
    // Has to come first: AnswerHits skips whoever has a target, so one left from the last tick
    // would keep a monster from answering a new hit.
    EntityManager().Remove<AggressionTarget>(_provoked);
    AnswerHits(_summonedMobs);
    AnswerHits(_mobs);

    // With a count of 5 this is 1, so entries 1, 5 and 9 of ten have their turn, and 2 and 6 in
    // the next tick.
    const std::size_t first = ++_frameCount % TIME_SLICES_COUNT;
    // A copy can be walked in steps of four, and isn't affected by the targets added on the way.
    _playersAndSummoned.CopyTo(_slice);
    for (auto i = first; i < _slice.size(); i += TIME_SLICES_COUNT)
        ProcessMobAggressionToPlayer(_slice[i]);

    _summonedMobs.CopyTo(_slice);
    for (auto i = first; i < _slice.size(); i += TIME_SLICES_COUNT)
        ProcessSummonedAggressionToEnemies(_slice[i]);
}

void AggroMobsSystem::AnswerHits(const ECS::Query& mobs)
{
    auto& entities = EntityManager();
    mobs.ForEach([&](Entity mob, TransformComponent& transform, VisionRadius& vision, LastActingOnMe& hit) {
        Entity attacker = hit.Value;
        auto* place = entities.Find<TransformComponent>(attacker);
        // The last attacker may be gone by now, hence Find and not Get for his place.
        if (!place || !entities.Has<TagAlive>(attacker) || entities.Has<InvisibilityStatus>(attacker))
            return;
        // A captured monster that isn't a summon can be in both queries, and this keeps it from
        // answering twice. It also spares those whom a neighbour has already drawn along.
        if (entities.Has<AggressionTarget>(mob) || !IsEnemies(entities, mob, attacker))
            return;
        // Distance alone decides: a hit is answered even through a wall, without the sight checks
        // of the searches below.
        if (glm::distance(transform.Position, place->Position) < vision.Value)
            ProvokeWithGroup(mob, attacker);
    });
}

void AggroMobsSystem::ProcessMobAggressionToPlayer(Entity player)
{
    auto& entities = EntityManager();
    auto position = entities.Get<TransformComponent>(player).Position;
    _nearby.clear();
    // This radius caps that of the monsters: with 20 here, one with an AggressionRadius of 25
    // still notices nobody beyond 20.
    _spatialBucketSystem->FindInRadius(_seekingAggressiveMobs, player, _interestRadius, _nearby);
    for (Entity mob : _nearby)
    {
        auto radius = entities.Get<AggressionRadius>(mob);
        // Each monster's own radius narrows the search, and a fighter exactly on its edge isn't
        // noticed. Done before the sight line, which costs a cast.
        if (radius.Value <= glm::distance(position, entities.Get<TransformComponent>(mob).Position))
            continue;
        if (IsEnemies(entities, mob, player) && IsSightLineClear(player, mob, radius.CircleCastRadius) &&
            _visibility.IsVisible(mob, player))
            ProvokeWithGroup(mob, player);
    }
}

void AggroMobsSystem::ProcessSummonedAggressionToEnemies(Entity summoned)
{
    auto radius = EntityManager().Get<AggressionRadius>(summoned);
    auto isWanted = [&](Entity creature) {
        return IsEnemies(EntityManager(), summoned, creature) &&
               IsSightLineClear(summoned, creature, radius.CircleCastRadius) &&
               _visibility.IsVisible(summoned, creature);
    };
    // The filter works inside the search, so the result is the nearest enemy in view: one at 3
    // behind a wall loses to one at 5 in the open.
    Entity enemy =
        _spatialBucketSystem->FindClosestInRadius(_allVisibleLivingCreatures, summoned, radius.Value, isWanted);
    // Only the searcher gets the target here; no group is drawn along.
    if (enemy != Entity::Null)
        EntityManager().Add(summoned, AggressionTarget{enemy});
}

void AggroMobsSystem::ProvokeWithGroup(Entity mob, Entity target)
{
    auto& entities = EntityManager();
    // Set before the neighbours are visited, so that the monster is skipped if the search finds it
    // too.
    entities.Add(mob, AggressionTarget{target});

    // Needs a list of its own, since ProcessMobAggressionToPlayer is still walking _nearby when it
    // calls this.
    _group.clear();
    _spatialBucketSystem->FindInRadius(_mobs, mob, _mobAggroRadius, _group);
    // Neighbours that have a target keep it. The others get theirs directly, not by another call
    // of this method, so the alarm goes no further than one radius.
    for (Entity neighbour : _group)
        if (!entities.Has<AggressionTarget>(neighbour) && IsEnemies(entities, neighbour, target))
            entities.Add(neighbour, AggressionTarget{target});
}

// Both callers pass the CircleCastRadius of the one who would attack, even where the line starts
// at the fighter.
bool AggroMobsSystem::IsSightLineClear(Entity from, Entity to, float castRadius)
{
    auto start = EntityManager().Get<TransformComponent>(from).Position;
    auto way = EntityManager().Get<TransformComponent>(to).Position - start;
    return Lib::Engine::Mathematics::MathExtension::IsLineOfSightClear(start, glm::length(way), way, castRadius,
                                                                       _layerMask);
}

}
