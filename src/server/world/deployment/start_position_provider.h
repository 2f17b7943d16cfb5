#pragma once

#include "server/world/deployment/i_deployment_world.h"
#include "server/world/deployment/start_positions_local_storage.h"

#include <span>

namespace Mechanic::Battle::Impl::Server
{

// The start positions that one match offers: drawn once, of those that lie deep enough in the safe circle.
class StartPositionProvider
{
public:
    // Both must outlive it.
    StartPositionProvider(IDeploymentWorld& world, const StartPositionsLocalStorage& storage);

    // ids; never empty
    const std::vector<std::int32_t>& StartPositions() const { return _startPositions; }
    // of all markers, offered or not
    std::int32_t StartPositionCount() const { return static_cast<std::int32_t>(_storage.AllStartPositions().size()); }

    Vector2 GetPositionById(std::int32_t id) const { return _storage.GetStartPositionById(id).Position; }
    Vector2 GetRandomPositionInRadiusById(std::int32_t id) const;
    std::string GetPositionNameById(std::int32_t id) const;

    // the first of those nearest to the safe circle's centre; the list must not be empty
    std::int32_t GetStartPositionIdFarthestFromDeathZone(std::span<const std::int32_t> ids) const;

private:
    void DrawOffer();
    // Answers what is left of the quota.
    std::int32_t Pick(const StartPositionsLocalStorage::StartPositions& positions, std::int32_t quota);
    float SquaredDistanceFromCentre(std::int32_t id) const;

    IDeploymentWorld& _world;
    const StartPositionsLocalStorage& _storage;
    std::vector<std::int32_t> _startPositions;
};

}
