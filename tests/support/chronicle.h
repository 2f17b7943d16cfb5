#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"
#include "engine/ecs/query.h"
#include "tests/support/picture.h"

#include <map>
#include <string>
#include <vector>

namespace Mechanic::Battle::Duels
{

class Arena;

// Writes down what happens in an arena, for people to read and to see from above.
//
// It has its own idea of where a shape lies and of what a wall stops, so that it can show a mistake of the battle's.
class Chronicle
{
public:
    Chronicle(Arena& arena, std::vector<Points> walls);

    void Name(Entity fighter, std::string name, Colour look) { _fighters[fighter] = {std::move(name), look}; }

    // After each tick: a line for everything that happened in it.
    std::vector<std::string> TakeNews();

    // hits outside of their shapes, and ways through walls
    const std::vector<std::string>& Faults() const { return _faults; }
    bool HasSeenDeath() const { return _hasSeenDeath; }

    void Draw(Picture& picture) const;

private:
    struct Fighter
    {
        std::string Name;
        Colour Look;
        // what he is casting
        const Impl::Shared::Configs::AbilityConfig* Cast = nullptr;
    };
    struct Area
    {
        Points Outline;
        Colour Look;
    };
    struct Way
    {
        Vector2 From, To;
        Colour Look;
        float Width;
    };

    // while shapes and fighters are where they are tested
    void Witness();
    void FollowWays();
    void LookAtContact(Entity shape, Entity target);
    // what it has covered in this tick; empty for what has no area
    Points OutlineOf(Entity shape) const;

    void TellCasts(std::vector<std::string>& news);
    void TellEvents(std::vector<std::string>& news);
    std::string NameOf(Entity entity) const;
    Colour LookOf(Entity shape) const;

    Arena& _arena;
    ECS::EntityManager& _entities;
    const std::vector<Points> _walls;
    ECS::Query _bodies, _projectiles, _contacts;
    ECS::Query _changes, _executions, _statuses, _deaths;
    std::map<Entity, Fighter> _fighters;
    // at the end of the last tick
    std::map<Entity, Vector2> _places;
    std::vector<Way> _ways;
    std::vector<Area> _areas;
    std::vector<Area> _hits;
    std::vector<std::string> _faults;
    bool _hasSeenDeath = false;
};

}
