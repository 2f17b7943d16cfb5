#pragma once

#include "battle/foundation/world/system_groups.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct HealthMax;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class MarkStatsAsUpdated;
template <class TStat>
class UpdateStatsSystem;

// Gives new fighters full health. When the maximum changes, health keeps its share of it.
class UpdateHealthSystem final : public ECS::System
{
public:
    // the one that health was last fitted to
    struct PreviousHealthMax
    {
        std::int32_t Value;
    };

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<StatsSystemGroup>()
            .After<UpdateStatsSystem<Component::Stats::HealthMax>>()
            .Before<MarkStatsAsUpdated>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _updated;
    ECS::Query _uninitialized;
};

}
