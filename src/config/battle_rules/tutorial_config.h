#pragma once

#include "config/ab/ab.h"
#include "config/bots/equipment_levels.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Who the player of the first battles is, unless he has chosen a start class.
class TutorialConfig : public Lib::Engine::Asset
{
public:
    Configs::EquipmentLevels EquipmentLevels;
    AB<Configs::HeadItemConfig> HeadItemConfig;
    AB<Configs::BodyItemConfig> BodyItemConfig;
    AB<Configs::LegsItemConfig> LegsItemConfig;
    AB<PlayerClassConfig> PlayerClass;
    float MinHealthValue = 0.01f; // the share of his health that nothing takes from him

    static void Describe(Lib::Engine::TypeBuilder<TutorialConfig>& type);
};

}
