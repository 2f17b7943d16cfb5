/*
 * Finds whom projectiles touch by sweeping a circle along the way they came since the last look,
 * so fast ones don't jump over anybody. For each projectile the way is first cut at the nearest
 * obstacle that may stop it, then the fighters on the rest are handed to ProcessCollisions of the
 * base class. At the end a projectile that was stopped, or that dies on contact and hit someone,
 * has its node interrupted.
 */
#include "battle/abilities/contacts/projectile_collision_event_system.h"

#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/abilities/contacts/previous_transform.h"
#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/effects/node_calls.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine_support/scene/layer_holder.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Collider::InterruptProjectileData;
using Component::Collider::PreviousTransform;
using Component::Effect::EffectComponent;
using Component::Effect::GraphNodeReference;
using Component::ShapeData::ProjectileComponent;
using Component::Space::TransformComponent;
using Component::Trigger::ShapeContactSettings;
using Lib::Engine::Collider2D;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::Hit2D;
using Lib::Engine::LayerHolder;

ProjectileCollisionEventSystem::Path::Path(Vector2 from, Vector2 to)
    : From(from),
      Direction(0, 1),
      Length(glm::length(to - from))
{
    // one that stands still is tested where it is
    if (Length > 0)
        Direction = (to - from) / Length;
}

void ProjectileCollisionEventSystem::OnCreate()
{
    // The base class looks up the twins and the layer mask here, and both are needed in
    // UpdateImpl.
    ACollisionEventSystem::OnCreate();
    _projectileGroup = MakeQuery()
                           .All<TransformComponent, PreviousTransform, ProjectileComponent, ShapeContactSettings,
                                GraphNodeReference>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void ProjectileCollisionEventSystem::UpdateImpl()
{
    _projectileGroup.ForEach([&](Entity projectile, TransformComponent& transform, PreviousTransform& previous,
                                 ProjectileComponent& data, ShapeContactSettings& settings,
                                 GraphNodeReference& reference) {
        // The effect names the caster, without whom friend and foe can't be told apart. A
        // projectile without it reports no contacts, so whoever was inside leaves it.
        auto* effect = EntityManager().Find<EffectComponent>(reference.Effect);
        if (!effect)
            return;

        Path path(previous.Position, transform.Position);
        // Must come before the search for targets. On a way of 10 with a wall at 6, the length
        // becomes 6 and nobody behind the wall is hit. Obstacles are tested with CollisionRadius
        // and targets with Radius, so the two may differ in width.
        auto stop = FindStop(path, data.CollisionRadius, data.StoppedByCollisionMask, effect->Caster);
        if (stop)
        {
            path.Length = *stop;
            transform.SetWorldPosition(EntityManager(), path.End());
        }
        // Taken after a stop has moved the projectile, so that the next way begins where this one
        // ended.
        previous.Position = transform.Position;

        auto hits = Cast(path, data.Radius, EngineColliderLayerMask());
        std::ranges::transform(hits, _collisions.begin(), &Hit2D::Collider);
        // With DieOnContact just one target can enter, even if several are touched at once. Who
        // dodges doesn't count as entered, so the projectile may go on to the next.
        int entered = ProcessCollisions(projectile, std::span(_collisions).first(hits.size()), effect->Caster,
                                        data.DieOnContact ? 1 : settings.MaxContacts, data.TriggeredBy);

        // last, because the graph may answer with a new start
        if (stop || (data.DieOnContact && entered > 0))
            CallNode(*_effectSystem, *this, projectile,
                     [](Graph::ACompositeEcsNode& node, const Graph::EffectContext& context) {
                         node.InterruptNode(context);
                     });
    });
}

std::span<const Hit2D> ProjectileCollisionEventSystem::Cast(const Path& path, float radius, std::int32_t mask)
{
    // The result is a view into _hits, valid until the next cast overwrites it. FindStop may use
    // the same buffer because it returns a plain distance.
    int count = CollisionScene2D::Main().CastCircleAll(path.From, radius, path.Direction, path.Length, mask, _hits);
    return std::span(_hits).first(std::size_t(count));
}

std::optional<float> ProjectileCollisionEventSystem::FindStop(const Path& path, float radius, std::int32_t mask,
                                                              Entity caster)
{
    // An empty mask means that nothing stops this projectile, which saves the cast.
    if (mask == 0)
        return {};
    // Takes the first hit that may stop the projectile, which relies on hits being listed from
    // near to far.
    for (auto& hit : Cast(path, radius, mask))
        if (MayStop(*hit.Collider, caster))
            return hit.Distance;
    return {};
}

bool ProjectileCollisionEventSystem::MayStop(Collider2D& obstacle, Entity caster)
{
    Entity entity = Twins().ColliderToEntity(&obstacle);
    // the level stops everything, what belongs to another world nothing
    if (entity == Entity::Null)
        return obstacle.Layer() != Twins().Layer && obstacle.Layer() != LayerHolder::FORCE_FIELDS_LAYER;

    auto* field = EntityManager().Find<InterruptProjectileData>(entity);
    // A twin that isn't a force field stops the projectile if the mask includes its layer. A field
    // lets its owner's side through, unless InterruptOwnerProjectiles is set.
    return !field || field->InterruptOwnerProjectiles || IsEnemies(EntityManager(), field->Owner, caster);
}

}
