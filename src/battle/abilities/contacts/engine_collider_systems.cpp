/*
 * Keeps a collider in the main collision scene for each fighter and force field, and links the two
 * in both directions. AddEngineColliderSystem creates the twin, stores it in the entity's state
 * component and maps it back to the entity, which is how contact tests learn whom they have found.
 * The two update systems then compare the entity with the values last given to the twin, and write
 * to the scene when the difference is large enough.
 */
#include "battle/abilities/contacts/engine_collider_systems.h"

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/abilities/contacts/engine_collider_state.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"

#include <glm/geometric.hpp>

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::ColliderRadius;
using Component::Identity;
using Component::Collider::EngineColliderStateComponent;
using Component::Collider::InterruptProjectileData;
using Component::ShapeData::RingSegmentShapeData;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Lib::Engine::Collider2D;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::LayerHolder;

AddEngineColliderSystem::AddEngineColliderSystem()
    : Layer(LayerHolder::SERVER_CHARACTERS_LAYER),
      _forceFieldLayer(LayerHolder::FORCE_FIELDS_LAYER)
{}

Entity AddEngineColliderSystem::ColliderToEntity(Collider2D* collider) const
{
    auto found = _colliderToEntity.find(collider);
    return found == _colliderToEntity.end() ? Entity::Null : found->second;
}

void AddEngineColliderSystem::OnCreate()
{
    // Leaving out those with a state component gives each entity one twin, as AddTwin adds that
    // component.
    _addedGroup = MakeQuery().All<Identity, TransformComponent, ColliderRadius>().None<EngineColliderStateComponent>();
    _addForceFieldGroup = MakeQuery()
                              .All<Identity, TransformComponent, InterruptProjectileData, RingSegmentShapeData>()
                              .None<EngineColliderStateComponent>();
    // A disabled force field loses its twin and its state, so it can match the adding query again
    // once it is enabled.
    _removeForceFieldGroup =
        MakeQuery().All<Identity, EngineColliderStateComponent, ECS::Disabled, InterruptProjectileData>();
    // The state component outlives its entity, so a state without an Identity marks one that is
    // gone. Disabled ones are included, or their twins would stay in the scene.
    _removedGroup = MakeQuery().All<EngineColliderStateComponent>().None<Identity>().IncludeDisabled();
}

void AddEngineColliderSystem::OnUpdate()
{
    _addedGroup.ForEach([&](Entity entity, TransformComponent& transform, ColliderRadius& radius) {
        auto* name = EntityManager().Has<TagPlayer>(entity) ? "ColliderForPlayer_" : "ColliderForEntity_";
        // The circle already has its real radius and keeps the scale 1, unlike the sectors of
        // force fields, which are scaled up from radius 1.
        AddTwin(entity, {Lib::Engine::Shape2D::Circle(radius.Value)}, transform.Position, 0, Layer,
                name + std::to_string(entity.Index));
    });
    _addForceFieldGroup.ForEach([&](Entity entity, TransformComponent& transform, RingSegmentShapeData& segment) {
        AddTwin(entity, CollidersFabric::CreateSectorCollider(segment), transform.Position, transform.Rotation,
                _forceFieldLayer, "ForceFieldColliderFor_" + std::to_string(entity.Index));
    });
    _removeForceFieldGroup.ForEach([&](Entity entity, InterruptProjectileData&) { RemoveTwin(entity); });
    _removedGroup.ForEach([&](Entity entity, EngineColliderStateComponent&) { RemoveTwin(entity); });
}

void AddEngineColliderSystem::OnDestroy()
{
    // The scene is shared with other worlds, so only the twins listed in this world's map are
    // destroyed.
    for (auto& [collider, entity] : _colliderToEntity)
        CollisionScene2D::Main().Destroy(*collider);
    _colliderToEntity.clear();
}

void AddEngineColliderSystem::AddTwin(Entity entity, const AreaShape& area, Vector2 position, float rotation, int layer,
                                      std::string name)
{
    auto& twin = CollisionScene2D::Main().Create(area.Shape, area.At(position, rotation), layer, std::move(name));
    _colliderToEntity.emplace(&twin, entity);
    // These are the values that the update systems compare with. For force fields the scale is
    // MaxRadius, even if the sector has no area yet.
    EntityManager().Add(entity, EngineColliderStateComponent{&twin, position, area.Scale});
}

void AddEngineColliderSystem::RemoveTwin(Entity entity)
{
    // The pointer must be read before the state is removed. The map entry goes together with the
    // collider, as a later collider could get the same address and be taken for this entity.
    auto* twin = EntityManager().Get<EngineColliderStateComponent>(entity).Twin;
    _colliderToEntity.erase(twin);
    CollisionScene2D::Main().Destroy(*twin);
    EntityManager().Remove<EngineColliderStateComponent>(entity);
}

void UpdateEngineCollidersShapeData::OnCreate()
{
    _forceFields = MakeQuery().All<Identity, EngineColliderStateComponent, TransformComponent, RingSegmentShapeData>();
}

void UpdateEngineCollidersShapeData::OnUpdate()
{
    _forceFields.ForEach(
        [](EngineColliderStateComponent& state, TransformComponent& transform, RingSegmentShapeData& segment) {
            auto pose = state.Twin->Pose();
            // Measured against the radius last given, not that of the last tick, so slow growth
            // adds up: at 0.004 per tick the twin is resized in the third tick, at 0.012.
            bool isResized = std::abs(state.PreviousMaxRadius - segment.MaxRadius) > SCALE_EPS;
            if (!isResized && pose.Rotation == transform.Rotation)
                return;

            if (isResized)
            {
                // one that began without an extent has no shape yet
                if (state.Twin->Shape().Type() == Lib::Engine::Shape2D::Kind::Void)
                    state.Twin->SetShape(CollidersFabric::CreateSectorCollider(segment).Shape);
                // Scales the whole polygon of radius 1: a ring from 2 to 4 that grows to 6 then
                // reaches from 3 to 6.
                pose.Scale = {segment.MaxRadius, segment.MaxRadius};
                state.PreviousMaxRadius = segment.MaxRadius;
            }
            // The position in the pose stays as it was; UpdateEngineCollidersPositionSystem takes
            // care of it.
            pose.Rotation = transform.Rotation;
            state.Twin->SetPose(pose);
        });
}

void UpdateEngineCollidersPositionSystem::OnCreate()
{
    _twins = MakeQuery().All<Identity, EngineColliderStateComponent, TransformComponent>();
}

void UpdateEngineCollidersPositionSystem::OnUpdate()
{
    _twins.ForEach([](EngineColliderStateComponent& state, TransformComponent& transform) {
        Vector2 way = transform.Position - state.PreviousPosition;
        // The limit is squared, so a twin follows after more than 0.1 units of distance.
        if (glm::dot(way, way) <= MOVEMENT_EPS)
            return;

        state.Twin->SetPosition(transform.Position);
        // Stored only when the twin moves. If it were stored in each tick, someone creeping along
        // in tiny steps would leave his twin behind for good.
        state.PreviousPosition = transform.Position;
    });
}

}
