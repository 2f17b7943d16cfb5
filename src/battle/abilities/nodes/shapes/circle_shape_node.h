#pragma once

#include "battle/abilities/nodes/shapes/shape_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class CircleShapePart final : public NodePart
{
public:
    DataInputPort<float> CircleRadius = 2;
    Component::ShapeData::CollisionType TriggeredBy = Component::ShapeData::CollisionType::Enemy;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<CircleShapePart>& type);
};

// The most common area. Visual effects learn beforehand how the animation that it starts will resize it.
class CircleShapeNode final : public AShapeNode<Component::ShapeData::CircleShapeData>
{
public:
    ShapeCommonPart ShapeCommon;
    CircleShapePart Shape;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<CircleShapeNode>& type)
    {
        DescribeShape(type, FIELD(ShapeCommon), FIELD(Shape));
    }
};

}
