#pragma once

#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

class CreateIdentitySystem;
class DeserializationSystem;

// Keeps SmoothDelayedServerTime: the server's time a little in the past, running evenly however snapshots arrive.
class SmoothServerTimeSystem final : public ECS::System
{
public:
    static constexpr float DELAY_S = 0.05f;

    // A larger error is taken at once; of a smaller one this share is made up in each second.
    static constexpr float CLAMP_DELTA_S = 0.4f;
    static constexpr float CATCH_UP_RATE = 0.1f;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().After<DeserializationSystem>().Before<CreateIdentitySystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    float _delayedServerTime = 0;
};

// of this frame's snapshot; none without one, or when it is not finite
std::optional<float> ReceivedServerTime(ECS::EntityManager& entities);

}
