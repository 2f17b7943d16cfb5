/*
 * Keeps two tables for one battle: deployments per marker id, and choice plus deployment time per
 * player. A choice has to be registered before the deployment that counts it, and the recorded
 * time then freezes that choice. Apart from the tables, a countdown hands out marker ids to
 * players who have chosen nothing.
 */
#include "server/world/deployment/start_position_counter.h"

#include "core/logging/debug_logger.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Lib::Engine;

StartPositionCounter::StartPositionCounter(const StartPositionProvider& positions)
    : _markerCount(positions.StartPositionCount()),
      _battleWorldCreatedAt(Clock::Now())
{
    for (std::int32_t id = 0; id < _markerCount; id++)
        _startPositionIdToDeployedCount.Add(id, {});
}

void StartPositionCounter::RegisterPositionSelection(const Guid& player, std::int32_t pointId)
{
    // GetOrAdd makes the entry on a first choice. Once DeployTime is set, PointId must stay the id
    // whose tally the player has raised.
    if (auto& info = _playerToInfo.GetOrAdd(player); !info.DeployTime)
        info.PointId = pointId;
}

void StartPositionCounter::RegisterDeployed(const Guid& player, bool isHuman)
{
    auto* info = _playerToInfo.Find(player);
    if (!info)
        return Logging::DebugLogger::LogError(Format("player {0} has not yet selected a starting point", player));

    auto& deployed = _startPositionIdToDeployedCount.At(info->PointId);
    (isHuman ? deployed.Humans : deployed.Bots)++;
    info->DeployTime = static_cast<float>(Clock::Now() - _battleWorldCreatedAt);
}

std::int32_t StartPositionCounter::GetCount(std::int32_t pointId) const
{
    auto& deployed = _startPositionIdToDeployedCount.At(pointId);
    return deployed.Humans + deployed.Bots;
}

std::int32_t StartPositionCounter::GetSelectedStartingPoint(const Guid& player) const
{
    auto* info = _playerToInfo.Find(player);
    return info ? info->PointId : NoPoint;
}

std::optional<StartPositionCounter::DeployInfo> StartPositionCounter::TryGetDeployInfo(const Guid& player) const
{
    auto* info = _playerToInfo.Find(player);
    if (!info || !info->DeployTime)
        return std::nullopt;
    return DeployInfo{info->PointId, *info->DeployTime};
}

std::int32_t StartPositionCounter::GetRandomPointIdWithoutHuman() const
{
    std::vector<std::int32_t> ids;
    for (auto& [id, deployed] : _startPositionIdToDeployedCount)
        if (deployed.Humans == 0)
            ids.push_back(id);
    // The upper bound is exclusive, as the indexing below needs: with 4 markers, all used by
    // humans, the result is 0 to 3.
    if (ids.empty())
        return Random::Int(0, _markerCount);
    return ids[static_cast<std::size_t>(Random::Int(0, static_cast<std::int32_t>(ids.size())))];
}

std::int32_t StartPositionCounter::GetUnusedPointId(const Guid& player)
{
    if (auto* info = _playerToInfo.Find(player))
        return info->PointId;
    // With 3 markers successive calls yield 2, 1, 0 and then 2 again. The count starts at 0, so
    // the first call fills it too.
    if (_unusedStartPositionCount == 0)
        ResetUnsedStartPositions();
    return --_unusedStartPositionCount;
}

}
