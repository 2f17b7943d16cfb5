#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/stats/status/status_applied_dodged.h"

namespace Mechanic::Battle
{

void RegisterStatusComponents(ComponentRegistration& types)
{
    using namespace Impl::Shared::Component::Motion::Status;
    using namespace Impl::Shared::Component::Stats;

    auto addStatuses = [&]<class... TStatus>() {
        types.Add<TStatus...>();
        types.AddInstances<StatusHolder<TStatus>...>();
    };
    addStatuses
        .operator()<ConcentrationStatus, CustomShaderStatus, DamageStatus, DodgeStatus, HealStatus,
                    ImmuneToSpecialDamageStatus, ImmuneToStatusesStatus, ImmuneToWeaponDamageStatus, InvisibilityStatus,
                    InvisibleInBushesStatus, ReturnDamageStatus, SilenceStatus, StunStatus>();

    auto addModifiers = [&]<class... TStat>() {
        types.AddInstances<ModifierStatus<TStat>...>();
        types.AddInstances<StatusHolder<ModifierStatus<TStat>>...>();
    };
    addModifiers.
    operator()<Attack, AttackWeapon, CriticalAmount, CriticalChance, Defence, DefenceSkills, DefenceWeapon, HealthMax,
               Leech, Mastery, Resistance, Soak, SpeedMax, VisibilityRadius, VisionRadius, Vulnerability>();

    types.Add<StatusFeedbackComponent, StatusTarget, Events::Payload::StatusAppliedDodged>();
}

}
