#include "engine/physics2d/collision_scene2d.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

using namespace Lib::Engine;

namespace
{

class Dice
{
public:
    explicit Dice(unsigned seed) : _source(seed) {}

    float Between(float low, float high) { return low + float(_source() % 100000) / 100000 * (high - low); }
    int Number(int count) { return int(_source() % unsigned(count)); }
    Vector2 Place() { return {Between(-40, 40), Between(-40, 40)}; }

    // sometimes on a grid, so that shapes touch exactly and distances are equal
    Pose2D Pose()
    {
        if (Number(3) == 0)
            return {.Position = {float(Number(40)) - 20, float(Number(40)) - 20}};
        return {.Position = Place(), .Rotation = Between(-4, 4), .Scale = {Between(0.2f, 2), Between(-2, 2)}};
    }

    Shape2D Shape()
    {
        switch (Number(4))
        {
        case 0:
            return Shape2D::Circle(float(Number(4)) / 2);
        case 1:
            return Shape2D::Circle(Between(0, 3), {Between(-1, 1), 0});
        case 2:
            return Shape2D::Box({Between(0, 6), Between(0, 6)}, {0, Between(-2, 2)});
        default:
            return Polygon();
        }
    }

    // a star around the origin, rarely convex
    Shape2D Polygon()
    {
        std::vector<Vector2> points(3 + std::size_t(Number(6)));
        for (std::size_t i = 0; i < points.size(); i++)
        {
            float angle = 6.28f * float(i) / float(points.size());
            points[i] = Vector2(std::cos(angle), std::sin(angle)) * Between(0.5f, 4);
        }
        return Shape2D::Polygon(points);
    }

private:
    std::mt19937 _source;
};

void Fill(CollisionScene2D& scene, std::vector<Collider2D*>& colliders, Dice& dice, int count)
{
    for (int i = 0; i < count; i++)
        colliders.push_back(&scene.Create(dice.Shape(), dice.Pose(), dice.Number(4)));

    // the borders of a map
    colliders.push_back(&scene.Create(Shape2D::Box({2000, 1000}), {.Position = {0, 530}}, 1));
}

// Asks a scene that has nothing but this collider.
template <class Ask>
void AskAlone(CollisionScene2D& empty, const Collider2D& collider, Ask ask)
{
    Collider2D& copy = empty.Create(collider.Shape(), collider.Pose(), collider.Layer());
    copy.SetActive(collider.IsActive());
    ask();
    empty.Destroy(copy);
}

bool SameHit(const Hit2D& a, const Hit2D& b)
{
    return a.Collider == b.Collider && a.Distance == b.Distance && a.Normal == b.Normal;
}

}

TEST(RandomScene, EqualsALoopOverAllColliders)
{
    Dice dice(1);
    CollisionScene2D scene, alone;
    std::vector<Collider2D*> colliders;
    Fill(scene, colliders, dice, 150);

    for (int round = 0; round < 400; round++)
    {
        // the past of the search must not matter
        Collider2D& changed = *colliders[std::size_t(dice.Number(150))];
        switch (dice.Number(5))
        {
        case 0:
            changed.SetPose(dice.Pose());
            break;
        case 1:
            changed.SetPosition(changed.Pose().Position + Vector2(0.05f, 0));
            break;
        case 2:
            changed.SetActive(!changed.IsActive());
            break;
        case 3:
            changed.SetLayer(dice.Number(4));
            break;
        default:
            std::erase(colliders, &changed);
            scene.Destroy(changed);
            colliders.push_back(&scene.Create(dice.Shape(), dice.Pose(), dice.Number(4)));
        }

        int mask = dice.Number(16);
        Vector2 from = dice.Number(2) ? dice.Place() : Vector2(float(dice.Number(20)), 0);
        Vector2 direction = dice.Number(2) ? dice.Place() : Vector2(0, 1);
        float radius = float(dice.Number(3)) / 2;
        float length = dice.Number(10) ? dice.Between(-2, 50) : 3000;
        std::size_t room = std::size_t(dice.Number(12));

        std::vector<Hit2D> hits;
        std::vector<Collider2D*> overlaps;
        bool isRayHit = false;
        for (Collider2D* collider : colliders)
        {
            AskAlone(alone, *collider, [&] {
                if (auto hit = alone.CastCircle(from, radius, direction, length, mask))
                    hits.push_back({collider, hit->Normal, hit->Distance});
                if (alone.OverlapsAny(from, radius, mask))
                    overlaps.push_back(collider);
                isRayHit |= alone.CastRay(from, direction, length, mask);
            });
        }
        std::ranges::sort(hits, [](const Hit2D& a, const Hit2D& b) {
            return std::pair(a.Distance, a.Collider->CreationNumber()) <
                   std::pair(b.Distance, b.Collider->CreationNumber());
        });
        std::ranges::sort(overlaps, {}, &Collider2D::CreationNumber);

        ASSERT_EQ(scene.CastRay(from, direction, length, mask), isRayHit);
        ASSERT_EQ(scene.OverlapsAny(from, radius, mask), !overlaps.empty());

        auto first = scene.CastCircle(from, radius, direction, length, mask);
        ASSERT_EQ(first.has_value(), !hits.empty());
        ASSERT_TRUE(!first || SameHit(*first, hits[0]));

        std::vector<Hit2D> foundHits(room);
        foundHits.resize(std::size_t(scene.CastCircleAll(from, radius, direction, length, mask, foundHits)));
        hits.resize(std::min(room, hits.size()));
        ASSERT_TRUE(std::ranges::equal(foundHits, hits, SameHit));

        std::vector<Collider2D*> found(room);
        found.resize(std::size_t(scene.Overlap(Shape2D::Circle(radius), {.Position = from}, mask, found)));
        overlaps.resize(std::min(room, overlaps.size()));
        ASSERT_EQ(found, overlaps);
    }
}

// Walks along the path by the distance that is certainly free: slow, but nothing can be missed.
TEST(RandomScene, CastsAgreeWithDistances)
{
    Dice dice(2);
    CollisionScene2D scene;
    Collider2D& collider = scene.Create({}, {}, 0);
    int hitCount = 0;
    for (int round = 0; round < 3000; round++)
    {
        collider.SetShape(dice.Shape());
        collider.SetPose(dice.Pose());
        Vector2 from = dice.Place();
        Vector2 aim = collider.Pose().Position + Vector2(dice.Between(-4, 4), dice.Between(-4, 4)) - from;
        float radius = dice.Between(0, 1);
        auto distanceAt = [&](double way) {
            double size = std::hypot(aim.x, aim.y);
            return scene
                .Distance({float(from.x + aim.x * way / size), float(from.y + aim.y * way / size)}, radius, collider)
                .Distance;
        };
        if (distanceAt(0) <= 0)
            continue;

        // to the first place where the circle is inside for certain
        constexpr float Exact = 1e-4f;
        double way = 0;
        for (float free = distanceAt(0); free > -Exact && way < 100; free = distanceAt(way))
            way += std::max(free, Exact);

        auto hit = scene.CastCircle(from, radius, aim, 100, 1);
        if (!hit)
        {
            EXPECT_GE(way, 100) << round;
            continue;
        }
        hitCount++;
        EXPECT_NEAR(distanceAt(hit->Distance), 0, Exact) << round;
        EXPECT_GE(way, hit->Distance - Exact) << round;
        Separation there = scene.Distance(from + glm::normalize(aim) * (hit->Distance - 0.01f), radius, collider);
        EXPECT_LT(glm::distance(glm::normalize(there.OnCircle - there.OnCollider), hit->Normal), 0.1f) << round;
    }
    EXPECT_GT(hitCount, 500);
}

TEST(RandomScene, AnswersForgetThePast)
{
    CollisionScene2D scenes[2];
    std::vector<Collider2D*> others, levels[2];
    Dice past(3);
    Fill(scenes[1], others, past, 300);
    for (std::size_t i = 0; i < others.size(); i++)
        if (i % 2 == 0)
            scenes[1].Destroy(*others[i]);
        else
            others[i]->SetLayer(7);

    for (int i = 0; i < 2; i++)
    {
        Dice level(4);
        Fill(scenes[i], levels[i], level, 200);
    }

    Dice dice(5);
    for (int round = 0; round < 500; round++)
    {
        Vector2 from = dice.Place(), direction = dice.Place();
        std::vector<Vector3> answers[2];
        for (int i = 0; i < 2; i++)
        {
            Hit2D hits[8];
            int count = scenes[i].CastCircleAll(from, 0.5f, direction, 30, 15, hits);
            for (auto& hit : std::span(hits).first(std::size_t(count)))
                answers[i].emplace_back(hit.Normal, hit.Distance);
            Separation separation = scenes[i].Distance(from, 0.5f, *levels[i][std::size_t(round) % 200]);
            answers[i].emplace_back(separation.OnCollider, separation.Distance);
        }
        ASSERT_EQ(answers[0], answers[1]);
    }
}
