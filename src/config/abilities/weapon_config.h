#pragma once

#include "config/items/wearable_item_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A weapon with the attack that it gives.
class WeaponConfig : public AWearableMetaItemConfig
{
public:
    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Weapon; }

    static void Describe(Lib::Engine::TypeBuilder<WeaponConfig>& type);
};

}
