#pragma once

#include "battle/movement/character_physics_2d.h"
#include "engine/physics2d/scene_collider2d.h"
#include "tools/benchmarks/base_benchmark.h"

#include <array>
#include <optional>
#include <vector>

// Both fill their scene with 100,000 spheres, each a circle and a box, and leave them there.

namespace App::Benchmarks
{

class CharacterController2DBenchmark final : public BaseBenchmark
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CharacterController2DBenchmark>& type);

private:
    void OnStarted() override;
    void RunAllBenchmarks() override;

    std::optional<Lib::Engine::Physics::CharacterPhysics2D> _characterPhysics;
    Lib::Engine::Ref<Lib::Engine::SceneCollider2D> _circleCollider;
};

// What it costs to keep a probe in the scene, against switching it on for each query.
class ColliderOverlapBenchmark final : public BaseBenchmark
{
public:
    // moved by its node's transform
    Lib::Engine::Ref<Lib::Engine::SceneCollider2D> Collider;
    // moved by itself, while the collision scene follows no transforms
    Lib::Engine::Ref<Lib::Engine::SceneCollider2D> Rigidbody;

    static void Describe(Lib::Engine::TypeBuilder<ColliderOverlapBenchmark>& type);

private:
    void OnStarted() override;
    void RunAllBenchmarks() override;

    void AlwaysEnabled();
    void DisableAfterUse();
    void DisableAfterUseRigidbody();
    void Overlap(const Lib::Engine::SceneCollider2D& probe) const;

    static inline std::array<Lib::Engine::Collider2D*, 50> COLLISIONS;

    // all layers but the last
    const std::int32_t _filter = 0x7FFF'FFFF;
    std::vector<Lib::Engine::Vector2> _points;
};

}
