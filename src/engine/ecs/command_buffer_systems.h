#pragma once

#include "engine/ecs/system_group.h"

#include <memory>
#include <vector>

namespace Lib::Engine::ECS
{

// Makes, at its turn, the changes that other systems deferred to this point of the tick.
class CommandBufferSystem : public System
{
public:
    // Each user takes one of its own per tick; they are played in the order taken. It is valid until then.
    CommandBuffer& CreateCommandBuffer();

protected:
    void OnUpdate() override;

private:
    // used again after playback
    std::vector<std::unique_ptr<CommandBuffer>> _buffers;
    std::size_t _taken = 0;
};

class BeginInitializationCommandBufferSystem final : public CommandBufferSystem
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<InitializationSystemGroup>().First(); }
};

class EndInitializationCommandBufferSystem final : public CommandBufferSystem
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<InitializationSystemGroup>().Last(); }
};

class BeginSimulationCommandBufferSystem final : public CommandBufferSystem
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<SimulationSystemGroup>().First(); }
};

class EndSimulationCommandBufferSystem final : public CommandBufferSystem
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<SimulationSystemGroup>().Last(); }
};

class BeginPresentationCommandBufferSystem final : public CommandBufferSystem
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<PresentationSystemGroup>().First(); }
};

}
