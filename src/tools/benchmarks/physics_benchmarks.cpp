/*
 * Times a character walking among many colliders, and three ways of putting an overlap probe to
 * such a scene. OnStarted builds the same grid of nodes for either benchmark, and RunAllBenchmarks
 * then hands its cases to RunBenchmark. The overlap cases go through one list of random points,
 * picked beforehand, so that they differ only in how the probe is moved, switched and synced.
 */
#include "tools/benchmarks/physics_benchmarks.h"

#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

using namespace Lib::Engine;

namespace App::Benchmarks
{

namespace
{

void FillSceneWithSpheres()
{
    // 200 by 500 nodes, 4 apart: x goes from -400 to 396 and y from -1000 to 996.
    for (int i = -100; i < 100; ++i)
        for (int j = -250; j < 250; ++j)
        {
            auto& sphere = MakeNode("Sphere");
            sphere.SetHidden(true);
            sphere.GetTransform().SetPosition(Vector3(4 * i, 4 * j, 0));
            sphere.AddComponent<SceneCollider2D>()->SetCircle(0.5f);
            sphere.AddComponent<SceneCollider2D>()->SetBox({1, 1});
        }
}

// While it lives, queries don't follow transforms.
struct WithoutAutoSync
{
    WithoutAutoSync() { CollisionScene2D::Main().AutoSync = false; }
    ~WithoutAutoSync() { CollisionScene2D::Main().AutoSync = true; }
};

}

void CharacterController2DBenchmark::Describe(TypeBuilder<CharacterController2DBenchmark>& type)
{
    type.Define<BaseBenchmark>({});
}

void CharacterController2DBenchmark::OnStarted()
{
    auto& character = MakeNode("Benchmark Character");
    // The node stays inactive, as the physics below takes just its layer and the collider's
    // radius.
    character.SetActive(false);
    character.SetHidden(true);
    _circleCollider = character.AddComponent<SceneCollider2D>();
    _circleCollider->SetCircle(0.5f);
    _characterPhysics.emplace(_circleCollider->Radius(), character.Layer(), Vector2(0, 0), 45.f);

    FillSceneWithSpheres();
}

void CharacterController2DBenchmark::RunAllBenchmarks()
{
    auto& physics = _characterPhysics.value();
    auto walk = [&] {
        // The physics isn't reset here, so a further run goes on from where the last one ended.
        for (int step = 0; step < 1000; ++step)
            physics.Update(0.016f, {0, 1});
    };
    RunBenchmark(walk, "Run 1000 Steps");
}

void ColliderOverlapBenchmark::Describe(TypeBuilder<ColliderOverlapBenchmark>& type)
{
    type.Define<BaseBenchmark>({FIELD(Collider), FIELD(Rigidbody)});
}

void ColliderOverlapBenchmark::OnStarted()
{
    // All the new nodes are synced by the one call below, before the end of the scope turns
    // automatic syncing on again.
    const WithoutAutoSync filling;
    FillSceneWithSpheres();
    CollisionScene2D::Main().SyncTransforms();

    _points.resize(1000);
    // The same area as the grid covers, so that the probes land among its colliders.
    for (auto& point : _points)
        point = Vector2{Random::Int(-400, 400), Random::Int(-1000, 1000)};
}

void ColliderOverlapBenchmark::RunAllBenchmarks()
{
    RunBenchmark([this] { AlwaysEnabled(); }, "Always Enabled");
    RunBenchmark([this] { DisableAfterUse(); }, "Disable After Use");
    RunBenchmark([this] { DisableAfterUseRigidbody(); }, "Disable After Use Rigidbody");
}

void ColliderOverlapBenchmark::AlwaysEnabled()
{
    Collider->Node().SetActive(true);
    for (auto point : _points)
    {
        Collider->GetTransform().SetPosition({point, 0});
        Overlap(*Collider);
    }
}

void ColliderOverlapBenchmark::DisableAfterUse()
{
    auto& node = Collider->Node();
    // Each step expects the probe to be off: it is moved first and switched on when it already
    // stands at the new point.
    node.SetActive(false);
    for (auto point : _points)
    {
        node.GetTransform().SetPosition({point, 0});
        node.SetActive(true);
        Overlap(*Collider);
        node.SetActive(false);
    }
}

void ColliderOverlapBenchmark::DisableAfterUseRigidbody()
{
    // SetPosition moves the collider without its transform, so Overlap can skip the sync for the
    // whole case.
    const WithoutAutoSync querying;
    auto& node = Rigidbody->Node();
    node.SetActive(false);
    for (auto point : _points)
    {
        Rigidbody->SetPosition(point);
        node.SetActive(true);
        Overlap(*Rigidbody);
        node.SetActive(false);
    }
}

void ColliderOverlapBenchmark::Overlap(const SceneCollider2D& probe) const
{
    // the query would do this itself, but only after the probe's pose has been read
    auto& scene = CollisionScene2D::Main();
    if (scene.AutoSync)
        scene.SyncTransforms();

    auto& collider = Deref(probe.Collider());
    // What is found lands in the shared array, which no case reads: only the query's time matters.
    scene.Overlap(collider.Shape(), collider.Pose(), _filter, COLLISIONS);
}

}
