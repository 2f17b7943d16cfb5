#include "client/battle/input/input_collector.h"

#include "client/battle/facade/battle_facade.h"

#include <utility>

namespace App::Client::Battle
{

void InputCollector::FireAbilityUse(AbilityActionEnum action, std::optional<Vector2> direction,
                                    AbilityActionEventEnum event)
{
    _firedAbilities.push_back({.AbilityAction = action, .Direction = direction, .Event = event});
}

void InputCollector::FireConsumableUse(std::uint16_t index) { _firedConsumables.push_back({index}); }

void InputCollector::SetMovementJoystick(Vector2 direction)
{
    _movementJoystick = _lastJoystick = direction;
    _joystickTaken = false;
}

void InputCollector::AddToMovementJoystick(Vector2 delta)
{
    _movementJoystick += delta;
    _lastJoystick = delta;
    _joystickTaken = false;
}

InputCollector::Vector2 InputCollector::TakeMovementJoystickDirection()
{
    if (std::exchange(_joystickTaken, true))
        return _lastJoystick;
    return std::exchange(_movementJoystick, {0, 0});
}

void InputCollector::TakeFiredAbilities(std::vector<AbilityEvent>& abilities)
{
    abilities.insert(abilities.end(), _firedAbilities.begin(), _firedAbilities.end());
    _firedAbilities.clear();
}

void InputCollector::TakeFiredConsumables(std::vector<FiredConsumable>& consumables)
{
    consumables.insert(consumables.end(), _firedConsumables.begin(), _firedConsumables.end());
    _firedConsumables.clear();
}

void InputCollector::Clear()
{
    _movementJoystick = _lastJoystick = {0, 0};
    _firedAbilities.clear();
    _firedConsumables.clear();
}

void InputCollector::FireScrollSpectator(
    Mechanic::Battle::Impl::Shared::Component::Spectation::ScrollDirection direction)
{
    if (auto* facade = BattleFacade::Find(); facade && facade->IsConnected())
        facade->AcceptScrollSpectatorRequest(direction);
}

}
