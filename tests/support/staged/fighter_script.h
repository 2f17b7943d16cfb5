#pragma once

#include "battle/foundation/components/commands.h"
#include "battle/foundation/components/death_zone_components.h"
#include "engine/ecs/query.h"
#include "tests/support/staged/match_world.h"

#include <glm/geometric.hpp>
#include <optional>
#include <vector>

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Impl::Shared
{
class IVisibility;
}

namespace Mechanic::Battle::Impl::Shared::System
{
class CastingSystem;
class SpatialBucketSystem;
class StartLootTimerSystem;
}

namespace Mechanic::Battle::Staged
{

// What scripts may ask of their match.
struct Surroundings
{
    ECS::EntityManager& Entities;
    const Lib::Engine::Pathfinding::BakedGraphProvider& Ground;
    Impl::Shared::IVisibility& Sight;
    Impl::Shared::System::SpatialBucketSystem& Buckets;
    Impl::Shared::System::CastingSystem& Casting;
    Impl::Shared::System::StartLootTimerSystem& AutoLoot;

    ECS::Query Fighters;
    // the buckets know these two
    ECS::Query Loot;
    ECS::Query ChestsAndMonsters;

    // Some place within the circle where a fighter can stand; its centre where none is found.
    Vector2 FreePlaceIn(Vector2 center, float radius) const;
    Vector2 PlaceOf(Entity entity) const;
};

// Where one fighter wants to go, and whom he wants to hit, by one short list of priorities:
//
// 1. walk to a spot of his own, and leave the astral world there
// 2. stay in the next circle
// 3. raise a mate
// 4. fight an enemy in sight
// 5. take loot that he wants
// 6. attack the nearest chest or monster; without one, roam
class FighterScript
{
public:
    struct Plan
    {
        // none: he stands
        std::optional<Vector2> Goal{};
        // He attacks it whenever it is in his reach, wherever he goes.
        Entity Target = Entity::Null;
        bool LeavesAstralWorld = false;
    };

    FighterScript(Surroundings& world, Entity fighter, Vector2 spot) : _world(world), _fighter(fighter), _spot(spot) {}

    // of his weapon
    float Reach() const;
    bool HasLineOfFire(Entity target) const;

    // The time is that of the match, in seconds.
    Plan Think(double now);

private:
    using DeathZone = Impl::Shared::Component::DeathZone::DeathZone;

    Vector2 Place() const { return _world.PlaceOf(_fighter); }
    float DistanceTo(Entity other) const { return glm::distance(Place(), _world.PlaceOf(other)); }
    float HealthShare() const;
    const DeathZone& Zone() const;

    // whether it is too late to be there
    bool IsUnsafe(Vector2 place) const;

    // Each answers the nearest, or Entity::Null.
    Entity FindEnemy();
    Entity FindFallenMate();
    Entity FindWantedLoot();
    Entity FindChestOrMonster();
    template <class Test>
    Entity FindNearest(const std::vector<Entity>& candidates, const Test& test) const;
    template <class Test>
    Entity FindErrand(const ECS::Query& query, float radius, const Test& test);

    Plan Flee(Entity enemy);
    Plan Approach(Entity other, float distance) const;
    Plan Attack(Entity target) const;
    Plan Roam();
    void Pursue(Entity errand, double now);

    Surroundings& _world;
    Entity _fighter;
    // where he goes when he has nothing better to do
    Vector2 _spot;
    bool _isFleeing = false;

    // The loot, chest or monster that he is after. What takes too long he leaves alone for good.
    Entity _errand = Entity::Null;
    double _errandStart = 0;
    std::vector<Entity> _givenUp;

    // of one search, kept for its memory
    std::vector<Entity> _found;
};

}
