#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

enum class StartClassType : std::int32_t
{
    Melee = 0,
    Mage = 10,
    Range = 20,
};
void Describe(Lib::Engine::EnumBuilder<StartClassType>& values);

// The three kits that a new player chooses from.
class StartClassesConfig : public Lib::Engine::Asset
{
public:
    struct StartClass
    {
        AB<Configs::HeadItemConfig> HeadItemConfig;
        AB<Configs::BodyItemConfig> BodyItemConfig;
        AB<Configs::LegsItemConfig> LegsItemConfig;
        AB<Configs::RingItemConfig> RingItemConfig;
        AB<Configs::WingsItemConfig> WingsItemConfig;
        AB<WeaponConfig> WeaponMeleeConfig;
        AB<WeaponConfig> WeaponRangedConfig;
        std::string Description;
        std::int32_t LootPoints = 0;
        std::vector<AB<PlayerClassConfig>> PlayerClasses;

        // the first one, or none
        PlayerClassConfig* DefaultPlayerClass() const;

        // of its classes, then of head, body and legs
        std::vector<std::string> GetEquipmentMetaUids() const;

        static void Describe(Lib::Engine::TypeBuilder<StartClass>& type);
    };

    std::int32_t StartSoftCurrency = 0; // the meta server gives these two
    std::int32_t StartHardCurrency = 0;
    StartClass MeleeClass;
    StartClass MageClass;
    StartClass RangeClass;

    // An unknown type is an OutOfRangeError.
    const StartClass& GetClass(StartClassType startClassType) const;

    static void Describe(Lib::Engine::TypeBuilder<StartClassesConfig>& type);
};

}
