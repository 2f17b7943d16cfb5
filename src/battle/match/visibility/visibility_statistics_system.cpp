/*
 * Runs a timer for a human while he is covered and unseen, and reports it when that ends. In each
 * tick his cover is read from his components, and the visibility system is asked about the players
 * around him. Watch then starts, extends or closes his one period. It remembers the kind of cover
 * at its start, and the report names that kind.
 */
#include "battle/match/visibility/visibility_statistics_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Snapshot::TagPlayer;
using Texts = Server::IBattleStatisticsEmitter;

void VisibilityStatisticsSystem::OnCreate()
{
    _humans = MakeQuery()
                  .All<Component::Space::TransformComponent, TagPlayer, LocatedInsideBuildings, VisibilityRadius>()
                  .None<TagDead, Server::Component::BotIdComponent>();
}

void VisibilityStatisticsSystem::OnUpdate()
{
    _humans.ForEach([&](Entity player, VisibilityRadius& radius, LocatedInsideBuildings& buildings) {
        Watch(player, radius, !buildings.Value.AllElementsAreZero());
    });
}

void VisibilityStatisticsSystem::Watch(Entity player, const VisibilityRadius& radius, bool isInBuilding)
{
    auto& period = _playerToVisibilityInfo[player];
    const bool isInBushes = radius.InvisibleInBushes();
    const bool isCovered = isInBushes || isInBuilding;
    // Whoever is in the open with no period running is done here, before the costlier question of
    // who sees him.
    if (!isCovered && !period)
        return;

    // Needs a running period. One that began in bushes and a building at once is reported as the
    // building's.
    auto end = [&](std::string_view reason) {
        _statistics.ActorInvisibilityEnded(_data.GetActorInfo(player), period->Duration,
                                           period->IsInsideBuilding ? Texts::Building : Texts::Bushes, reason);
        period.reset();
    };

    // When cover or secrecy is lost, the bushes come first: if he still stands in those where the
    // period began but they no longer hide him, an ability is the reason, even if somebody sees
    // him too. After that, being seen goes before leaving.
    const bool isSeen = IsSeenByFighter(player);
    if (isCovered && !isSeen)
    {
        if (!period)
            period = VisibilityInfo{isInBushes, isInBuilding};
        period->Duration += Time().Delta;
        // A change of cover ends the period although he is still hidden: going from bushes into a
        // building closes the first, and the next tick opens another. The current tick still
        // counts for the old one.
        if (period->IsInsideBushes != isInBushes || period->IsInsideBuilding != isInBuilding)
            end(Texts::LeftZone);
    }
    else if (period && period->IsInsideBushes && radius.InsideBushes && !isInBushes)
        end(Texts::UsedAbility);
    else if (period)
        end(isSeen ? Texts::SeenByAnotherPlayer : Texts::LeftZone);
}

bool VisibilityStatisticsSystem::IsSeenByFighter(Entity player)
{
    // The list is the player's own, but the question is turned round: does the other one see him?
    return std::ranges::any_of(_actors.ActorsAround(player), [&](Entity actor) {
        return EntityManager().Has<TagPlayer>(actor) && _visibility.IsVisible(actor, player);
    });
}

}
