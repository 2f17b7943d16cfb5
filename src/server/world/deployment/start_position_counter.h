#pragma once

#include "server/world/deployment/start_position_provider.h"

#include <optional>

namespace Mechanic::Battle::Impl::Server
{

// Who has chosen which start position, and who has entered the battle there and when.
class StartPositionCounter
{
public:
    using Guid = Lib::Engine::Guid;

    static constexpr std::int32_t NoPoint = -1;

    struct DeployInfo
    {
        std::int32_t PointId;
        // seconds since the battle was made
        float Time;
    };

    explicit StartPositionCounter(const StartPositionProvider& positions);

    // Replaces an earlier choice. After his deployment it is too late, and ignored.
    void RegisterPositionSelection(const Guid& player, std::int32_t pointId);
    // at the position that he has chosen; without one an error entry
    void RegisterDeployed(const Guid& player, bool isHuman);

    // humans and bots who have deployed there
    std::int32_t GetCount(std::int32_t pointId) const;
    std::int32_t GetSelectedStartingPoint(const Guid& player) const;
    std::optional<DeployInfo> TryGetDeployInfo(const Guid& player) const;

    // Of all markers, offered or not; any of them when humans are everywhere.
    std::int32_t GetRandomPointIdWithoutHuman() const;
    // His choice, or else the next of all markers, from the last one down and round again. That reserves nothing.
    std::int32_t GetUnusedPointId(const Guid& player);
    void ResetUnsedStartPositions() { _unusedStartPositionCount = _markerCount; }

private:
    struct Deployed
    {
        std::int32_t Humans = 0;
        std::int32_t Bots = 0;
    };

    struct PlayerInfo
    {
        std::int32_t PointId = NoPoint;
        // none until he has deployed
        std::optional<float> DeployTime;
    };

    const std::int32_t _markerCount;
    const double _battleWorldCreatedAt;
    Lib::Engine::Map<std::int32_t, Deployed> _startPositionIdToDeployedCount;
    Lib::Engine::Map<Guid, PlayerInfo> _playerToInfo;
    // the ids below this
    std::int32_t _unusedStartPositionCount = 0;
};

}
