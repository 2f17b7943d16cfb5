// Draws what collision queries find: physics_demo OUT.png
//
// Walls and pillars are grey, fighters blue. Whatever a query hit has the colour of that query.

#include "engine/physics2d/collision_scene2d.h"
#include "tests/support/picture.h"

#include <cmath>
#include <cstdio>
#include <functional>
#include <utility>
#include <vector>

using namespace Lib::Engine;

namespace
{

// A collider is created with the number of its layer, while a query takes a mask of bits: 1 << 1 =
// 2 for obstacles, 1 << 2 = 4 for fighters. They must not be mixed up: the number Fighters, 2,
// used as a mask would mean the obstacles.
constexpr int Obstacles = 1, Fighters = 2;
constexpr int ObstacleMask = 1 << Obstacles, FighterMask = 1 << Fighters;

constexpr Colour Ground{236, 232, 220}, Grey{130, 130, 135}, Blue{110, 140, 200}, Red{205, 60, 50}, Green{60, 150, 70},
    Orange{235, 140, 30}, Violet{150, 70, 170}, Black{30, 30, 30};

// Whatever isn't a circle is drawn as a rectangle, which is enough for the boxes and circles that
// FillLevel makes.
Points OutlineOf(const Collider2D& collider)
{
    const Shape2D& shape = collider.Shape();
    return Placed(shape.Type() == Shape2D::Kind::Circle ? Circle(shape.Radius()) : Rectangle(shape.Size()),
                  collider.Pose());
}

// The list points at the colliders that the scene created, so it is of use only as long as the
// scene is.
std::vector<const Collider2D*> FillLevel(CollisionScene2D& scene)
{
    std::vector<const Collider2D*> colliders;
    auto wall = [&](Vector2 size, Vector2 position, float degrees) {
        // The level is written in degrees and the pose takes radians: 30 becomes about 0.52.
        colliders.push_back(&scene.Create(Shape2D::Box(size), {position, degrees * Pi / 180}, Obstacles));
    };
    wall({64, 2}, {32, 0}, 0);
    wall({64, 2}, {32, 48}, 0);
    wall({2, 48}, {0, 24}, 0);
    wall({2, 48}, {64, 24}, 0);
    wall({1, 12}, {20, 36}, 30);
    wall({10, 1.5f}, {12, 12}, -20);
    wall({3, 3}, {30, 10}, 45);
    wall({1, 9}, {44, 34}, 0);
    wall({6, 1}, {57, 16}, 70);
    for (Vector2 place : {Vector2(10, 28), Vector2(28, 26), Vector2(52, 26), Vector2(36, 40)})
        colliders.push_back(&scene.Create(Shape2D::Circle(1.5f), {place}, Obstacles));

    for (int x = 0; x < 9; x++)
        for (int y = 0; y < 5; y++)
        {
            // Nine columns and five rows make 45 fighters, 3 units apart, from (34, 3) to (58,
            // 15).
            Vector2 place(34 + 3 * float(x), 3 + 3 * float(y));
            colliders.push_back(&scene.Create(Shape2D::Circle(0.5f), {place}, Fighters));
        }
    return colliders;
}

// The queries run at once, but their pictures are only noted down, in _hits and _overlay. Draw
// paints them later, since the level has to lie beneath them.
class Demo
{
public:
    // a round thing flies until it touches a wall
    void Sweep(Vector2 from, Vector2 direction, float radius)
    {
        // With a direction of length 1 the hit's distance can be multiplied by it to find the end:
        // (1, 0.9) becomes about (0.74, 0.67). The direction must not be zero.
        direction /= std::hypot(direction.x, direction.y);
        auto hit = _scene.CastCircle(from, radius, direction, 60, ObstacleMask);
        if (!hit)
            return;

        Vector2 end = from + direction * hit->Distance;
        // The function runs in Draw, after this method has returned, so it captures copies.
        _overlay.push_back([=](Picture& picture) {
            picture.Outline(Placed(Circle(radius), {from}), Orange);
            picture.Outline(Placed(Circle(radius), {end}), Orange);
            picture.Line(from, end, Orange);
            picture.Line(end, end + hit->Normal * 2.0f, Black);
        });
        _hits.emplace_back(hit->Collider, Orange);
        std::printf("sweep: %.3f units, normal (%.2f, %.2f)\n", hit->Distance, hit->Normal.x, hit->Normal.y);
    }

    // green sees the end of its line, red doesn't
    void Look(Vector2 from, float length)
    {
        int blocked = 0;
        for (int i = 0; i < 24; i++)
        {
            // The steps are 15 degrees, from the y axis towards the x axis: i = 0 looks along (0,
            // 1), i = 6 along (1, 0).
            float angle = float(i) * Pi / 12;
            Vector2 direction(std::sin(angle), std::cos(angle));
            // Each line is asked for twice. The ray decides the colour and the count, and a circle
            // of radius 0 tells the distance and the collider, which the ray's yes or no can't.
            bool isBlocked = _scene.CastRay(from, direction, length, ObstacleMask);
            auto hit = _scene.CastCircle(from, 0, direction, length, ObstacleMask);
            float reach = hit ? hit->Distance : length;
            blocked += isBlocked;
            _overlay.push_back(
                [=](Picture& picture) { picture.Line(from, from + direction * reach, isBlocked ? Red : Green); });
            if (hit)
                _hits.emplace_back(hit->Collider, Red);
        }
        std::printf("rays: %d of 24 blocked\n", blocked);
    }

    // The query uses the shape and the picture the outline, so the caller has to pass the same
    // area in both.
    void Strike(const char* name, const Shape2D& shape, const Points& outline, const Pose2D& pose)
    {
        // There is room for 50, and the level has 45 fighters. More fighters would need a bigger
        // array.
        Collider2D* found[50];
        int count = _scene.Overlap(shape, pose, FighterMask, found);
        for (int i = 0; i < count; i++)
            _hits.emplace_back(found[i], Violet);
        _overlay.push_back([=](Picture& picture) { picture.Fill(Placed(outline, pose), Violet, 0.35f); });
        std::printf("%s: %d fighters\n", name, count);
    }

    bool Draw(const char* path) const
    {
        Picture picture(64, 48, 20, Ground);
        auto draw = [&](int layer, Colour colour) {
            for (auto* collider : _colliders)
                if (collider->Layer() == layer)
                    picture.Fill(OutlineOf(*collider), colour);
        };
        draw(Obstacles, Grey);
        draw(Fighters, Blue);
        // Later hits cover earlier ones: a wall that a sweep made orange turns red when a line of
        // Look meets it as well.
        for (auto& [collider, colour] : _hits)
            picture.Fill(OutlineOf(*collider), colour);
        for (auto& show : _overlay)
            show(picture);
        return picture.Write(path);
    }

private:
    // The scene has to be declared before the colliders, because members are initialized in this
    // order and FillLevel already uses the scene.
    CollisionScene2D _scene;
    std::vector<const Collider2D*> _colliders = FillLevel(_scene);
    std::vector<std::pair<const Collider2D*, Colour>> _hits;
    std::vector<std::function<void(Picture&)>> _overlay;
};

}

int main(int count, char** arguments)
{
    // The program returns 2 for a wrong call, 1 when the picture can't be written and 0 otherwise.
    if (count != 2)
    {
        std::fprintf(stderr, "usage: physics_demo OUT.png\n");
        return 2;
    }

    Demo demo;
    demo.Sweep({4, 20}, {1, 0.9f}, 1);
    demo.Sweep({6, 5}, {1, 0.2f}, 0.5f);
    demo.Look({36, 30}, 12);
    demo.Strike("forward box to the north-east", Shape2D::Box({2, 8}, {0, 4}), Rectangle({2, 8}, {0, 4}),
                {{46, 4}, Pi / 4});
    // The same points serve as the shape of the query and as the outline of the picture. A full
    // turn, 2 * Pi, makes the sector a ring.
    auto sector = Sector(Pi / 2, 2, 6), ring = Sector(2 * Pi, 1.5f, 3.5f);
    demo.Strike("sector to the east", Shape2D::Polygon(sector), sector, {{36, 9}, Pi / 2});
    demo.Strike("ring", Shape2D::Polygon(ring), ring, {{55, 9}});
    return demo.Draw(arguments[1]) ? 0 : 1;
}
