#pragma once

#include "battle/foundation/world/system_groups.h"
#include "engine/ecs/query.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class CatchActorsAroundPlayersSystem;
class ConditionalVisibilitySystem;
class DistanceVisibilitySystem;
class SetActorsVisibilityToHumanPlayersSystem;

// Sight is renewed for a quarter of the players in each tick, so what is known of it may be three ticks old.
class VisibilitySystemTimeSlicing final : public ECS::System
{
public:
    static constexpr int TIME_SLICES_COUNT = 4;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>()
            .Before<CatchActorsAroundPlayersSystem, ConditionalVisibilitySystem, DistanceVisibilitySystem,
                    SetActorsVisibilityToHumanPlayersSystem>();
    }

    int FrameCount = 0;

    // of the player with this place in a query
    bool IsTurnOf(int index) const { return index % TIME_SLICES_COUNT == FrameCount % TIME_SLICES_COUNT; }

    // Calls visit(player) for those whose turn it is.
    template <class Visit>
    void ForEachInSlice(const ECS::Query& players, const Visit& visit) const
    {
        int index = 0;
        players.ForEach([&](Entity player) {
            if (IsTurnOf(index++))
                visit(player);
        });
    }

protected:
    void OnUpdate() override { FrameCount++; }
};

}
