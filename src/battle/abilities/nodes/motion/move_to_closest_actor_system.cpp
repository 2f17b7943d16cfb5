/*
 * Pulls the subject of a running node towards the nearest living actor that the node's selector
 * accepts. The spatial buckets look for that actor among the attractors, which OnCreate has to
 * register with them before the first search. The pull is added to the subject's external
 * velocity, so it joins whatever else pushes there in the same tick instead of replacing it.
 */
#include "battle/abilities/nodes/motion/move_to_closest_actor_system.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "core/math/vector_extension.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Subject;
using Component::Effect::EffectComponent;
using Component::Effect::EffectReferenceComponent;
using Component::Movement::ExternalVelocity;
using Component::Space::TransformComponent;
using Lib::Engine::Mathematics::VectorExtension;

void MoveToClosestActorSystem::OnCreate()
{
    _motions = MakeQuery().All<Subject, MoveToClosestActor, EffectReferenceComponent>();
    // no reason to run by themselves
    _attractors =
        EntityManager()
            .MakeQuery()
            .All<TransformComponent, Component::Identity, Component::Stats::TagAlive, Component::Teams::TeamId>();
    _buckets = &World().ProvideSystem<SpatialBucketSystem>();
    _buckets->RegisterGroups({_attractors});
}

void MoveToClosestActorSystem::OnUpdate()
{
    _motions.ForEach([&](Subject& subject, MoveToClosestActor& motion, EffectReferenceComponent& reference) {
        // it may have vanished, evaded the node, or stand for good
        bool canMove = EntityManager().Has<TransformComponent>(subject.Entity) &&
                       EntityManager().Has<ExternalVelocity>(subject.Entity);
        // The selector is judged from the caster's side, not the subject's, so a node whose effect
        // is gone has nobody to judge by and doesn't pull.
        auto* effect = EntityManager().Find<EffectComponent>(reference.Effect);
        if (canMove && effect)
            Attract(subject.Entity, motion, effect->Caster);
    });
}

void MoveToClosestActorSystem::Attract(Entity subject, const MoveToClosestActor& motion, Entity caster)
{
    auto& entities = EntityManager();
    // buckets still hold who has died since the last tick
    auto attracts = [&](Entity actor) {
        return _attractors.Contains(actor) && IsMeant(motion.Selector, entities, caster, actor);
    };
    auto closest = _buckets->FindClosestInRadius(_attractors, subject, motion.Radius, attracts);
    if (closest == Entity::Null)
        return;

    auto way = entities.Get<TransformComponent>(closest).Position - entities.Get<TransformComponent>(subject).Position;
    float distanceSqr = glm::dot(way, way);
    // The pull falls with the square of the distance: with a MaxSpeed of 3 it is 0.75 at a
    // distance of 2, and 3 at 1 or nearer. Without that limit it would grow beyond all bounds as
    // the two meet.
    float speed = distanceSqr >= 1 ? motion.MaxSpeed / distanceSqr : motion.MaxSpeed;
    // Two that stand on the same spot have no direction between them; the zero fallback then
    // leaves the velocity as it is.
    entities.Get<ExternalVelocity>(subject).Value += VectorExtension::NormalizeSafely(way, {0, 0}) * speed;
}

}
