#pragma once

#include "core/struct/ranges.h"
#include "engine/assets/asset.h"
#include "engine/base/curve.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A bot's temperament. Times are in seconds.
class BotPreferences : public Lib::Engine::Asset
{
public:
    // He drinks a potion below this share of his health, or below so much health.
    float LowHpPercent = 0;
    float LowHpValue = 0;

    // between two abilities
    Lib::Struct::FloatRange AbilityUseDelay;

    // from a random number to the share of an ability's casting duration for which he holds it
    Lib::Engine::Curve SkillInteractiveCasting;
    Lib::Engine::Curve WeaponInteractiveCasting;

    float ChaseInvisiblePlayerSeconds = 3;
    float PickUpBetterEquipmentThanHumanIfItCloserByFactor = 4;

    static void Describe(Lib::Engine::TypeBuilder<BotPreferences>& type);
};

}
