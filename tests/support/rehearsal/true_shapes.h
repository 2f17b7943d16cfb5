#pragma once

#include "battle/abilities/contacts/colliders_fabric.h"
#include "engine/ecs/entity_manager.h"

#include <map>
#include <vector>

namespace Rehearsal
{

// Remembers where the effects of a server hit, on the ground: the outlines of their areas, and the ways of projectiles,
// as wide as those are.
class TrueShapes
{
public:
    using Line = Lib::Engine::Shape2D::Edge;

    // The server's time counts. To be called once in a frame.
    void Watch(Lib::Engine::ECS::EntityManager& server);

    // All that hits at that time, or hit a moment before. What comes later is there in full, so that a warning can be
    // held against it.
    std::vector<Line> At(float time) const;

private:
    using Outline = std::vector<Line>;

    struct Moment
    {
        float Time;
        Outline Lines;
    };

    struct Way
    {
        Lib::Engine::Vector2 From;
        std::vector<Moment> Moments;
    };

    template <class Data, class MakeOutline>
    void Note(Lib::Engine::ECS::EntityManager& server, const MakeOutline& outline);

    Mechanic::Battle::Impl::Shared::CollidersFabric _areas;
    std::map<Lib::Engine::ECS::Entity, Way> _ways;
};

}
