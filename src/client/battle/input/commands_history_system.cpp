#include "client/battle/input/commands_history_system.h"

#include "client/battle/facade/battle_facade.h"
#include "client/battle/prediction/replay_commands_history_system.h"

#include <algorithm>
#include <span>

namespace Mechanic::Battle::Impl::Client::System
{

void CommandsHistorySystem::OnUpdate()
{
    auto& snapshots = _previousPlayerCommandsSnapshots;
    std::ranges::rotate(snapshots, snapshots.begin() + 1);
    snapshots.back() = _commands.TakeCommandsSnapshot();
    _count = std::min(_count + 1, MAX_SNAPSHOT_BUFFER);

    if (_history)
        _history->RecordCommandsToReplayHistory(snapshots.back());

    if (auto* facade = App::Client::Battle::BattleFacade::Find(); facade && facade->IsConnected())
        for (auto& snapshot : std::span(snapshots).last(_count))
            facade->AcceptInput(snapshot);
}

}
