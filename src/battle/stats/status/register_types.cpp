#include "config/register_types.h"
#include "battle/foundation/components/status_components.h"
#include "battle/stats/damage_settings.h"
#include "battle/stats/status/status_config.h"
#include "config/ab/ab_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared
{

void Component::Motion::Status::Describe(Lib::Engine::EnumBuilder<ValueChangeType>& values)
{
    values.Define({VALUE(Absolute), VALUE(Fraction)});
}

void Configs::StatusConfig::Describe(Lib::Engine::TypeBuilder<StatusConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({});
}

}

namespace Mechanic
{

void RegisterStatusConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared;

    types.Add<Component::Motion::Status::ValueChangeType>();
    types.Add<Configs::DamageType>();
    types.Add<Configs::DamageSettings>();
    types.Add<Configs::HealSettings>();
    types.Add<Configs::StatusConfig>();
}

}
