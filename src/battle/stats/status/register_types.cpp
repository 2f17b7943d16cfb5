#include "config/register_types.h"
#include "battle/foundation/components/status_components.h"
#include "battle/stats/damage_settings.h"
#include "battle/stats/status/status_configs.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared
{

void Component::Motion::Status::Describe(Lib::Engine::EnumBuilder<ValueChangeType>& values)
{
    values.Define({VALUE(Absolute), VALUE(Fraction)});
}

namespace Configs
{

void DamageStatusConfig::Describe(Lib::Engine::TypeBuilder<DamageStatusConfig>& type)
{
    type.Define<StatusConfig>({FIELD(DamageSettings)});
}

void HealStatusConfig::Describe(Lib::Engine::TypeBuilder<HealStatusConfig>& type)
{
    type.Define<StatusConfig>({FIELD(HealSettings)});
}

void CustomShaderStatusConfig::Describe(Lib::Engine::TypeBuilder<CustomShaderStatusConfig>& type)
{
    type.Define<StatusConfig>({FIELD(_shader)});
}

template <class TStatus, bool IsHarmful>
template <class T>
void PlainStatusConfig<TStatus, IsHarmful>::Describe(Lib::Engine::TypeBuilder<T>& type)
{
    type.template Define<StatusConfig>({});
}

template <class TStat>
template <class T>
void ModifierStatusConfig<TStat>::Describe(Lib::Engine::TypeBuilder<T>& type)
{
    type.template Define<StatusConfig>({FIELD(Operation), FIELD(Factor), FIELD(Absolute)});
}

}

}

namespace Mechanic
{

void RegisterStatusConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared;
    using namespace Battle::Impl::Shared::Configs;

    types.Add<Component::Motion::Status::ValueChangeType>();
    types.Add<StatusConfig>();

    types.Add<DamageStatusConfig>();
    types.Add<HealStatusConfig>();
    types.Add<CustomShaderStatusConfig>();
    types.Add<StunStatusConfig>();
    types.Add<SilenceStatusConfig>();
    types.Add<InvisibilityStatusConfig>();
    types.Add<InvisibleInBushesStatusConfig>();
    types.Add<DodgeStatusConfig>();
    types.Add<ImmuneToSpecialDamageConfig>();
    types.Add<ImmuneToStatusesStatusConfig>();
    types.Add<ImmuneToWeaponDamageConfig>();

    types.Add<AttackStatusConfig>();
    types.Add<AttackWeaponStatusConfig>();
    types.Add<CriticalAmountStatusConfig>();
    types.Add<CriticalChanceStatusConfig>();
    types.Add<DefenceStatusConfig>();
    types.Add<DefenceSkillsStatusConfig>();
    types.Add<DefenceWeaponStatusConfig>();
    types.Add<HealthMaxStatusConfig>();
    types.Add<LeechStatusConfig>();
    types.Add<MasteryStatusConfig>();
    types.Add<ResistanceStatusConfig>();
    types.Add<SoakStatusConfig>();
    types.Add<SpeedMaxStatusConfig>();
    types.Add<VulnerabilityStatusConfig>();
}

}
