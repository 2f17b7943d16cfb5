/*
 * Builds the map of start positions that a player is shown and refreshes the figures on his
 * screen. The ids come from the provider's draw or, in the slower gameplay, from the counter. The
 * two update functions write into settings whose positions and teammates must already be set.
 */
#include "server/world/deployment/start_positions_filter.h"

namespace Mechanic::Battle::Impl::Server
{

using Deploy::Model::DeploySettings;

StartPositionsFilter::Offer StartPositionsFilter::GetFilteredPositions(const Lib::Engine::Guid& player)
{
    Offer offer;
    auto add = [&](std::int32_t id, Vector2 place) {
        offer.Add(id, {.Id = id, .Name = _positions.GetPositionNameById(id), .Coords = place});
    };

    if (_features.SlowerGameplayEnabled())
    {
        // This id is taken from all markers, so the match's draw may not contain it. For a player
        // without a registered choice each call moves the counter on.
        std::int32_t id = _counter.GetUnusedPointId(player);
        add(id, _positions.GetPositionById(id));
        return offer;
    }
    for (std::int32_t id : _positions.StartPositions())
        add(id, _positions.GetRandomPositionInRadiusById(id));
    return offer;
}

void UpdateDeathZoneData(DeploySettings& settings, const Shared::Component::DeathZone::DeathZone& zone,
                         float timeLeftUntilAutoDeploy)
{
    settings.DeathZoneCurrentRadius = zone.CurrentRadius;
    settings.DeathZonePositionX = zone.CurrentPosition.x;
    settings.DeathZonePositionY = zone.CurrentPosition.y;
    settings.TimeLeftUntilAutoDeploy = timeLeftUntilAutoDeploy;
}

void UpdateStartPositionsPlayerDeployedCount(DeploySettings& settings, const StartPositionCounter& counter,
                                             IDeploymentWorld& world)
{
    for (auto& [id, position] : settings.StartPositionIdToInfo.value())
        position.PlayersDeployed = counter.GetCount(id);
    for (auto& teammate : settings.Teammates.value())
    {
        // A teammate who has chosen nothing gets NoPoint, which is -1.
        teammate.SelectedPoint = counter.GetSelectedStartingPoint(teammate.Guid);
        teammate.IsDeployed = world.IsPlayerSpawned(teammate.Guid);
    }
}

}
