#pragma once

#include "engine/base/function_ref.h"
#include "engine/ecs/query.h"

namespace App::Client::Battle::Views
{

class BaseAbilityButton;
class JoystickAbilityButton;

// The buttons that a world knows, for its systems. They don't decide whether a system runs.
class AbilityButtonsQuery
{
public:
    AbilityButtonsQuery() = default;
    explicit AbilityButtonsQuery(Lib::Engine::ECS::EntityManager& entities);

    // attack, skills, maneuver
    void ForEachJoystickAbilityButton(Lib::Engine::FunctionRef<void(JoystickAbilityButton&)> action) const;
    // those, then the consumables
    void ForEachAbilityButton(Lib::Engine::FunctionRef<void(BaseAbilityButton&)> action) const;

private:
    Lib::Engine::ECS::Query _attacks;
    Lib::Engine::ECS::Query _skills;
    Lib::Engine::ECS::Query _maneuvers;
    Lib::Engine::ECS::Query _consumables;
};

}
