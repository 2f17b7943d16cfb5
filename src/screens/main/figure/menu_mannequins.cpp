#include "screens/main/figure/menu_mannequins.h"

#include "battle/foundation/model/meta_inventory_item.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/mannequin_config.h"
#include "config/items/wearable_item_config.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Configs::ItemSlot;

Mannequin& MakeMenuMannequin(const Configs::MannequinConfig& config, PlayerType gender, SceneNode& parent)
{
    return *Instantiate(*config.GetMannequin(gender == PlayerType::PlayerMale), &parent).FindComponent<Mannequin>();
}

void RequestMenuModel(Mannequin& mannequin, PlayerType gender, const Configs::AItemModelConfigBase& model,
                      const Configs::ItemColorConfig* color, Attachment::AnimatorRebindStrategy strategy,
                      const Delegate<void(Attachment::AAttachment&)>& whenInPlace)
{
    auto request = [&](const auto* known) {
        if (known)
            mannequin.EnqueueAttachmentRequest(WithAttachmentPostprocessCallback(
                known->GetAttachmentRequest(gender == PlayerType::PlayerMale, color, true, strategy), whenInPlace));
    };
    request(dynamic_cast<const Configs::HeadItemModelConfig*>(&model));
    request(dynamic_cast<const Configs::BodyItemModelConfig*>(&model));
    request(dynamic_cast<const Configs::LegsItemModelConfig*>(&model));
}

void RequestMenuWeapon(Mannequin& mannequin, PlayerType gender, const Configs::PlayerClassConfig* playerClass)
{
    const auto* weapon = playerClass ? playerClass->DefaultWeapon.Config() : nullptr;
    if (!weapon)
        return mannequin.Detach(ItemSlot::Weapon);
    mannequin.EnqueueAttachmentRequest(weapon->GetAttachmentRequest(true, gender == PlayerType::PlayerMale));
}

std::vector<MetaInventoryItem> ItemsOrDefaults(const std::vector<std::optional<MetaInventoryItem>>& items)
{
    std::vector<MetaInventoryItem> worn;
    for (auto slot : {ItemSlot::Head, ItemSlot::Body, ItemSlot::Legs})
    {
        const auto own =
            std::ranges::find_if(items, [slot](auto& item) { return item && item->Config->ItemSlot() == slot; });
        worn.push_back(own != items.end()
                           ? **own
                           : MetaInventoryItem::FromConfig(*CurrentConfig().Items->GetDefaultMetaConfig(slot), true));
    }
    return worn;
}

}
