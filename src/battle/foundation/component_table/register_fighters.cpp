/*
 * Registers the components of fighters: their stats, life and death, inventory, movement, aiming
 * and casting. Add and AddInstances both make a type known to the ECS, but only Add also puts a
 * type with a Serialize among the replicated ones, whose names then have to stand in
 * ReplicatedNames.
 */
#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/update_health_system.h"
#include "engine/ecs/buffer.h"

namespace Mechanic::Battle
{

void RegisterFighterComponents(ComponentRegistration& types)
{
    using namespace Impl::Shared::Component;
    using namespace Impl::Shared::Component::Stats;
    using Lib::Engine::ECS::Buffer;

    // Only HealthMax, SpeedMax and VisibilityRadius of these 17 are replicated. Giving another one
    // a Serialize means adding its name to the written list as well.
    types.Add<Attack, AttackWeapon, CriticalAmount, CriticalChance, Defence, DefenceSkills, DefenceWeapon, HealthMax,
              Leech, Mastery, Resistance, Soak, SpeedMax, VisibilityRadius, VisionRadius, Vulnerability, StatBonus>();

    types.Add<Health, TagAlive, TagDead, TagLongDead, TagInstantDeath, TagKnockedDown, KnockedDownEvent,
              RaiseCountdownTimer, RaiseAttemptFinishedEvent, DelayDeathTimer, InAstralWorld, ExitingAstralWorld,
              InRealWorld, LastActingOnMe>();

    // PlayerKills is among the replicated names, Experience and Level are not.
    types.Add<TagInitializedMaterialPlayer, TagStatsAreUpdated, TagWinnablePlayer, AttackedByPlayerOrBoss,
              SeenByHumanPlayers, HumanPlayerId, CanSeeInsideBuildings, LocatedInsideBuildings, PlayerKills, Experience,
              Level, AggressionRadius, AggressionTarget, Chasing>();

    types.Add<Impl::Shared::System::UpdateHealthSystem::PreviousHealthMax>();

    types.Add<Inventory::EquippedItems, Inventory::PlayerClassComponent>();
    // Lists are template instances, so they are registered without being replicated, unlike the
    // two inventory components above.
    types.AddInstances<Buffer<Inventory::Card>, Buffer<Inventory::ConsumableSlot>>();

    {
        using namespace Movement;
        types.Add<ActionPermissions, ActualVelocity, DesiredVelocity, ExternalVelocity, DesiredLookDirection,
                  LookDirection, ManualCastingDirection>();
    }
    {
        using namespace Aiming;
        // Seven of these 14 have a Serialize and are replicated. The radius, the request, the
        // pause tags, ManualAim and the two manual tags are not.
        types.Add<AbilityAimingRadius, AutoAimPrimaryCandidateHolder, AutoAimSecondaryCandidateHolder, AutoAimRequest,
                  AutoAttack, AutoAttackPauseByRadiusTag, AutoAttackPauseTag, ManualAim, ManualAttack, PrimaryAutoAim,
                  SecondaryAutoAim, TagManualDirection, TagManualTarget, VisualDirectionLock>();
    }
    types.Add<OffendedTargets::LastManuallyAttackedTarget>();
    types.AddInstances<Buffer<OffendedTargets::OffendedTarget>>();

    types
        .Add<Casting::CastingComponent, Casting::RefreshUltimateCooldownComponent, Collider::InterruptProjectileData>();
}

}
