/*
 * Advances the battle clock and the timers by the tick's delta. Timers change state only through
 * the buffer played back at the end of the simulation.
 */
#include "battle/foundation/lifetime/timer_systems.h"

#include "battle/foundation/lifetime/timer.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System::Timer
{

using Component::Timer::ServerTime;
using Component::Timer::TagTimerOver;
using TimerComponent = Component::Timer::Timer;

void UpdateServerTimeSystem::OnUpdate()
{
    // The sum is kept here and overwrites the singleton, so a time set elsewhere doesn't last.
    _time += Time().Delta;
    EntityManager().SetSingleton(ServerTime{_time});
}

void UpdateTimerSystem::OnCreate()
{
    _barrierEndSimulation = &World().ProvideSystem<ECS::EndSimulationCommandBufferSystem>();
    _running = MakeQuery().All<TimerComponent>().None<TagTimerOver>();
    _expired = MakeQuery().All<TimerComponent, TagTimerOver>();
}

void UpdateTimerSystem::OnUpdate()
{
    auto& commands = _barrierEndSimulation->CreateCommandBuffer();
    _expired.ForEach([&](Entity entity, TimerComponent&) { commands.DestroyEntity(entity); });
    _running.ForEach([&](Entity entity, TimerComponent& timer) {
        timer.CurrentTime += Time().Delta;
        // With a duration of 1 and ticks of 0.25 the fourth update marks the timer. A duration of
        // 0 ends at the first.
        if (timer.Duration <= timer.CurrentTime)
            commands.Add<TagTimerOver>(entity);
    });
}

}
