#include "screens/main/figure/menu_mannequins.h"

#include "battle/foundation/model/meta_inventory_item.h"
#include "client/presentation/equipment/mannequin.h"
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
    auto finish = [whenInPlace](Attachment::AAttachment& piece) {
        // all pieces each time, since a collar comes with the head
        Attachment::MannequinExtensions::ThinOutlines(*piece.Node().Parent());
        whenInPlace(piece);
    };
    auto request = [&](const auto* known) {
        if (known)
            mannequin.EnqueueAttachmentRequest(WithAttachmentPostprocessCallback(
                known->GetAttachmentRequest(gender == PlayerType::PlayerMale, color, true, strategy), finish));
    };
    request(dynamic_cast<const Configs::HeadItemModelConfig*>(&model));
    request(dynamic_cast<const Configs::BodyItemModelConfig*>(&model));
    request(dynamic_cast<const Configs::LegsItemModelConfig*>(&model));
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
