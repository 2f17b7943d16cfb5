/*
 * Adds the systems behind the HUD's controls to a world, some of them only under conditions that
 * are checked once, during the call.
 */
#include "client/battle/hud/hud_systems.h"

#include "client/battle/hud/controls/cooldown_systems.h"
#include "client/battle/hud/controls/input_state_systems.h"
#include "config/ab/feature_switcher.h"

namespace Mechanic::Battle::Impl::Client::System
{

void AddHudSystems(ECS::World& world)
{
    using Shared::Configs::AbilityType;
    const bool hasAttackPreparation = App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled();

    world.AddSystem<InterruptAbilityInputDuringSpectationSystem>();
    world.AddSystem<AstralWorld::UpdateAstralWorldAutoExitTimerSystem>();
    if (hasAttackPreparation)
        world.AddSystem<UpdateCooldownUndoSystem>();
    // The casting system must already be in the world when this runs. Adding it afterwards does
    // not bring the three button systems in.
    if (world.FindSystem<ReplayCastingSystem>())
    {
        world.AddSystem<CanCastButtonsSystem<Views::SkillButton, AbilityType::Skill>>();
        world.AddSystem<CanCastButtonsSystem<Views::AttackButton, AbilityType::Attack>>();
        world.AddSystem<CanCastButtonsSystem<Views::ManeuverButton, AbilityType::Maneuver>>();
    }
    world.AddSystem<UpdateCooldownSystem>();
    world.AddSystem<ChangeCooldownSystem>();
    world.AddSystem<UpdateBattleUiVisibilitySystem>();
    world.AddSystem<ShowCancelZoneSystem>();
    world.AddSystem<StartDeathEffectsSystem>();
}

}
