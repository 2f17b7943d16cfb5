#pragma once

#include "battle/match/ground/baked_graph_provider.h"
#include "bots/path_finding/path_finding_job.h"
#include "tests/programs/player/player.h"
#include "tests/support/rehearsal/battle_controls.h"
#include "tests/support/rehearsal/battle_sight.h"

namespace Walks
{

// Plays the own fighter for one step of a walk, frame by frame.
class Pilot
{
public:
    using Thing = Rehearsal::BattleSight::Thing;

    Pilot(Player& player, std::unique_ptr<Rehearsal::IBattleControls> controls);

    // Asks `step` before each frame in which the fighter lives, until it answers no obstacle or the battle is over for
    // him.
    void Fly(double seconds, Lib::Engine::FunctionRef<Obstacle()> step);

    Rehearsal::BattleSight Sight;

    // Each acts for one frame. The first answers whether he is there.
    bool Approach(Vector2 goal, float distance);
    void Attack(const Thing& enemy, bool circles);

private:
    Vector2 WayTo(Vector2 goal);

    Player& _player;
    std::unique_ptr<Rehearsal::IBattleControls> _controls;
    // made at the first need
    std::optional<Lib::Engine::Pathfinding::BakedGraphProvider> _ground;
    std::optional<Lib::Engine::Pathfinding::PathFindingJob> _search;
    std::optional<double> _blowStart;
};

}
