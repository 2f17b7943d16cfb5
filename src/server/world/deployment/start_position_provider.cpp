/*
 * Draws, once and at construction, the marker ids that a match offers, and afterwards answers
 * questions about markers by id. The draw drops markers too far from the death zone's centre and
 * takes random ones up to the scenario's limits, from all markers together or ring by ring. The
 * world must therefore be able to give its scenario and zone before this object is made.
 */
#include "server/world/deployment/start_position_provider.h"

#include "config/app_settings/app_settings.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/engine_log.h"
#include "engine/base/random.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Lib::Engine;

StartPositionProvider::StartPositionProvider(IDeploymentWorld& world, const StartPositionsLocalStorage& storage)
    : _world(world),
      _storage(storage)
{
    if (!App::Settings::AppSettings::IsAllStartPortalsEnabled())
    {
        DrawOffer();
        if (!_startPositions.empty())
            return;
        EngineLog::Warning("The scenario offers no start position, so all of them are offered.");
    }
    for (auto& position : _storage.AllStartPositions())
        _startPositions.push_back(position.Id);
}

void StartPositionProvider::DrawOffer()
{
    auto& scenario = _world.GetScenarioConfig();
    if (!scenario.SelectStartPositionsByType)
    {
        Pick(_storage.AllStartPositions(), scenario.MaxAvailableStartPositions);
        return;
    }

    // what one ring can't fill goes to the next
    std::int32_t quota = 0;
    // With limits of 2, 3 and 4 and one fitting centre marker, the unfilled 1 raises the middle
    // quota to 4. A ring without markers passes its whole quota on, and what the edge can't fill
    // lapses.
    for (auto [ring, most] : {std::pair(PlayerStartPositionType::Center, scenario.MaxAvailableCenterStartPositions),
                              {PlayerStartPositionType::Middle, scenario.MaxAvailableMiddleStartPositions},
                              {PlayerStartPositionType::Edge, scenario.MaxAvailableEdgeStartPositions}})
    {
        quota += most;
        if (auto* positions = _storage.StartPositionsByType().Find(ring))
            quota = Pick(*positions, quota);
    }
}

std::int32_t StartPositionProvider::Pick(const StartPositionsLocalStorage::StartPositions& positions,
                                         std::int32_t quota)
{
    // With a zone radius of 500 and a minimum distance of 100, markers up to 400 from the centre
    // qualify.
    const float reach =
        _world.GetDeathZone().CurrentRadius - _world.GetScenarioConfig().StartPositionMinDeathZoneDistance;
    std::vector<std::int32_t> candidates;
    for (auto& position : positions)
        if (SquaredDistanceFromCentre(position.Id) <= reach * reach)
            candidates.push_back(position.Id);

    // Erasing each drawn id keeps it from being offered twice. The loop stops at a spent quota or
    // when the candidates run out.
    for (; quota > 0 && !candidates.empty(); quota--)
    {
        auto picked = candidates.begin() + Random::Int(0, static_cast<std::int32_t>(candidates.size()));
        _startPositions.push_back(*picked);
        candidates.erase(picked);
    }
    return quota;
}

float StartPositionProvider::SquaredDistanceFromCentre(std::int32_t id) const
{
    // Squared distances sort like true ones, so no root is needed, but a limit compared with them
    // must be squared too.
    Vector2 way = GetPositionById(id) - _world.GetDeathZone().CurrentPosition;
    return glm::dot(way, way);
}

Vector2 StartPositionProvider::GetRandomPositionInRadiusById(std::int32_t id) const
{
    auto& start = _storage.GetStartPositionById(id);
    return start.Position + start.Radius * Random::InsideUnitCircle();
}

std::string StartPositionProvider::GetPositionNameById(std::int32_t id) const
{
    auto& name = _storage.GetStartPositionById(id).Name;
    return name.empty() ? Format("Fake point name {0}", id) : name;
}

std::int32_t StartPositionProvider::GetStartPositionIdFarthestFromDeathZone(std::span<const std::int32_t> ids) const
{
    // The minimum of an empty range is undefined, so this has to come first.
    if (ids.empty())
        throw ArgumentError("There is no start position to choose from.", "ids");
    return std::ranges::min(ids, {}, [&](std::int32_t id) { return SquaredDistanceFromCentre(id); });
}

}
