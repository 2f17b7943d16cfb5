#pragma once

#include "battle/foundation/components/status_components.h"

#include <cstdint>

// What statuses do to health per second, as authored.
namespace Mechanic::Battle::Impl::Shared::Configs
{

using Component::Motion::Status::ValueChangeType;

enum class DamageType : std::int32_t
{
    TrueDamage = 0,
    WeaponDamage = 10,
    SpecialDamage = 20,
};
void Describe(Lib::Engine::EnumBuilder<DamageType>& values);

struct DamageSettings
{
    // A share of the maximum is taken as it is; an amount depends on the stats of both sides.
    float Amount = 0;
    Configs::DamageType DamageType = Configs::DamageType::TrueDamage;
    Configs::ValueChangeType ValueChangeType = Configs::ValueChangeType::Absolute;
    bool ApplyDefense = false;
    bool CritChance = false;
    // how much the caster's attack counts
    float DamageStatMultiplier = 1;

    bool ApplySoak() const { return ApplyDefense; }

    // for authors who have switched the type: per cent becomes points, and back
    void HealthTypeChanged();

    static void Describe(Lib::Engine::TypeBuilder<DamageSettings>& type);
};

struct HealSettings
{
    float Amount = 0;
    Configs::ValueChangeType ValueChangeType = Configs::ValueChangeType::Absolute;

    // for authors who have switched the type: per cent becomes points, and back
    void HealthTypeChanged();

    static void Describe(Lib::Engine::TypeBuilder<HealSettings>& type);
};

}
