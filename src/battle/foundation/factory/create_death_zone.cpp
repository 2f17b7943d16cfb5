/*
 * Creates the single entity that holds the state of the death zone, with its effect, its team and
 * its circles.
 */
#include "battle/foundation/factory/create_death_zone.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/identity/team_id.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

Entity CreateDeathZone(ECS::EntityManager& entities, std::int32_t iteration, const Configs::EffectConfig* effect,
                       Vector2 center, Vector2 nextCenter, float radius, float nextRadius)
{
    using Component::DeathZone::DeathZone;
    using Component::Teams::TeamId;

    auto zone = entities.CreateEntity(ECS::Archetype::Of<DeathZone, TeamId>());
    // Last and Current both take the present circle and only Next differs: with radius 50 and
    // nextRadius 30 the three radii are 50, 50 and 30. The effect is kept as an id, not as the
    // pointer.
    entities.Set(zone, DeathZone{
                           .EffectId = ResourceId<Configs::EffectConfig>::GetId(effect),
                           .CurrentIteration = iteration,
                           .LastRadius = radius,
                           .CurrentRadius = radius,
                           .NextRadius = nextRadius,
                           .LastPosition = center,
                           .CurrentPosition = center,
                           .NextPosition = nextCenter,
                           .CurrentTimerTimeLeft = 0,
                           .IsChanging = false,
                       });
    // The same team number that CreateDummyPlayerSubjectAtPosition gives to a fighter without a
    // side.
    entities.Set(zone, TeamId{-1});
    return zone;
}

}
