/*
 * Keeps for a player the set of actors within his sight, rebuilt on his turn from the list of
 * actors around him, and answers IsVisible from it. An origin without a set is measured on the
 * spot. An answer from the set may therefore be some ticks old, while a measured one is current.
 */
#include "battle/match/visibility/distance_visibility_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;

void DistanceVisibilitySystem::OnCreate()
{
    _players = MakeQuery().All<TransformComponent, TagPlayer, VisionRadius, VisibilityRadius>().None<TagLongDead>();
}

void DistanceVisibilitySystem::OnUpdate()
{
    _slicing.ForEachInSlice(_players, [&](Entity player) { Look(player); });
}

void DistanceVisibilitySystem::Look(Entity player)
{
    // The set is emptied, not erased: an empty set still answers that he sees nobody, whereas
    // without one IsVisible would measure.
    if (auto seen = _playerToVisibleEntities.find(player); seen != _playerToVisibleEntities.end())
        seen->second.Clear();
    // The index operator makes the set when the first actor is seen, so a player who never saw
    // anybody has none.
    for (Entity actor : _actors.ActorsAround(player))
        if (CalculateIfEntityCanSeeTarget(player, actor))
            _playerToVisibleEntities[player].Add(actor);
}

bool DistanceVisibilitySystem::IsVisible(Entity origin, Entity target)
{
    auto seen = _playerToVisibleEntities.find(origin);
    return seen != _playerToVisibleEntities.end() ? seen->second.Contains(target)
                                                  : CalculateIfEntityCanSeeTarget(origin, target);
}

bool DistanceVisibilitySystem::CalculateIfEntityCanSeeTarget(Entity entity, Entity target)
{
    auto& entities = EntityManager();
    auto* from = entities.Find<TransformComponent>(entity);
    auto* vision = entities.Find<VisionRadius>(entity);
    auto* to = entities.Find<TransformComponent>(target);
    // This also covers an origin that has no sight of its own.
    if (!from || !vision || !to)
        return false;

    auto* visibility = entities.Find<VisibilityRadius>(target);
    // A target without a VisibilityRadius is seen at any distance.
    return !visibility || CalculateIfEntityCanSeeTarget(*from, *vision, *to, *visibility);
}

bool DistanceVisibilitySystem::CalculateIfEntityCanSeeTarget(const TransformComponent& entityTransform,
                                                             const VisionRadius& entityVisionRadius,
                                                             const TransformComponent& targetTransform,
                                                             const VisibilityRadius& targetVisibilityRadius)
{
    // The edge counts as seen: with a sight of 12 and a target visible from 8, a distance of 8
    // passes and 8.5 doesn't.
    return glm::distance(entityTransform.Position, targetTransform.Position) <=
           std::min(entityVisionRadius.Value, targetVisibilityRadius.GetValue());
}

}
