// What it costs to find out whom the shapes and projectiles of a full match touch: 30 fighters, 300 monsters, 100
// standing shapes and 100 flying projectiles.

#include "battle/foundation/component_table/component_table.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "tests/battle/abilities/collision/collision_battle.h"
#include "tests/config/preload.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <set>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using Component::ShapeData::RingSegmentShapeData;
using Component::Space::TransformComponent;
using Lib::Engine::Vector2;

namespace
{

constexpr float Turn = 2 * std::numbers::pi_v<float> / 50;

class Duel
{
public:
    explicit Duel(int farAway)
    {
        for (int i = 0; i < 330; ++i)
            _battle.AddFighter(Place(), i < 30 ? i : 99);
        for (int i = 0; i < farAway; ++i)
            _battle.AddFighter(Place() + Vector2{500, 500});

        Start("Area", 100);
        Start("Shot", 100);
        Tick(100);
    }

    void Tick(int ticks)
    {
        for (int tick = 0; tick < ticks; ++tick)
        {
            Walk();
            _battle.Tick();
        }
    }

    // of the collision systems in one tick
    double Seconds()
    {
        auto& group = *_battle.World.FindSystem<System::CollisionSystemGroup>();
        double best = 1e9;
        for (int run = 0; run < 20; ++run)
        {
            auto start = ProcessorSeconds();
            for (int i = 0; i < 10; ++i)
                group.Update();
            best = std::min(best, (ProcessorSeconds() - start) / 10);
        }
        return best;
    }

private:
    Vector2 Place()
    {
        std::uniform_real_distribution<float> coordinate(-50, 50);
        float x = coordinate(_random);
        return {x, coordinate(_random)};
    }

    void Start(const char* graph, int count)
    {
        for (int i = 0; i < count; ++i)
        {
            _battle.Entities.Set(_battle.Caster, TransformComponent(Place(), float(i)));
            _battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>(graph));
        }
    }

    // everybody in circles of 50 ticks, the projectiles in wide ones
    void Walk()
    {
        for (Entity fighter : _battle.Fighters)
        {
            auto& transform = _battle.Entities.Get<TransformComponent>(fighter);
            transform.Rotation += Turn;
            transform.Position += Vector2(std::sin(transform.Rotation), std::cos(transform.Rotation)) * 0.3f;
        }
        _projectiles.ForEach([](TransformComponent& transform, Component::ShapeData::ProjectileComponent&) {
            transform.SetLocalRotation(transform.LocalRotation() + Turn);
        });
    }

    Graph::Testing::CollisionBattle _battle;
    Lib::Engine::ECS::Query _projectiles =
        _battle.Entities.MakeQuery().All<TransformComponent, Component::ShapeData::ProjectileComponent>();
    std::mt19937 _random{1};
};

int PolygonsOfAGrowingRing()
{
    CollidersFabric areas;
    std::set<const void*> polygons;
    for (int test = 0; test < 10000; ++test)
    {
        float radius = 1 + 4 * float(test) / 10000;
        RingSegmentShapeData ring{.TriggeredBy = {}, .Angle = 360, .MinRadius = 1, .MaxRadius = radius};
        polygons.insert(areas.GetCollider(ring).Shape.Edges().data());
    }
    return int(polygons.size());
}

}

int main()
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload({{"Area.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "area": { "$type": "CircleShapeNode", "Lifecycle": { "Duration": 1000 }, "Shape": { "CircleRadius": 4 } } },
        "Edges": [ "start.OnStart -> area.Start" ] })"},
                     {"Shot.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "arrow": { "$type": "ProjectileNode", "Lifecycle": { "Duration": 1000 },
          "Transform": { "FollowParent": "Nothing" } },
        "flight": { "$type": "MoveNode", "Lifecycle": { "Duration": 1000 }, "Move": { "Speed": 20 } } },
        "Edges": [ "start.OnStart -> arrow.Start", "arrow.OnStart -> flight.Start" ] })"}});

    Duel duel(0), crowded(1000);
    auto before = AllocationCount.load();
    duel.Tick(1000);
    PrintBar("duel: allocations of 1,000 ticks", double(AllocationCount - before), 0);
    PrintBar("duel: collision systems with 1,000 fighters more far away / without", crowded.Seconds() / duel.Seconds(),
             1.5);
    PrintBar("duel: polygons of a ring that grows from 1 to 5", PolygonsOfAGrowingRing(), 20);
}
