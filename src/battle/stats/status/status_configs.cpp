/*
 * Turns the settings of content into the status values that holders carry. StatusConfigOf calls
 * these CreateStatus methods when it makes a holder, and the optional power of that single use
 * takes the place of one configured number.
 */
#include "battle/stats/status/status_configs.h"

#include "core/math/vector_extension.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared
{

// The status keeps only the id of its config, so the shader is looked up through the asset on each
// call.
Lib::Engine::Ref<Lib::Engine::Shader> Component::Motion::Status::CustomShaderStatus::Shader() const
{
    return Lib::Engine::Deref(Config.Resource()).Shader();
}

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

Status::DamageStatus DamageStatusConfig::CreateStatus(std::optional<float> power) const
{
    auto isFraction = DamageSettings.ValueChangeType == ValueChangeType::Fraction;
    auto isAbsolute = DamageSettings.ValueChangeType == ValueChangeType::Absolute;

    Status::DamageStatus status{};
    // With Fraction, a power of 0.1 becomes DamagePerSec. With Absolute, an Amount of 20 stays and
    // a power of 1.5 becomes StatMultiplier. For any other type of change, power has no effect.
    status.DamagePerSec = isFraction && power ? *power : DamageSettings.Amount;
    status.ApplyDefense = DamageSettings.ApplyDefense;
    status.ApplySoak = DamageSettings.ApplySoak();
    status.CritChance = DamageSettings.CritChance;
    status.UsesWeapon = DamageSettings.DamageType == DamageType::WeaponDamage;
    status.ValueChangeType = DamageSettings.ValueChangeType;
    status.StatMultiplier = isAbsolute && power ? *power : DamageSettings.DamageStatMultiplier;
    return status;
}

Status::HealStatus HealStatusConfig::CreateStatus(std::optional<float> power) const
{
    Status::HealStatus status{};
    // A power of 0 is still a given power and replaces the amount.
    status.HealPerSec = power.value_or(HealSettings.Amount);
    status.ValueChangeType = HealSettings.ValueChangeType;
    return status;
}

Status::CustomShaderStatus CustomShaderStatusConfig::CreateStatus(std::optional<float>) const
{
    return {ResourceId<CustomShaderStatusConfig>::GetId(this)};
}

bool StatChange::IsNegative() const
{
    // Just the field that Operation selects counts, so a value left in the other one can't make
    // the status negative. A tiny negative value passes as zero.
    auto value = Operation == StatConfig::ModifierOperation::Absolute ? Absolute : Factor;
    return value < 0 && !Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(value);
}

Status::StatModifierStatus StatChange::CreateStatus(std::optional<float> power) const
{
    // The unused half stays 0: Factor with a power of 0.3 gives {0, 0.3}.
    switch (Operation)
    {
    case StatConfig::ModifierOperation::Absolute:
        return {power.value_or(Absolute), 0};
    case StatConfig::ModifierOperation::Factor:
        return {0, power.value_or(Factor)};
    }
    return {0, 0};
}

}
