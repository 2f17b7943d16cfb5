#include "engine/ecs/world_loop.h"

#include "engine/ecs/world.h"
#include "engine/loop/frame_loop.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

std::vector<Delegate<void()>> AddToFrameLoop(World& world)
{
    world.ProvideGroup<InitializationSystemGroup>();
    world.ProvideGroup<SimulationSystemGroup>();
    world.ProvideGroup<PresentationSystemGroup>();

    Delegate<void()> simulation(&world, &World::UpdateSimulation);
    Delegate<void()> presentation(&world, &World::UpdatePresentation);
    Delegate<void()> initialization(&world, &World::UpdateInitialization);

    auto loop = CurrentLoop();
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back({StepKind::WorldSimulation, simulation});
    auto& beforeLate = loop.Phase(PhaseKind::PreLateUpdate).Steps;
    beforeLate.insert(beforeLate.begin(), {StepKind::WorldPresentation, presentation});
    loop.Phase(PhaseKind::Initialization).Steps.push_back({StepKind::WorldInitialization, initialization});
    InstallLoop(std::move(loop));
    return {simulation, presentation, initialization};
}

void RemoveFromFrameLoop(std::span<const Delegate<void()>> calls)
{
    auto loop = CurrentLoop();
    for (auto& phase : loop.Phases)
        std::erase_if(phase.Steps, [&](const LoopStep& step) {
            return step.Action && std::ranges::find(calls, step.Action) != calls.end();
        });
    InstallLoop(std::move(loop));
}

}
