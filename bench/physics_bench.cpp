// Times collision queries in a map of 5,000 walls and pillars with 1,000 fighters, most of them near its middle.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/assets/register_types.h"
#include "engine/physics2d/register_types.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine/scene/register_types.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Lib::Engine;

namespace
{

// Numbers of layers, not masks: the queries take 1 << 1 = 2 for obstacles and 1 << 2 = 4 for
// fighters.
constexpr int Obstacles = 1, Fighters = 2;
constexpr float MapSize = 1200, Border = 100;

class Dice
{
public:
    float Between(float low, float high) { return std::uniform_real_distribution(low, high)(_source); }
    // Not normalized: the length lies anywhere between 0 and about 1.41.
    Vector2 Direction() { return {Between(-1, 1), Between(-1, 1)}; }

    // the town in the middle is crowded, the land around it is not
    Vector2 Place()
    {
        // Centred on 600 with a deviation of 100, so about two thirds of the values on each axis
        // lie between 500 and 700. The border is five deviations away, which is why nothing is
        // clamped.
        std::normal_distribution town(MapSize / 2, MapSize / 12);
        return Between(0, 1) < 0.5f ? Vector2(town(_source), town(_source)) : Anywhere();
    }

    Vector2 Anywhere() { return {Between(Border, MapSize - Border), Between(Border, MapSize - Border)}; }

private:
    // The fixed seed gives the same level and queries in every run, so times can be compared. One
    // more draw anywhere shifts all that come after it.
    std::mt19937 _source{7};
};

void AddLevel(CollisionScene2D& scene, Dice& dice, int count)
{
    for (int i = 0; i < count; i++)
    {
        // Every third obstacle is a round pillar, the others are boxes that are mostly long and
        // narrow like walls.
        Shape2D shape = i % 3 == 0 ? Shape2D::Circle(dice.Between(0.3f, 2))
                                   : Shape2D::Box({dice.Between(0.3f, 1.5f), dice.Between(1, 12)});
        scene.Create(shape, {.Position = dice.Place(), .Rotation = dice.Between(0, 6)}, Obstacles);
    }

    // what lies outside the playable area
    for (int side = 0; side < 4; side++)
    {
        // Sides 0 and 1 stand at (0, 600) and (1200, 600), sides 2 and 3 at (600, 0) and (600,
        // 1200). Half of their thickness of 200 equals Border.
        Vector2 place(side == 0   ? 0
                      : side == 1 ? MapSize
                                  : MapSize / 2,
                      side == 2   ? 0
                      : side == 3 ? MapSize
                                  : MapSize / 2);
        scene.Create(Shape2D::Box(side < 2 ? Vector2(200, MapSize) : Vector2(MapSize, 200)), {.Position = place},
                     Obstacles);
    }
}

// the same level as nodes of a scene
void AddLevelNodes(Dice& dice, int count)
{
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    RegisterPhysicsTypes(Types());
    // The types have to be complete before the first node is made. The registry is shared by the
    // process and sealed here, so this function is meant to be called once.
    Types().Seal();
    for (int i = 0; i < count; i++)
    {
        SceneNode& node = MakeNode("Wall");
        node.GetTransform().SetPosition({dice.Place(), 0});
        node.AddComponent<SceneCollider2D>();
    }
}

// microseconds per call
template <class Action>
double Time(int count, Action action)
{
    // Processor time rather than time on the clock, so waiting for other programs doesn't count.
    // If a million calls take 0.4 s, the result is 0.4.
    const double start = ProcessorSeconds();
    for (int i = 0; i < count; i++)
        action();
    return (ProcessorSeconds() - start) * 1e6 / count;
}

}

int main()
{
    Dice dice;
    CollisionScene2D scene;
    AddLevel(scene, dice, 5000);
    std::vector<Collider2D*> fighters;
    for (int i = 0; i < 1000; i++)
        fighters.push_back(&scene.Create(Shape2D::Circle(0.5f), {.Position = dice.Place()}, Fighters));

    // Drawn in advance, so the random numbers cost nothing inside the timed loops. 4,096 different
    // queries also keep one lucky place from deciding a result.
    std::vector<Vector2> places(4096);
    std::vector<Vector2> directions(places.size());
    for (std::size_t i = 0; i < places.size(); i++)
    {
        places[i] = dice.Place();
        directions[i] = dice.Direction();
    }

    // Fixed buffers that the queries fill, so that returning results needs no allocation.
    Collider2D* found[50];
    Hit2D hits[50];
    Shape2D blow = Shape2D::Box({2, 2}, {0, 1});
    std::size_t next = 0;
    auto advance = [&] { next = (next + 1) % places.size(); };
    constexpr int ObstacleMask = 1 << Obstacles, FighterMask = 1 << Fighters;

    // Starts after the level and the vectors are ready and is closed before the next colliders are
    // created, since only queries and moves have to do without allocations.
    std::size_t allocations = AllocationCount;
    double overlap = Time(1000000, [&] {
        advance();
        benchmark::DoNotOptimize(scene.Overlap(blow, {places[next], directions[next].x}, FighterMask, found));
    });
    double shortCast = Time(1000000, [&] {
        advance();
        benchmark::DoNotOptimize(scene.CastCircle(places[next], 0.5f, directions[next], 1, ObstacleMask));
    });
    double ray = Time(1000000, [&] {
        advance();
        benchmark::DoNotOptimize(scene.CastRay(places[next], directions[next], 25, ObstacleMask));
    });
    double longCast = Time(1000000, [&] {
        advance();
        benchmark::DoNotOptimize(scene.CastCircle(places[next], 0.5f, directions[next], 25, ObstacleMask));
    });
    double projectile = Time(1000000, [&] {
        advance();
        benchmark::DoNotOptimize(scene.CastCircleAll(places[next], 0.5f, directions[next], 25, FighterMask, hits));
    });

    // every fighter moves, then looks around, walks and strikes
    double tick = Time(100, [&] {
        // A thousand moves and three queries after each. The position is set before them, so the
        // cost of keeping the scene up to date while it is searched is part of the tick.
        for (Collider2D* fighter : fighters)
        {
            advance();
            Vector2 place = fighter->Pose().Position + directions[next] * 0.2f;
            fighter->SetPosition(place);
            benchmark::DoNotOptimize(scene.CastRay(place, directions[next], 15, ObstacleMask));
            benchmark::DoNotOptimize(scene.CastCircle(place, 0.47f, directions[next], 0.2f, ObstacleMask));
            benchmark::DoNotOptimize(scene.Overlap(blow, {.Position = place}, FighterMask, found));
        }
    });

    allocations = AllocationCount - allocations;

    Vector2 corner = places[0];
    // Ten boxes within one unit of the same point on each axis overlap one another, so a walker
    // there always has several obstacles to deal with.
    for (int i = 0; i < 10; i++)
        scene.Create(Shape2D::Box({2, 2}), {.Position = corner + dice.Direction()}, Obstacles);

    double steps = Time(1000, [&] {
        // One timed call makes 124 rounds, four for each of the 31 steps, and takes the first 124
        // directions in order.
        for (int step = 0; step < 31 * 4; step++)
        {
            // The span offers 10 of the 50 slots, which bounds the distances that a round has to
            // compute.
            int count = scene.Overlap(Shape2D::Circle(0.47f), {.Position = corner}, ObstacleMask, std::span(found, 10));
            for (int i = 0; i < count; i++)
                benchmark::DoNotOptimize(scene.Distance(corner, 0.5f, *found[i]));
            benchmark::DoNotOptimize(
                scene.CastCircle(corner, 0.47f, directions[std::size_t(step)], 0.3f, ObstacleMask));
        }
    });

    int blocked = 0;
    // Steps of half a unit cover the 1,200 units of each side with 2,400 points, 5.76 million
    // together. The whole grid is one call.
    double bake = Time(1, [&] {
        for (int x = 0; x < 2400; x++)
            for (int y = 0; y < 2400; y++)
                blocked += scene.OverlapsAny(Vector2(x, y) * 0.5f, 0.5f, ObstacleMask);
    });

    CollisionScene2D crowd;
    // 200 columns times 500 rows, with a circle and a box in each place, make 200,000 colliders.
    // They stand 4 units apart, x from -400 to 396 and y from -1000 to 996.
    double crowding = Time(1, [&] {
        for (int x = -100; x < 100; x++)
            for (int y = -250; y < 250; y++)
            {
                crowd.Create(Shape2D::Circle(0.5f), {.Position = {4 * x, 4 * y}}, Obstacles);
                crowd.Create(Shape2D::Box({1, 1}), {.Position = {4 * x, 4 * y}}, Obstacles);
            }
    });
    double crowdedCast = Time(100000, [&] {
        advance();
        // The crowd is centred on the origin and the places on 600, so half the map size is taken
        // off to bring them together.
        benchmark::DoNotOptimize(
            crowd.CastCircle(places[next] - MapSize / 2, 0.5f, directions[next], 25, ObstacleMask));
    });

    AddLevelNodes(dice, 5000);
    double hash = Time(10, [] { benchmark::DoNotOptimize(HashSceneColliders(-1)); });

    // 57,600 is a hundredth of the 5.76 million points, so the quotient is already in percent.
    std::printf("%.1f %% of the map is blocked\n", blocked / 57600.0);
    bool holds = true;
    holds &= PrintBar("overlap of 2 units", overlap, 0.5, "us");
    holds &= PrintBar("cast over 1 unit", shortCast, 0.5, "us");
    holds &= PrintBar("ray over 25 units", ray, 3, "us");
    holds &= PrintBar("cast over 25 units", longCast, 3, "us");
    holds &= PrintBar("projectile over 25 units", projectile, 3, "us");
    // Time yields microseconds, so bars in ms divide by 1,000 and bars in s by a million: a tick
    // of 1,500 us appears as 1.5 ms.
    holds &= PrintBar("tick of 1,000 moves and 3,000 queries", tick / 1000, 2, "ms");
    holds &= PrintBar("31 steps of a walk in a corner", steps / 1000, 1, "ms");
    holds &= PrintBar("5.76 million points of a path grid", bake / 1e6, 5, "s");
    holds &= PrintBar("hash of 5,000 colliders", hash / 1000, 10, "ms");
    holds &= PrintBar("making 200,000 colliders", crowding / 1e6, 1, "s");
    holds &= PrintBar("cast over 25 units among 200,000", crowdedCast, 3, "us");
    // With a limit of 0, a single allocation in more than five million queries fails the bar.
    holds &= PrintBar("allocations of all queries", double(allocations), 0);
    return holds ? 0 : 1;
}
