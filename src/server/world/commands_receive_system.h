#pragma once

#include "engine/base/ordered_map.h"
#include "server/world/commands_buffer.h"
#include "server/world/commands_process_system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Takes input whenever it comes, and applies one frame of each player per tick: from his first frame on until the
// battle ends, also when he has gone.
class CommandsReceiveSystem final : public ECS::System
{
public:
    static constexpr std::int32_t BUFFER_SIZE_CLIENT_SIDE_PREDICTION = 2;
    static constexpr std::int32_t BUFFER_FILL_SIZE_CLIENT_SIDE_PREDICTION = 1;

    static void Declare(ECS::SystemSchedule& runs)
    {
        CommandsProcessSystem::Declare(runs);
        runs.After<CommandsProcessSystem>();
    }

    void AcceptInput(Entity player, const CommandsSnapshot& commandsSnapshot);

    // For developers who plot prediction: whether a command was available, for each player and tick. The latest ones.
    std::optional<std::deque<bool>> Plot;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    static constexpr std::size_t MostPoints = 16384;

    CommandsProcessSystem* _commandsProcessSystem = nullptr;
    Lib::Engine::Map<Entity, CommandsBuffer> _buffers;
};

}
