#pragma once

#include "battle/foundation/components/status_components.h"
#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared
{

namespace Component::Motion::Status
{

// On the holder of a status that acts over time, from its first portion on.
struct OverTimeClock
{
    // seconds until the next portion
    float TimeLeft;
};

}

namespace System
{

// Deals the portions of damage or healing. Each holder has its own clock, so two poisons both hurt.
template <class TStatus>
class OverTimeStatusSystem final : public ECS::System
{
public:
    // A portion is due when this much time is left: after whole ticks the sum may miss 0 by a little.
    static constexpr float EPS = -0.001f;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatusSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _statusHolders;
};

extern template class OverTimeStatusSystem<Component::Motion::Status::DamageStatus>;
extern template class OverTimeStatusSystem<Component::Motion::Status::HealStatus>;

}

}
