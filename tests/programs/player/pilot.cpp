#include "tests/programs/player/pilot.h"

#include "bots/path_finding/auto_navigation_system.h"
#include "client/battle/facade/battle_facade.h"

#include <glm/geometric.hpp>

namespace Walks
{

using Navigation = Mechanic::Battle::Impl::Shared::System::AAutoNavigationSystem;

// Every weapon reaches so far.
static constexpr float ArmsLength = 1.8f;
// of one blow: the button is held for the first, and left alone until the second
static constexpr double HoldSeconds = 0.5, BlowSeconds = 0.8;

Pilot::Pilot(Player& player, std::unique_ptr<Rehearsal::IBattleControls> controls)
    : _player(player),
      _controls(std::move(controls))
{}

void Pilot::Fly(double seconds, Lib::Engine::FunctionRef<Obstacle()> step)
{
    // long enough for a snapshot, which shows all that is there
    const double looksUntil = _player.Time.Now() + 0.1;
    _player.WaitUntil(seconds, [&]() -> Obstacle {
        Sight.Look();
        if (!Sight.IsInBattle() || (Sight.Own() && !Sight.Own()->IsAlive))
            return {};
        return Sight.Own() && _player.Time.Now() >= looksUntil ? step() : "the own fighter is not there";
    });
    _controls.reset();
    _player.Settle();
}

Vector2 Pilot::WayTo(Vector2 goal)
{
    constexpr float Reached = 0.5f;
    if (!_search)
        _search.emplace(_ground.emplace(App::Client::Battle::BattleFacade::Find()->GetSceneLoadQueue().front()));

    const auto place = Sight.Own()->Position;
    const auto start =
        Navigation::TryGetStartOutOfWall(*_ground, place, Lib::Engine::Pathfinding::JPSConstants::AGENT_RADIUS);
    // a route begins with the cell that he stands in
    for (auto turn : _search->FindPath(start.value_or(place), goal) | std::views::drop(1))
        if (glm::distance(turn, place) > Reached)
            return turn - place;
    return goal - place;
}

bool Pilot::Approach(Vector2 goal, float distance)
{
    const bool isThere = glm::distance(goal, Sight.Own()->Position) <= distance;
    _controls->Walk(isThere ? Vector2(0, 0) : WayTo(goal));
    return isThere;
}

void Pilot::Attack(const Thing& enemy, bool circles)
{
    const auto way = enemy.Position - Sight.Own()->Position;
    const bool isNear = glm::length(way) <= ArmsLength;
    if (isNear && circles)
        _controls->Walk({way.y, -way.x});
    else
        Approach(enemy.Position, ArmsLength);

    const double now = _player.Time.Now();
    if (isNear && (!_blowStart || now >= *_blowStart + BlowSeconds))
        _blowStart = now;

    if (_blowStart && now < *_blowStart + HoldSeconds)
        _controls->HoldAttack(way);
    else
        _controls->ReleaseAttack();
}

}
