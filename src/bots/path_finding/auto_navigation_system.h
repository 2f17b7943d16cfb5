#pragma once

#include "battle/foundation/world/system_groups.h"
#include "bots/path_finding/path_finding_job.h"
#include "bots/path_finding/path_smoothing.h"
#include "engine/base/ordered_map.h"

#include <memory>

namespace Mechanic::Battle::Impl::Shared::System
{

class AutoNavigationGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().After<BotSystemGroup>(); }
};

// Turns a fighter's NavigationTarget into the direction in which he looks and walks in the next tick.
//
// A route serves until the target moves or the walker loses it. Without one he heads straight for the target, and the
// next tick tries again.
class AAutoNavigationSystem : public ECS::System
{
public:
    using BakedGraphProvider = Lib::Engine::Pathfinding::BakedGraphProvider;

    // A target in a wall is replaced by a random free point: each try looks this much farther.
    static constexpr float RETRY_RADIUS_STEP = 0.25f;
    static constexpr int MAX_RETRIES_PER_FRAME = 20;
    // To what is so near he goes straight, if nothing is in the way.
    static constexpr float LONGEST_WAY_WITHOUT_SEARCH = 8;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<AutoNavigationGroup>(); }

    // The provider must outlive it.
    explicit AAutoNavigationSystem(const BakedGraphProvider& bakedGraphProvider)
        : _bakedGraphProvider(bakedGraphProvider),
          _pathFindingJob(bakedGraphProvider)
    {}

    // Who leans against a wall stands in one of its cells, and a search from there may begin behind it.
    static std::optional<Vector2> TryGetStartOutOfWall(const BakedGraphProvider& ground, Vector2 pos,
                                                       float colliderRadius);

    // The route that a fighter follows, for the debug display; empty when he has none.
    std::span<const Vector2> RouteOf(Entity fighter);
    // so far
    std::uint64_t SearchCount() const { return _searchCount; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct NavigationPath
    {
        // kept from route to route, with its memory
        std::unique_ptr<IPathSmoothingStrategy> SmoothingStrategy;
        // what the route was made for; none without a route
        std::optional<Vector2> TargetPosition;
        // Until a try succeeds no route is used twice, even if the target has become free.
        std::int32_t FinishOutOfWallRetries = 0;
    };

    virtual std::unique_ptr<IPathSmoothingStrategy> MakeStrategy() const = 0;

    Vector2 ProcessNavigation(Entity fighter, NavigationPath& path, Vector2 position, Vector2 target);
    bool TryFindPath(Entity fighter, NavigationPath& path, Vector2 position, Vector2 target);
    bool IsWayFree(Vector2 from, Vector2 to, float radius) const;
    Vector2 GetFinishOutOfWall(NavigationPath& path, Vector2 pos) const;

    const BakedGraphProvider& _bakedGraphProvider;
    Lib::Engine::Pathfinding::PathFindingJob _pathFindingJob;
    ECS::Query _walkers;
    // by identity
    Lib::Engine::Map<std::uint32_t, NavigationPath> _pathCache;
    std::uint64_t _searchCount = 0;
};

template <class TSmoothing>
class AutoNavigationSystem final : public AAutoNavigationSystem
{
public:
    using AAutoNavigationSystem::AAutoNavigationSystem;

private:
    std::unique_ptr<IPathSmoothingStrategy> MakeStrategy() const override { return std::make_unique<TSmoothing>(); }
};

}
