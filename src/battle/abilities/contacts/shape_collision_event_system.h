#pragma once

#include "battle/abilities/contacts/collision_event_system.h"

#include <array>

namespace Mechanic::Battle::Impl::Shared
{

class CollidersFabric;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Finds whom the areas of one kind touch: circles, rectangles or ring segments. Where an area takes only some, those
// nearest to its caster come first.
template <class TShapeData>
class ShapeCollisionEventSystem final : public ACollisionEventSystem
{
public:
    explicit ShapeCollisionEventSystem(CollidersFabric& areas) : _areas(areas) {}

protected:
    void OnCreate() override;
    void UpdateImpl() override;

private:
    CollidersFabric& _areas;
    ECS::Query _shapeGroup;
    std::array<Lib::Engine::Collider2D*, MaxCollisions> _collisions{};
};

}
