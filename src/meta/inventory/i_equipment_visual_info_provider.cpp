#include "meta/inventory/i_equipment_visual_info_provider.h"

#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/type_name.h"
#include "meta/names.h"

namespace Mechanic::Inventory::Model
{

using namespace Configs;
using namespace Lib::Engine;

auto IEquipmentVisualInfoProvider::VisualOrDefault(ItemSlot slot) const -> Visual<AItemModelConfigBase>
{
    auto& items = *Meta::CurrentConfig().Items;
    auto worn = WornIn(slot);
    if (!worn.Config)
        worn = {&Deref(items.GetDefaultMetaConfig(slot)), {}, {}};

    // An item's own looks first: in an A/B variant they need not be in the tables of ids.
    Visual<AItemModelConfigBase> visual{worn.Config->DefaultModelConfigBase(),
                                        worn.Config->DefaultColorConfig.Config()};
    auto isOther = [](const std::string& id, auto* own) { return !id.empty() && (!own || own->MetaUid != id); };
    if (isOther(worn.Model, visual.Model))
        visual.Model = items.GetItemModelConfigByMetaUid(worn.Model);
    if (isOther(worn.Color, visual.Color))
        visual.Color = ItemColorConfig::GetColorConfigByMetaUid(worn.Color);
    return visual;
}

void IEquipmentVisualInfoProvider::ThrowNoSlot(const std::type_info& config)
{
    throw OutOfRangeError("Config type not supported: " + ShortTypeName(config));
}

void IEquipmentVisualInfoProvider::ThrowOtherModel(ItemSlot slot, const std::type_info& expected)
{
    throw Error(Format("Item model at slot {0} is not of expected type {1}", slot, ShortTypeName(expected)));
}

}
