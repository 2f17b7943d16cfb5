#include "client/battle/transforms/smooth_server_time_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/lifetime/timer.h"

namespace Mechanic::Battle::Impl::Client::System
{

using Component::SmoothDelayedServerTime;

std::optional<float> ReceivedServerTime(ECS::EntityManager& entities)
{
    auto* received = entities.FindSingleton<Shared::Component::Timer::ServerTime>();
    if (!received || !std::isfinite(received->Time))
        return std::nullopt;
    return received->Time;
}

void SmoothServerTimeSystem::OnCreate()
{
    EntityManager().Add<SmoothDelayedServerTime>(EntityManager().CreateEntity());
    RequireSingleton<SmoothDelayedServerTime>();
}

void SmoothServerTimeSystem::OnUpdate()
{
    const float delta = Time().Delta;
    const auto received = ReceivedServerTime(EntityManager());
    _delayedServerTime = received ? *received - DELAY_S : _delayedServerTime + delta;

    float& clock = EntityManager().GetSingleton<SmoothDelayedServerTime>().Value;
    clock += delta;

    const float error = _delayedServerTime - clock;
    if (std::abs(error) > CLAMP_DELTA_S)
        clock = _delayedServerTime;
    else
        clock += error * std::min(CATCH_UP_RATE * delta, 1.0f);
}

}
