#pragma once

#include "battle/abilities/contacts/collision_event_system.h"
#include "engine/physics2d/collision_scene2d.h"

#include <array>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Finds what projectiles meet on their way since the last tick, however fast they are. The first obstacle stops and
// ends them; whoever stands before it is hit.
class ProjectileCollisionEventSystem final : public ACollisionEventSystem
{
protected:
    void OnCreate() override;
    void UpdateImpl() override;

private:
    struct Path
    {
        Vector2 From, Direction;
        float Length;

        Path(Vector2 from, Vector2 to);
        Vector2 End() const { return From + Direction * Length; }
    };

    std::span<const Lib::Engine::Hit2D> Cast(const Path& path, float radius, std::int32_t mask);
    // how far it comes, if something stops it
    std::optional<float> FindStop(const Path& path, float radius, std::int32_t mask, Entity caster);
    bool MayStop(Lib::Engine::Collider2D& obstacle, Entity caster);

    ECS::Query _projectileGroup;
    EffectSystem* _effectSystem = nullptr;
    std::array<Lib::Engine::Hit2D, MaxCollisions> _hits{};
    std::array<Lib::Engine::Collider2D*, MaxCollisions> _collisions{};
};

}
