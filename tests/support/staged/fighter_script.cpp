#include "tests/support/staged/fighter_script.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/loot/auto_loot_systems.h"
#include "battle/match/loot/loot_exchange_system.h"
#include "config/abilities/ability_config.h"
#include "engine/base/random.h"

#include <algorithm>
#include <utility>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using namespace Impl::Shared::Component::Stats;
using Impl::Shared::System::LootExchangeSystem;

// in units
static constexpr float ArrivalDistance = 1.5f;
static constexpr float LootSearchRadius = 14;
static constexpr float HuntRadius = 22;
static constexpr float RescueRadius = 50;
static constexpr float RoamRadius = 20;
// a team keeps so close to its first member who stands
static constexpr float LeashLength = 10;

// in seconds
static constexpr float Patience = 25;
static constexpr float SafetyMargin = 8;

// with less of his health he starts no fight against a monster, and rests
static constexpr float RestedShare = 0.7f;

Vector2 Surroundings::FreePlaceIn(Vector2 center, float radius) const
{
    for (int i = 0; i < 100; ++i)
        if (auto place = center + radius * Lib::Engine::Random::InsideUnitCircle(); Ground.IsTraversable(place))
            return place;
    return center;
}

Vector2 Surroundings::PlaceOf(Entity entity) const { return Entities.Get<Space::TransformComponent>(entity).Position; }

FighterScript::Plan FighterScript::Think(double now)
{
    if (_world.Entities.Has<InAstralWorld>(_fighter))
        return glm::distance(Place(), _spot) > ArrivalDistance ? Plan{_spot} : Plan{.LeavesAstralWorld = true};

    auto enemy = FindEnemy();
    if (IsUnsafe(Place()) || _isFleeing)
        return Flee(enemy);

    if (auto mate = FindFallenMate(); mate != Entity::Null)
        return {Approach(mate, ArrivalDistance).Goal, enemy};

    if (enemy != Entity::Null)
        return Attack(enemy);

    if (auto loot = FindWantedLoot(); loot != Entity::Null)
    {
        Pursue(loot, now);
        return Approach(loot, ArrivalDistance);
    }

    if (auto prey = FindChestOrMonster(); prey != Entity::Null)
    {
        Pursue(prey, now);
        return Attack(prey);
    }
    // out of combat he heals
    return HealthShare() < RestedShare ? Plan{} : Roam();
}

float FighterScript::Reach() const
{
    auto* weapon = _world.Entities.Get<Inventory::EquippedItems>(_fighter).ActiveWeaponAbility();
    return weapon ? weapon->AutoAimRadius() : 0;
}

bool FighterScript::HasLineOfFire(Entity target) const
{
    return !LootExchangeSystem::IsBehindObstacle(Place(), _world.PlaceOf(target));
}

float FighterScript::HealthShare() const
{
    return float(_world.Entities.Get<Health>(_fighter).Value) / float(_world.Entities.Get<HealthMax>(_fighter).Value);
}

const FighterScript::DeathZone& FighterScript::Zone() const { return _world.Entities.GetSingleton<DeathZone>(); }

bool FighterScript::IsUnsafe(Vector2 place) const
{
    auto& zone = Zone();
    if (zone.Contains(place))
        return true;

    // The last circle is a point: there he keeps ahead of the edge.
    if (zone.NextRadius == 0)
        return zone.IsChanging && glm::distance(place, zone.CurrentPosition) > std::max(zone.CurrentRadius - 2, 2.0f);

    float way = glm::distance(place, zone.NextPosition) - zone.NextRadius;
    if (way <= 0)
        return false;
    return zone.IsChanging || zone.CurrentTimerTimeLeft < SafetyMargin;
}

template <class Test>
Entity FighterScript::FindNearest(const std::vector<Entity>& candidates, const Test& test) const
{
    auto nearest = Entity::Null;
    for (auto candidate : candidates)
        if (test(candidate) && (nearest == Entity::Null || DistanceTo(candidate) < DistanceTo(nearest)))
            nearest = candidate;
    return nearest;
}

template <class Test>
Entity FighterScript::FindErrand(const ECS::Query& query, float radius, const Test& test)
{
    _found.clear();
    _world.Buckets.FindInRadius(query, _fighter, radius, _found);
    return FindNearest(_found, [&](Entity errand) {
        return query.Contains(errand) && std::ranges::count(_givenUp, errand) == 0 &&
               !IsUnsafe(_world.PlaceOf(errand)) && test(errand);
    });
}

// a fighter, or else a monster that is after him
Entity FighterScript::FindEnemy()
{
    auto& entities = _world.Entities;
    auto* around = _world.Sight.GetActorsAroundPlayer(_fighter);
    if (!around)
        return Entity::Null;

    auto isEnemy = [&](Entity other) {
        return entities.Has<TagAlive>(other) && IsEnemies(entities, _fighter, other) &&
               _world.Sight.IsVisible(_fighter, other);
    };
    auto fighter = FindNearest(*around, [&](Entity other) {
        return entities.Has<Snapshot::TagPlayer>(other) && entities.Has<InRealWorld>(other) && isEnemy(other);
    });
    if (fighter != Entity::Null)
        return fighter;

    return FindNearest(*around, [&](Entity other) {
        auto* prey = entities.Find<Mob::Prey>(other);
        return prey && prey->Value == _fighter && !entities.Has<Mob::StateBrainReturnToSpawner>(other) &&
               isEnemy(other);
    });
}

Entity FighterScript::FindFallenMate()
{
    _world.Fighters.CopyTo(_found);
    return FindNearest(_found, [&](Entity other) {
        return _world.Entities.Has<TagKnockedDown>(other) && !IsEnemies(_world.Entities, _fighter, other) &&
               DistanceTo(other) < RescueRadius && !IsUnsafe(_world.PlaceOf(other));
    });
}

Entity FighterScript::FindWantedLoot()
{
    return FindErrand(_world.Loot, LootSearchRadius, [&](Entity loot) {
        return _world.AutoLoot.IsAutoLootNeeded(_world.Entities.Get<Loot::LootComponent>(loot), _fighter);
    });
}

Entity FighterScript::FindChestOrMonster()
{
    auto& entities = _world.Entities;
    bool isRested = HealthShare() >= RestedShare;
    return FindErrand(_world.ChestsAndMonsters, HuntRadius, [&](Entity other) {
        if (entities.Has<Mob::TagChest>(other))
            return true;
        // nobody wakes the boss on purpose
        return isRested && IsEnemies(entities, _fighter, other) &&
               !entities.Has<Actor::TagAlwaysVisibleOnBattleMap>(other);
    });
}

// Well into the circle, or the next errand would lead him out again.
FighterScript::Plan FighterScript::Flee(Entity enemy)
{
    auto& zone = Zone();
    if (!_isFleeing || IsUnsafe(_spot))
    {
        auto way = Place() - zone.NextPosition;
        auto inside = zone.NextPosition + way * (0.75f * zone.NextRadius / std::max(glm::length(way), 1.0f));
        _spot = _world.FreePlaceIn(inside, 0.15f * zone.NextRadius);
    }

    constexpr float Inside = 0.9f;
    float radius = zone.NextRadius > 0 ? zone.NextRadius : zone.CurrentRadius / 2;
    _isFleeing = glm::distance(Place(), zone.NextPosition) > std::max(Inside * radius, ArrivalDistance);
    return {_spot, enemy};
}

FighterScript::Plan FighterScript::Approach(Entity other, float distance) const
{
    bool isThere = DistanceTo(other) <= distance && HasLineOfFire(other);
    return isThere ? Plan{} : Plan{_world.PlaceOf(other)};
}

FighterScript::Plan FighterScript::Attack(Entity target) const
{
    constexpr float SureShare = 0.7f;
    return {Approach(target, SureShare * Reach()).Goal, target};
}

FighterScript::Plan FighterScript::Roam()
{
    auto& entities = _world.Entities;
    _world.Fighters.CopyTo(_found);
    auto leader = *std::ranges::find_if(
        _found, [&](Entity other) { return entities.Has<TagAlive>(other) && !IsEnemies(entities, _fighter, other); });
    if (leader != _fighter)
        return Approach(leader, LeashLength);

    if (glm::distance(Place(), _spot) <= ArrivalDistance || IsUnsafe(_spot))
        _spot = _world.FreePlaceIn(Place(), RoamRadius);
    return IsUnsafe(_spot) ? Plan{} : Plan{_spot};
}

void FighterScript::Pursue(Entity errand, double now)
{
    if (std::exchange(_errand, errand) != errand)
        _errandStart = now;
    else if (now - _errandStart > Patience)
        _givenUp.push_back(errand);
}

}
