#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/node_part.h"
#include "battle/foundation/components/collision_type.h"

// What gives the entities of nodes an area. Sizes are taken at every start.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// begins at its position and lies ahead of it
class RectShapePart final : public NodePart
{
public:
    DataInputPort<float> Width = 1;
    DataInputPort<float> Height = 2;
    Component::ShapeData::CollisionType TriggeredBy = Component::ShapeData::CollisionType::Enemy;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<RectShapePart>& type);
};

// opens ahead
class RingSegmentShapePart final : public NodePart
{
public:
    DataInputPort<float> AngleDegrees = 90;
    DataInputPort<float> InnerRadius = 0;
    DataInputPort<float> OuterRadius = 2;
    Component::ShapeData::CollisionType TriggeredBy = Component::ShapeData::CollisionType::Enemy;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<RingSegmentShapePart>& type);
};

// A ring segment that stops projectiles.
class ForceFieldShapePart final : public NodePart
{
public:
    // also those of the caster's own side
    bool InterruptOwnerProjectiles = false;
    DataInputPort<float> AngleDegrees = 360;
    DataInputPort<float> InnerRadius = 1.5f;
    DataInputPort<float> OuterRadius = 2;
    // whom it hits itself
    Component::ShapeData::CollisionType TriggeredBy = Component::ShapeData::CollisionType::Enemy;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<ForceFieldShapePart>& type);
};

}
