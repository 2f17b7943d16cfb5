#include "battle/foundation/space/transform_component.h"

#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Component::Space
{

using Lib::Engine::Mathematics::MathExtension;
using Lib::Engine::Mathematics::VectorExtension;

void Describe(Lib::Engine::EnumBuilder<FollowParentModes>& values)
{
    values.Define({VALUE(Nothing), VALUE(PositionAndRotation), VALUE(Position)});
}

TransformComponent::TransformComponent(Vector2 localPosition, float localRotation)
    : Position(localPosition),
      Rotation(localRotation),
      IsDirty(false),
      IsProcessed(false),
      Parent(Entity::Null),
      InheritMode(FollowParentModes::Nothing),
      _localPosition(localPosition),
      _localRotation(localRotation)
{}

TransformComponent::TransformComponent(Vector2 localPosition, float localRotation,
                                       const TransformComponent& parentTransform, Entity parentEntity,
                                       FollowParentModes inheritMode)
    : TransformComponent(localPosition, localRotation)
{
    Position = parentTransform.Position + MathExtension::Rotate(localPosition, parentTransform.Rotation);
    Rotation = parentTransform.Rotation + localRotation;
    Parent = parentEntity;
    InheritMode = inheritMode;
}

void TransformComponent::SetLocalPosition(Vector2 localPosition)
{
    _localPosition = localPosition;
    if (Parent == Entity::Null)
        Position = localPosition;
    IsDirty = true;
}

void TransformComponent::SetLocalRotation(float localRotation)
{
    _localRotation = localRotation;
    if (Parent == Entity::Null)
        Rotation = localRotation;
    IsDirty = true;
}

void TransformComponent::SetWorldPosition(const ECS::EntityManager& entityManager, Vector2 worldPosition)
{
    Position = worldPosition;
    auto* parent = entityManager.Find<TransformComponent>(Parent);
    SetLocalPosition(parent ? MathExtension::Rotate(worldPosition - parent->Position, -parent->Rotation)
                            : worldPosition);
}

void TransformComponent::Face(const ECS::EntityManager& entityManager, Vector2 direction)
{
    if (VectorExtension::IsApproximatelyZero(direction))
        return;
    SetLocalRotation(float(std::atan2(double(direction.x), double(direction.y))));
    ActualizeTransform(entityManager);
}

void TransformComponent::ActualizeTransform(const ECS::EntityManager& entityManager)
{
    if (Parent != Entity::Null)
    {
        // The local pose of an orphan still means a place beside the parent, not one on the map.
        if (auto* parent = entityManager.Find<TransformComponent>(Parent))
            return Follow(*parent);
        BecomeRoot();
    }
    Position = _localPosition;
    Rotation = _localRotation;
}

void TransformComponent::Follow(const TransformComponent& parent)
{
    if (InheritMode == FollowParentModes::Nothing)
        return;
    Position = parent.Position + MathExtension::Rotate(_localPosition, parent.Rotation);
    if (InheritMode == FollowParentModes::PositionAndRotation)
        Rotation = parent.Rotation + _localRotation;
}

void TransformComponent::BecomeRoot()
{
    Parent = Entity::Null;
    SetLocalPosition(Position);
    SetLocalRotation(Rotation);
}

}
