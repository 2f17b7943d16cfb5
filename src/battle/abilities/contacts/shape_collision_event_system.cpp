/*
 * Runs an overlap query for each shape and hands what it touches to ProcessCollisions, sorted by
 * distance. A shape reaches its effect through EffectReferenceComponent, and the effect names the
 * caster whose position the sorting starts from. One _collisions array serves all shapes in turn,
 * so its contents hold only until the next shape is handled.
 */
#include "battle/abilities/contacts/shape_collision_event_system.h"

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "engine/physics2d/collision_scene2d.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <tuple>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::ShapeData;
using Component::Effect::EffectComponent;
using Component::Effect::EffectReferenceComponent;
using Component::Space::TransformComponent;
using Component::Trigger::ShapeContactSettings;
using Lib::Engine::Collider2D;
using Lib::Engine::CollisionScene2D;

namespace
{

void SortByDistance(std::span<Collider2D*> colliders, Vector2 from)
{
    // The squared distance gives the same order as the distance without a root. The sort isn't
    // stable, so equals need the creation number: seen from (0, 0), colliders at (3, 4) and (0, 5)
    // both give 25, and the lower number goes first.
    std::ranges::sort(colliders, {}, [from](const Collider2D* collider) {
        Vector2 way = collider->Pose().Position - from;
        return std::tuple(glm::dot(way, way), collider->CreationNumber());
    });
}

}

template <class TShapeData>
void ShapeCollisionEventSystem<TShapeData>::OnCreate()
{
    ACollisionEventSystem::OnCreate();
    _shapeGroup =
        MakeQuery().template All<TransformComponent, TShapeData, ShapeContactSettings, EffectReferenceComponent>();
}

template <class TShapeData>
void ShapeCollisionEventSystem<TShapeData>::UpdateImpl()
{
    _shapeGroup.ForEach([&](Entity shape, TransformComponent& transform, TShapeData& data,
                            ShapeContactSettings& settings, EffectReferenceComponent& reference) {
        // a shape may outlive its effect, and the effect its caster
        auto* effect = EntityManager().template Find<EffectComponent>(reference.Effect);
        // Leaves this shape only; ForEach goes on with the next.
        if (!effect)
            return;

        auto area = _areas.GetCollider(data);
        int count = CollisionScene2D::Main().Overlap(area.Shape, area.At(transform.Position, transform.Rotation),
                                                     EngineColliderLayerMask(), _collisions);
        auto* caster = EntityManager().template Find<TransformComponent>(effect->Caster);
        // Entries from `count` on may be left from an earlier shape and must not be read. `count`
        // may not exceed MaxCollisions.
        auto touched = std::span(_collisions).first(count);
        // Sorted before ProcessCollisions, which gets the limit MaxContacts. Without a caster's
        // transform the shape's own position is the start.
        SortByDistance(touched, caster ? caster->Position : transform.Position);
        ProcessCollisions(shape, touched, effect->Caster, settings.MaxContacts, data.TriggeredBy);
    });
}

// The bodies of the template are in this file, so a new kind of shape data needs its own line here
// to link.
template class ShapeCollisionEventSystem<RectShapeData>;
template class ShapeCollisionEventSystem<CircleShapeData>;
template class ShapeCollisionEventSystem<RingSegmentShapeData>;

}
