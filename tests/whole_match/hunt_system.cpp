/*
 * Steers all living fighters to their nearest monster and takes health from it once they are in
 * reach. It only lowers the health: a monster is cleared away when it carries the tag for the
 * dead, and then first drops its loot and is destroyed afterwards. The three queries made at
 * creation separate hunters, living prey and dead monsters. The same tick count sets the rhythm of
 * the hits for all hunters.
 */
#include "tests/whole_match/hunt_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/factory/create_loot.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "engine/base/random.h"
#include "engine/ecs/entity_manager.h"

#include <glm/geometric.hpp>

#include <limits>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Impl::Server::Component::Loot::LootCategory;
using Impl::Server::Component::Loot::LootContainer;
using Space::TransformComponent;
using Stats::Health;

static constexpr float Reach = 1.5f;
// All hunters hit in the same ticks. One hunter in reach from the start takes 50 in tick 5 and 50
// in tick 10, so a monster with 100 health is then at 0.
static constexpr int TicksPerHit = 5;
static constexpr std::int32_t Hit = 50;

void HuntSystem::OnCreate()
{
    _hunters = MakeQuery().All<Snapshot::TagPlayer, Stats::TagAlive, TransformComponent, Movement::DesiredVelocity>();
    // Disabled monsters count as prey too, so a hunter also finds those.
    _prey = MakeQuery().All<Mob::TagMonster, Stats::TagAlive, TransformComponent, Health>().IncludeDisabled();
    _dead = MakeQuery().All<Mob::TagMonster, Stats::TagDead>();
}

void HuntSystem::OnUpdate()
{
    bool areHitting = ++_tick % TicksPerHit == 0;
    _hunters.ForEach([&](TransformComponent& transform, Movement::DesiredVelocity& velocity) {
        auto prey = FindNearestPrey(transform.Position);
        if (prey == Entity::Null)
        {
            // Without this he would keep the velocity of his last chase.
            velocity.Value = {0, 0};
            return;
        }

        // The way isn't normalised: a monster 10 away gives a desired velocity of length 10.
        auto way = EntityManager().Get<TransformComponent>(prey).Position - transform.Position;
        bool isInReach = glm::length(way) < Reach;
        velocity.Value = isInReach ? Vector2(0, 0) : way;
        // Takes effect at once. A hunter who comes later in the same tick no longer finds a
        // monster whose health is used up and turns to the next one.
        if (isInReach && areHitting)
            EntityManager().Get<Health>(prey).Value -= Hit;
    });

    for (auto monster : _dead.Entities())
    {
        // The loot takes place, identity and actor from the monster, so it must be dropped before
        // the entity is gone.
        DropLoot(monster);
        EntityManager().DestroyEntity(monster);
    }
}

// Compares all prey for each hunter. Monsters without health that still carry the tag for the
// living are skipped; of two equally near, the first one found stays. Null means that nothing is
// left to hunt.
Entity HuntSystem::FindNearestPrey(Vector2 place) const
{
    auto nearest = Entity::Null;
    float shortest = std::numeric_limits<float>::max();
    _prey.ForEach([&](Entity monster, TransformComponent& transform, Health& health) {
        auto distance = glm::distance(transform.Position, place);
        if (health.Value <= 0 || distance >= shortest)
            return;
        nearest = monster;
        shortest = distance;
    });
    return nearest;
}

void HuntSystem::DropLoot(Entity monster)
{
    auto& entities = EntityManager();
    auto* table = entities.Get<LootContainer>(monster).LootDropTableId.Resource();
    if (!table)
        return;

    // The drop has to be calculated for the present category before it can be fetched. The list is
    // emptied in between, or the last victim's loot would drop again.
    table->CalculateDrop(entities.GetSingleton<LootCategory>().Value);
    _drop.clear();
    table->GetDropWithLevel(_drop);
    for (auto& drop : _drop)
        Impl::Shared::CreateLoot(
            entities, _identities,
            {.LootConfigId = drop.Id,
             .Position = entities.Get<TransformComponent>(monster).Position + Lib::Engine::Random::InsideUnitCircle(),
             .Origin = {.Identity = entities.Get<Identity>(monster),
                        .IsBot = false,
                        .IsDummy = false,
                        .ActorConfig = entities.Get<Actor::ActorIdComponent>(monster).Value},
             .Level = drop.Level,
             .Model = drop.Model,
             .Color = drop.Color});
}

}
