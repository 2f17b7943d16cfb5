/*
 * Hooks a world's three updates into the frame loop and takes them out again. Both functions
 * change a local loop and hand it to InstallLoop as a whole. Call AddToFrameLoop once per world,
 * as a second call adds a second set of steps.
 */
#include "engine/ecs/world_loop.h"

#include "engine/ecs/world.h"
#include "engine/loop/frame_loop.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

LoopStep InitializationOf(World& world)
{
    return {StepKind::WorldInitialization, {&world, &World::UpdateInitialization}};
}
LoopStep SimulationOf(World& world) { return {StepKind::WorldSimulation, {&world, &World::UpdateSimulation}}; }
LoopStep PresentationOf(World& world) { return {StepKind::WorldPresentation, {&world, &World::UpdatePresentation}}; }

}

void AddToFrameLoop(World& world)
{
    auto loop = CurrentLoop();
    loop.Phase(PhaseKind::Initialization).Steps.push_back(InitializationOf(world));
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back(SimulationOf(world));
    // At the front, so with worlds A and B added in turn B presents first, while the other phases
    // run A first.
    auto& presentation = loop.Phase(PhaseKind::PreLateUpdate).Steps;
    presentation.insert(presentation.begin(), PresentationOf(world));
    InstallLoop(std::move(loop));
}

void RemoveFromFrameLoop(World& world)
{
    auto loop = CurrentLoop();
    // Made anew to be compared: a step is the world's if its action equals one of these.
    const Delegate<void()> updates[] = {InitializationOf(world).Action, SimulationOf(world).Action,
                                        PresentationOf(world).Action};
    auto isOfWorld = [&](const LoopStep& step) { return std::ranges::find(updates, step.Action) != std::end(updates); };
    for (auto& phase : loop.Phases)
        std::erase_if(phase.Steps, isOfWorld);
    InstallLoop(std::move(loop));
}

}
