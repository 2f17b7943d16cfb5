/*
 * Plays one fighter by producing his input tick by tick. Play clears the last tick's buttons and
 * direction, looks for an enemy with FindEnemy, and lets WalkTo set the direction towards him or
 * towards the next zone. The one input object is reused throughout, so what Play returns holds
 * only until its next call.
 */
#include "tests/support/staged/novice.h"

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "config/abilities/ability_config.h"
#include "engine/loop/clock.h"
#include "server/world/battle_services.h"

#include <glm/geometric.hpp>

#include <cmath>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Button = Mechanic::Inventory::Model::AbilityActionEnum;
using ButtonEvent = Mechanic::Inventory::Model::AbilityActionEventEnum;

// he stops at this share of his weapon's reach
static constexpr float SureShare = 0.6f;

Novice::Novice(Impl::Server::BattleWorld& battle, Entity fighter)
    : _battle(battle),
      _fighter(fighter),
      _search(battle.Services().Ground)
{}

const Commands::CommandsSnapshot& Novice::Play()
{
    auto& entities = _battle.Entities();
    // The frame counts on even while he is dead. It also times the attack: at 20 ticks a second,
    // frame 40 presses and frame 41 releases.
    ++_input.Frame;
    _input.MoveDirection = {};
    _input.FiredAbilities.clear();
    // The input is already emptied here, so a dead fighter neither moves nor attacks.
    if (!entities.Has<Stats::TagAlive>(_fighter))
        return _input;

    auto enemy = FindEnemy();
    if (enemy == Entity::Null)
    {
        WalkTo(_battle.GetDeathZone().NextPosition, 3);
        return _input;
    }

    auto* weapon = entities.Get<Impl::Shared::Component::Inventory::EquippedItems>(_fighter).ActiveWeaponAbility();
    // With a reach of 10 he stops 6 away, which leaves room for the enemy to step back and still
    // be hit.
    WalkTo(PlaceOf(enemy), SureShare * weapon->AutoAimRadius());

    // a tap lasts two ticks
    if (auto beat = _input.Frame % std::lround(1 / Lib::Engine::Clock::FixedStep()); beat < 2)
        _input.FiredAbilities.push_back({Button::Attack, {}, beat == 0 ? ButtonEvent::Pressed : ButtonEvent::Released});
    return _input;
}

Vector2 Novice::PlaceOf(Entity entity) const
{
    return _battle.Entities().Get<Space::TransformComponent>(entity).Position;
}

Entity Novice::FindEnemy() const
{
    auto& entities = _battle.Entities();
    auto& sight = *_battle.Services().Visibility;
    auto* around = sight.GetActorsAroundPlayer(_fighter);
    // Without a set of actors, or while he is in the astral world himself, he has no enemy and
    // Play sends him towards the zone.
    if (!around || entities.Has<Stats::InAstralWorld>(_fighter))
        return Entity::Null;

    auto distanceTo = [&](Entity other) { return glm::distance(PlaceOf(other), PlaceOf(_fighter)); };
    auto nearest = Entity::Null;
    for (auto other : *around)
        if (entities.Has<Stats::TagAlive>(other) && !entities.Has<Stats::InAstralWorld>(other) &&
            IsEnemies(entities, _fighter, other) && sight.IsVisible(_fighter, other) &&
            (nearest == Entity::Null || distanceTo(other) < distanceTo(nearest)))
            nearest = other;
    return nearest;
}

void Novice::WalkTo(Vector2 goal, float distance)
{
    auto place = PlaceOf(_fighter);
    if (glm::distance(place, goal) <= distance)
        return;

    // a route begins with the cell that he stands in
    auto route = _search.FindPath(place, goal);
    // With fewer than two cells he goes straight for the goal. The length is checked because
    // normalizing a zero vector would give NaN.
    if (auto way = (route.size() > 1 ? route[1] : goal) - place; glm::length(way) > 0)
        _input.MoveDirection = glm::normalize(way);
}

}
