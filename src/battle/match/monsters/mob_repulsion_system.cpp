/*
 * Turns the velocity that the brain gave a chasing monster by a push away from its neighbours, and
 * makes it look the same way. The brain writes a fresh heading in each tick of the chase, so a
 * kept push is added to that and doesn't pile up. The pushes are stored by identity and renewed
 * for part of the monsters at a time, which spreads the cost of the searches.
 */
#include "battle/match/monsters/mob_repulsion_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Identity;
using Component::Movement::DesiredLookDirection;
using Component::Movement::DesiredVelocity;
using Component::Space::TransformComponent;
using Lib::Engine::Mathematics::MathExtension;
using Lib::Engine::Mathematics::VectorExtension;

void MobRepulsionSystem::OnCreate()
{
    _mobGroup = MakeQuery()
                    .All<Component::Stats::TagAlive, TransformComponent, Component::Mob::StateBrainChasingOfAim,
                         DesiredVelocity, DesiredLookDirection, Identity>();
    _spatialBucketSystem = &Lib::Engine::Deref(World().FindSystem<SpatialBucketSystem>());
    _spatialBucketSystem->RegisterGroups({_mobGroup});
}

void MobRepulsionSystem::OnUpdate()
{
    ++_frameCount;
    _mobGroup.ForEach([&](Entity mob, Identity& identity, TransformComponent& transform, DesiredVelocity& velocity,
                          DesiredLookDirection& look) {
        if (VectorExtension::IsApproximatelyZero(velocity.Value))
            return;

        auto& repulsion = _repulsions.try_emplace(identity.Value, 0, 0).first->second;
        // The identity shifts the turn: monster 5 searches at frame counts 3, 7 and 11, monster 6
        // at 2, 6 and 10. Until its first turn a monster has a zero push.
        if ((identity.Value + _frameCount) % TIME_SLICES_COUNT == 0)
            repulsion = Repulsion(mob, transform.Position, velocity.Value);
        if (!VectorExtension::IsApproximatelyZero(repulsion))
            look.Value = velocity.Value = VectorExtension::NormalizeSafely(velocity.Value + repulsion, {0, 0});
    });
}

Vector2 MobRepulsionSystem::Repulsion(Entity mob, Vector2 position, Vector2 heading)
{
    _neighbours.clear();
    _spatialBucketSystem->FindInRadius(_mobGroup, mob, REPULSION_RADIUS, _neighbours);

    Vector2 sum(0, 0);
    for (Entity neighbour : _neighbours)
    {
        if (neighbour == mob)
            continue;
        auto away = position - EntityManager().Get<TransformComponent>(neighbour).Position;
        // Two monsters on the same spot have no direction apart, so chance gives one.
        if (VectorExtension::IsApproximatelyZero(away))
            away = MathExtension::RandomOnUnitCircle();
        float nearness = std::clamp(1 - glm::length(away) / REPULSION_RADIUS, 0.0f, 1.0f);
        // The weight falls smoothly from 1 at no distance to 0 at the radius: at distance 1
        // nearness is 0.5 and the weight 0.5, at 0.5 they are 0.75 and about 0.84.
        sum += VectorExtension::NormalizeSafely(away, {0, 0}) * (nearness * nearness * (3 - 2 * nearness));
    }

    // Only the part of the sum across the heading counts. For heading (1, 0), a sum of (0, 0.5)
    // gives 0.5 * 0.5 * 0.75, about 0.19 sideways, while (-0.5, 0) gives nothing.
    auto repulsion = sum * std::abs(MathExtension::Cross2d(heading, sum)) * REPULSION_POWER;
    // No longer than the unit heading it is added to, so it can't turn a monster back.
    return MathExtension::ClampLength(repulsion, 0, MAX_TOTAL_REPULSION_POWER);
}

}
