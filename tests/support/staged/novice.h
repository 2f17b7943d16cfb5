#pragma once

#include "battle/foundation/components/commands.h"
#include "bots/path_finding/path_finding_job.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Staged
{

// Somebody's first match: he walks to the nearest enemy in sight and taps attack once a second. He never aims, dashes
// or uses a skill. While he sees nobody he heads for the middle of the next circle.
class Novice
{
public:
    // The battle must outlive him.
    Novice(Impl::Server::BattleWorld& battle, Entity fighter);

    // his input for the next tick
    const Impl::Shared::Component::Commands::CommandsSnapshot& Play();

private:
    Vector2 PlaceOf(Entity entity) const;
    Entity FindEnemy() const;
    void WalkTo(Vector2 goal, float distance);

    Impl::Server::BattleWorld& _battle;
    const Entity _fighter;
    Lib::Engine::Pathfinding::PathFindingJob _search;
    Impl::Shared::Component::Commands::CommandsSnapshot _input;
};

}
