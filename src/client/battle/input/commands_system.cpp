#include "client/battle/input/commands_system.h"

#include "battle/foundation/math/vector_extension.h"
#include "client/battle/input/pc_input_controller.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace App::Client::Battle::Views;
using App::Client::Battle::AbilityActionEventEnum;
using App::Client::Battle::InputCollector;
using Lib::Engine::Mathematics::VectorExtension;

void CommandsSystem::OnCreate() { _keyboards = MakeQuery().All<PcInputController>(); }

void CommandsSystem::OnUpdate()
{
    if (_arePlayersTaggedAsBots)
        return;

    _isSnapshotOfThisFrame = false;
    _moveDirection = TakeMoveDirection();
    _keyboards.ForEach([&](PcInputController& keyboard) { TakeFired(keyboard.InputCollector); });
}

Vector2 CommandsSystem::TakeMoveDirection()
{
    Vector2 keys{0, 0};
    _keyboards.ForEach(
        [&](PcInputController& keyboard) { keys = keyboard.InputCollector.TakeMovementJoystickDirection(); });
    return VectorExtension::NormalizeSafely(keys, {0, 0});
}

void CommandsSystem::TakeFired(InputCollector& collector)
{
    collector.TakeFiredAbilities(_firedAbilities);
    collector.TakeFiredConsumables(_firedConsumables);
}

const CommandsSnapshot& CommandsSystem::TakeCommandsSnapshot()
{
    if (std::exchange(_isSnapshotOfThisFrame, true))
        std::ranges::copy_if(_snapshot.FiredAbilities, std::back_inserter(_firedAbilities),
                             [](auto& fired) { return fired.Event == AbilityActionEventEnum::Pressed; });

    ++_snapshot.Frame;
    _snapshot.MoveDirection = _moveDirection;
    _snapshot.FiredAbilities = _firedAbilities;
    _snapshot.FiredConsumables = _firedConsumables;
    _firedAbilities.clear();
    _firedConsumables.clear();
    return _snapshot;
}

}
