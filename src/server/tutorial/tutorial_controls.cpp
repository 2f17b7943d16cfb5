#include "server/tutorial/tutorial_controls.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Tutorial
{

void Describe(Lib::Engine::EnumBuilder<AllowedAimingModes>& values)
{
    values.DefineBits({VALUE(Tap), VALUE(ManualTargeting), VALUE(All)});
}

void Describe(Lib::Engine::EnumBuilder<HudElementId>& values)
{
    values.DefineBits({VALUE(None), VALUE(Inventory), VALUE(Joystick), VALUE(AttackButton), VALUE(Consumables),
                       VALUE(Skill1), VALUE(Skill2), VALUE(Skill3), VALUE(Maneuver), VALUE(All)});
}

void Describe(Lib::Engine::EnumBuilder<TutorialAnimationType>& values)
{
    values.Define({VALUE(None), VALUE(Joystick), VALUE(AttackTap), VALUE(AttackAim), VALUE(ConsumablesTap),
                   VALUE(ManeuverAim), VALUE(Skill1Aim)});
}

}
