#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/node_part.h"
#include "battle/foundation/components/collision_type.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Makes a node's entity a projectile. Stands after the part that places it.
class ProjectilePart final : public NodePart
{
public:
    using CollisionType = Component::ShapeData::CollisionType;
    using ProjectileCollision = Component::ShapeData::ProjectileCollision;

    // with which it hits
    DataInputPort<float> Radius = 0.5f;
    CollisionType TriggeredBy = CollisionType::Enemy;
    bool DieOnContact = false;
    // what stops it
    ProjectileCollision Collision =
        ProjectileCollision(int(ProjectileCollision::StaticObstacles) | int(ProjectileCollision::ForceFields));
    // with which it is stopped
    float CollisionRadius = 0.5f;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<ProjectilePart>& type);
};

}
