#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system.h"

#include <string>
#include <unordered_map>

namespace Lib::Engine
{

class Collider2D;

}

// Fighters and force fields have twins in the collision scene, where contacts, shots and sight lines find them. Late
// in each tick twins are made and removed, then resized, then moved: so a tick finds everybody where the last one left
// him.
namespace Mechanic::Battle::Impl::Shared
{

struct AreaShape;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Makes and removes the twins. A fighter's keeps its first radius.
class AddEngineColliderSystem final : public ECS::System
{
public:
    AddEngineColliderSystem();

    // of fighters
    const int Layer;

    // Null for what is no twin of this world: others share the scene.
    Entity ColliderToEntity(Lib::Engine::Collider2D* collider) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void AddTwin(Entity entity, const AreaShape& area, Vector2 position, float rotation, int layer, std::string name);
    void RemoveTwin(Entity entity);

    const int _forceFieldLayer;
    ECS::Query _addedGroup;
    ECS::Query _addForceFieldGroup;
    ECS::Query _removeForceFieldGroup;
    ECS::Query _removedGroup;
    std::unordered_map<Lib::Engine::Collider2D*, Entity> _colliderToEntity;
};

// Lets force fields grow and turn. Their inner radius grows in proportion.
class UpdateEngineCollidersShapeData final : public ECS::System
{
public:
    static constexpr float SCALE_EPS = 0.01f;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _forceFields;
};

// Moves the twins of those who have come far enough.
class UpdateEngineCollidersPositionSystem final : public ECS::System
{
public:
    // of the squared distance
    static constexpr float MOVEMENT_EPS = 0.01f;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _twins;
};

}
