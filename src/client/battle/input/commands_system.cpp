#include "client/battle/input/commands_system.h"

#include "client/battle/hud/controls/action_buttons.h"
#include "client/battle/hud/controls/base_ability_button.h"
#include "client/battle/hud/controls/joystick_view.h"
#include "client/battle/input/pc_input_controller.h"
#include "core/math/vector_extension.h"

#include <algorithm>
#include <ranges>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace App::Client::Battle::Views;
using App::Client::Battle::InputCollector;
using Lib::Engine::Mathematics::VectorExtension;
using Shared::Component::Commands::AbilityEvent;

void CommandsSystem::OnCreate()
{
    _keyboards = MakeQuery().All<PcInputController>();
    _sticks = MakeQuery().All<JoystickView>();
    _buttons = AbilityButtonsQuery(EntityManager());
    _astralExits = MakeQuery().All<ExitAstralWorldButton>();
    _weaponSwitches = MakeQuery().All<SwitchWeaponButton>();
    _debugSkills = MakeQuery().All<DebugSkillButton>();
}

void CommandsSystem::OnUpdate()
{
    if (_arePlayersTaggedAsBots)
        return;

    _isSnapshotOfThisFrame = false;
    _moveDirection = TakeMoveDirection();
    _keyboards.ForEach([&](PcInputController& keyboard) { TakeFired(keyboard.InputCollector); });
    _buttons.ForEachAbilityButton([&](BaseAbilityButton& button) { TakeFired(button.InputCollector); });
    _astralExits.ForEach([&](ExitAstralWorldButton& button) { TakeFired(button.InputCollector); });
    _weaponSwitches.ForEach([&](SwitchWeaponButton& button) { TakeFired(button.InputCollector); });
    _debugSkills.ForEach([&](DebugSkillButton& button) { TakeFired(button.InputCollector); });
}

Vector2 CommandsSystem::TakeMoveDirection()
{
    Vector2 keys{0, 0};
    _keyboards.ForEach(
        [&](PcInputController& keyboard) { keys = keyboard.InputCollector.TakeMovementJoystickDirection(); });

    Vector2 stick{0, 0};
    _sticks.ForEach([&](JoystickView& view) { stick = view.InputCollector.TakeMovementJoystickDirection(); });

    return VectorExtension::NormalizeSafely(VectorExtension::IsApproximatelyZero(keys) ? stick : keys, {0, 0});
}

void CommandsSystem::TakeFired(InputCollector& collector)
{
    _taken.clear();
    collector.TakeFiredAbilities(_taken);
    for (auto& fired : _taken)
        if (!IsStillIdle(fired))
            _firedAbilities.push_back(fired);
    collector.TakeFiredConsumables(_firedConsumables);
}

// Idle buttons tell it in each frame, and the server takes only so many events of a tick: a press would be cut off.
bool CommandsSystem::IsStillIdle(const AbilityEvent& fired) const
{
    using enum App::Client::Battle::AbilityActionEventEnum;
    const auto told = _firedAbilities | std::views::reverse;
    const auto last = std::ranges::find(told, fired.AbilityAction, &AbilityEvent::AbilityAction);
    return fired.Event == Inactive && last != told.end() && last->Event == Inactive;
}

const CommandsSnapshot& CommandsSystem::TakeCommandsSnapshot()
{
    if (std::exchange(_isSnapshotOfThisFrame, true))
        _snapshot.AppendHeldTo(_firedAbilities);

    ++_snapshot.Frame;
    _snapshot.MoveDirection = _moveDirection;
    _snapshot.FiredAbilities = _firedAbilities;
    _snapshot.FiredConsumables = _firedConsumables;
    _firedAbilities.clear();
    _firedConsumables.clear();
    return _snapshot;
}

}
