#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "battle/abilities/effects/transform_part.h"
#include "battle/abilities/nodes/shapes/shape_common_part.h"
#include "battle/foundation/components/shape_components.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::ScalerData::IVfxScalerData;

// the present size
IVfxScalerData GetScalerData(const Component::ShapeData::CircleShapeData& shape);
IVfxScalerData GetScalerData(const Component::ShapeData::RectShapeData& shape);
IVfxScalerData GetScalerData(const Component::ShapeData::RingSegmentShapeData& shape);
IVfxScalerData GetScalerData(const Component::ShapeData::ProjectileComponent& shape);

// The base of nodes whose entity is an area or a projectile, and hits whom it touches. Derived classes add a
// ShapeCommonPart and the part that writes TShapeData:
//
//     DescribeShape(type, FIELD(ShapeCommon), FIELD(Shape));
template <class TShapeData>
class AShapeNode : public ACompositeEcsNode
{
public:
    EntityOutputPort Self = Exposes<Component::Space::TransformComponent, TShapeData>;
    // lets a visual effect have the size of the shape
    DataOutputPort<IVfxScalerData> ScalerData;
    LifecyclePart Lifecycle;
    TransformPart Transform;

    void OnEnable() override
    {
        ACompositeEcsNode::OnEnable();
        Self.Bind([this](const EffectContext& context) { return GetEntity(context); });
        ScalerData.Bind([this](const EffectContext& context) { return GetScalerData(GetShape(context)); });
    }

protected:
    const TShapeData& GetShape(const EffectContext& context)
    {
        return context.EntityManager().template Get<TShapeData>(GetEntity(context));
    }

    template <class T>
    static void DescribeShape(Lib::Engine::TypeBuilder<T>& type, Lib::Engine::Field common, Lib::Engine::Field shape)
    {
        type.template Define<ACompositeEcsNode>({
            FIELD(Self),
            FIELD(ScalerData),
            FIELD(Lifecycle),
            FIELD(Transform),
            common,
            shape,
        });
    }
};

}
