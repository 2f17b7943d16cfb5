#pragma once

#include "client/battle/input/commands_system.h"

#include <array>

namespace Mechanic::Battle::Impl::Client::System
{

class ReplayCommandsHistorySystem;

// Takes the commands of each tick, hands them to prediction and sends them. They travel unreliably, so each goes out in
// three ticks in a row.
class CommandsHistorySystem final : public ECS::System
{
public:
    static constexpr std::size_t MAX_SNAPSHOT_BUFFER = 3;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

    // A world without prediction has no history.
    CommandsHistorySystem(CommandsSystem& commands, ReplayCommandsHistorySystem* history)
        : _commands(commands),
          _history(history)
    {}

protected:
    void OnUpdate() override;

private:
    CommandsSystem& _commands;
    ReplayCommandsHistorySystem* const _history;

    // the newest last; so many of them are in use
    std::array<CommandsSnapshot, MAX_SNAPSHOT_BUFFER> _previousPlayerCommandsSnapshots;
    std::size_t _count = 0;
};

}
