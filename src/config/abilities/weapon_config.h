#pragma once

#include "battle/foundation/components/animations.h"
#include "battle/foundation/model/attachments.h"
#include "config/game_config/content_attribute.h"
#include "config/items/wearable_item_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A weapon with the attack that it gives.
class WeaponConfig : public AWearableMetaItemConfig
{
public:
    using WeaponAttachmentRef = App::Client::Battle::Views::Equipment::Attachment::WeaponAttachmentRef;

    Lib::Engine::Ref<Lib::Engine::Sprite> Placeholder;
    AB<AbilityConfig> Ability;
    bool IsRanged = false;
    Animations::Weapons WeaponAnimation = Animations::Weapons::Empty; // how its wielder moves
    ContentAttribute Attributes;

    bool IsMelee() const { return !IsRanged; }

    // its model; in battles one for both sexes
    const WeaponAttachmentRef& GetAttachmentRef(bool menu, bool isMale) const;

    // puts it into a hand; only in battles it shines by its grade
    App::Client::Battle::Views::Equipment::Attachment::WeaponAttachmentRequest GetAttachmentRequest(bool menu,
                                                                                                    bool isMale) const;

    // 0 for an ability that doesn't tell its damage
    float GetAverageDamage() const;

    Configs::ItemSlot ItemSlot() const override { return Configs::ItemSlot::Weapon; }
    AItemModelConfigBase* DefaultModelConfigBase() const override { return nullptr; }

    // The weapon that gives the ability, or none. The table is made at the first question, with the A/B flags of that
    // moment. No ability is an ArgumentNullError.
    static WeaponConfig* GetWeaponByAbility(const AbilityConfig* ability);

    // forgets the table
    static void StaticInit();

    static void Describe(Lib::Engine::TypeBuilder<WeaponConfig>& type);

private:
    WeaponAttachmentRef _gameAttachmentRef;
    WeaponAttachmentRef _menuAttachmentRefMale;
    WeaponAttachmentRef _menuAttachmentRefFemale;
};

}
