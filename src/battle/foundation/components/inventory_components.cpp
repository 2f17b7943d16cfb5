/*
 * Creates worn items from defaults, from a player's stored inventory or from his class, and
 * decides whether a found item should take the place of a worn one. Items refer to their configs
 * by id; an empty model or color id means the config's own default. PlaceIn maps a slot to the
 * member that holds it, and reading, comparing and replacing by slot all go through it.
 * ReplaceIfBetter compares first, then replaces and hands back the former item as a dropped one.
 */
#include "battle/foundation/components/inventory_components.h"

#include "battle/foundation/model/equipment_data.h"
#include "battle/match/loot/dropped_item.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

using Configs::GameConfigProvider;
using Lib::Engine::Deref;
using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;

static constexpr std::string_view Tag = "EquippedItems";

// The game config must be loaded before FromDefault or FromMetaData is called, as both come
// through here.
static const Configs::ItemsConfig& Items() { return *GameConfigProvider::Instance().GetGameConfig().Items; }

// Model and color stay empty, so ModelOrDefault and ColorOrDefault answer with the defaults of the
// config.
static EquippedInventoryItem AtFirstLevel(const Configs::AWearableMetaItemConfig* config)
{
    return {.ItemConfig = ResourceId<Configs::AWearableMetaItemConfig>::GetId(config), .Level = 1, .Model{}, .Color{}};
}

template <class T>
EquippedInventoryItem EquippedInventoryItem::FromDefault()
{
    return AtFirstLevel(Items().GetDefaultConfig<T>());
}

template <class T>
EquippedInventoryItem EquippedInventoryItem::FromMetaData(
    const std::optional<Api::Protocol::Message::HttpResponse::Models::InventoryItem>& inventoryItem)
{
    // A player without an item for this slot wears the default one, at level 1.
    if (!inventoryItem)
        return FromDefault<T>();

    auto& items = Items();
    auto item = AtFirstLevel(items.GetItemConfigByMetaUidOrDefault<T>(inventoryItem->ConfigMetaId));
    // The stored level is a wider, signed number. Clamping turns -3 into 0 and 70000 into 65535,
    // where a bare cast would wrap 70000 round to 4464.
    item.Level = std::uint16_t(std::clamp<std::int32_t>(inventoryItem->Level, 0, UINT16_MAX));
    item.Model = item.Model.GetId(items.GetItemModelConfigByMetaUid(inventoryItem->Model));
    item.Color = item.Color.GetId(Configs::ItemColorConfig::GetColorConfigByMetaUid(inventoryItem->Color));
    return item;
}

using Configs::BodyItemConfig;
using Configs::HeadItemConfig;
using Configs::LegsItemConfig;
using MetaItem = std::optional<Api::Protocol::Message::HttpResponse::Models::InventoryItem>;

// The template bodies are in this source file, so other files can link just with the types
// instantiated here. Another item type needs its own line, and a second one if it is also to be
// read from meta data.
template EquippedInventoryItem EquippedInventoryItem::FromDefault<HeadItemConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromDefault<BodyItemConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromDefault<LegsItemConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromDefault<Configs::RingItemConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromDefault<Configs::WingsItemConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromDefault<Configs::WeaponConfig>();
template EquippedInventoryItem EquippedInventoryItem::FromMetaData<HeadItemConfig>(const MetaItem&);
template EquippedInventoryItem EquippedInventoryItem::FromMetaData<BodyItemConfig>(const MetaItem&);
template EquippedInventoryItem EquippedInventoryItem::FromMetaData<LegsItemConfig>(const MetaItem&);

EquippedInventoryItem EquippedInventoryItem::WeaponFromPlayerClass(const Configs::PlayerClassConfig& playerClass)
{
    return AtFirstLevel(playerClass.DefaultWeapon.Config());
}

Configs::AItemModelConfigBase* EquippedInventoryItem::ModelOrDefault() const
{
    // The item's config is needed only if no model was chosen.
    return Model.IsEmpty() ? Deref(ItemConfig.Resource()).DefaultModelConfigBase() : Model.Resource();
}

Configs::ItemColorConfig* EquippedInventoryItem::ColorOrDefault() const
{
    return Color.IsEmpty() ? Deref(ItemConfig.Resource()).DefaultColorConfig.Config() : Color.Resource();
}

// Needs an item: an empty slot has no config to take stats from.
const Configs::StatsModifier& EquippedInventoryItem::GetStats() const
{
    return Deref(ItemConfig.Resource()).GetStatsByLevel(Level);
}

// Other than Compare of the configs it looks at the level, and knows when the other item is worse.
Loot::ItemComparison EquippedInventoryItem::CompareWithLevel(const Configs::AWearableItemConfig& otherItem,
                                                             std::uint16_t otherItemLevel) const
{
    using enum Loot::ItemComparison;

    // anything is better than nothing, and than what everybody has
    auto* config = ItemConfig.Resource();
    if (!config || Configs::ItemsConfig::IsDefaultItem(*config))
        return Better;

    auto& worn = *config;
    // Items of different families are never called Worse: the worn item's config decides between
    // Better and Neutral.
    if (worn.Family != otherItem.Family)
        return worn.IsBetterFromAnotherFamily(otherItem) ? Better : Neutral;

    // Grade outweighs level: a worn item of the lower grade loses to the other even if its own
    // level is 9 and the other's is 1.
    if (worn.Grade != otherItem.Grade)
        return worn.Grade < otherItem.Grade ? Better : Worse;

    // Equal levels count as Worse, so that an item is not exchanged for its equal. Against a worn
    // level 5, another 5 is Worse and a 6 is Better.
    return Level < otherItemLevel ? Better : Worse;
}

Configs::WeaponConfig* EquippedItems::ActiveWeaponConfig() const
{
    return Lib::Engine::CastTo<Configs::WeaponConfig>(ActiveWeapon().ItemConfig.Resource());
}

Configs::WeaponConfig* EquippedItems::InactiveWeaponConfig() const
{
    return Lib::Engine::CastTo<Configs::WeaponConfig>(InactiveWeapon().ItemConfig.Resource());
}

Configs::AbilityConfig* EquippedItems::ActiveWeaponAbility() const
{
    auto* weapon = ActiveWeaponConfig();
    // Without an active weapon there is no ability, so callers must be ready for null.
    return weapon ? weapon->Ability.Config() : nullptr;
}

// Where such items are worn; none for what nobody can wear.
template <class TItems>
static auto PlaceIn(TItems& items, Configs::ItemSlot slot) -> decltype(&items.Head)
{
    // The return type follows the constness of items: const methods get a pointer they can read
    // through, Replace gets one it can write through. The pointer leads into items itself and is
    // valid no longer than that.
    switch (slot)
    {
    case Configs::ItemSlot::Head:
        return &items.Head;
    case Configs::ItemSlot::Body:
        return &items.Body;
    case Configs::ItemSlot::Legs:
        return &items.Legs;
    case Configs::ItemSlot::Weapon:
        // A weapon is always matched with the selected one. The other weapon is neither compared
        // nor replaced until the selection changes.
        return items.SelectedPrimaryWeapon ? &items.WeaponPrimary : &items.WeaponSecondary;
    case Configs::ItemSlot::Ring:
        return &items.Ring;
    case Configs::ItemSlot::Wings:
        return &items.Wings;
    default:
        return nullptr;
    }
}

static Configs::ItemSlot SlotOf(const Configs::AWearableItemConfig* item)
{
    // A null item becomes slot None, for which PlaceIn has no place. IsBetter and Replace thus
    // refuse null and unwearable items by the same check.
    return item ? item->ItemSlot() : Configs::ItemSlot::None;
}

EquippedInventoryItem EquippedItems::GetItemBySlot(Configs::ItemSlot itemSlot) const
{
    if (auto* worn = PlaceIn(*this, itemSlot))
        return *worn;
    // Asking for None is a normal question with an empty item as its answer; other slots without a
    // place are logged too.
    if (itemSlot != Configs::ItemSlot::None)
        DebugLogger::LogError(Tag, Format("GetItemBySlot for unknown slot {0}", itemSlot));
    return {};
}

void EquippedItems::SetAllEquipmentColor(const Configs::ItemColorConfig* color)
{
    // Weapons, ring and wings keep their colors.
    Head.Color = Body.Color = Legs.Color = ResourceId<Configs::ItemColorConfig>::GetId(color);
}

// Serves the error messages, which are also written for a null item.
static std::string NameOf(const Configs::AWearableItemConfig* item) { return item ? item->Name() : ""; }

bool EquippedItems::IsBetter(const Configs::AWearableItemConfig* itemToApply, std::uint16_t level) const
{
    auto* worn = PlaceIn(*this, SlotOf(itemToApply));
    if (!worn)
        return DebugLogger::LogErrorWithType(false, Tag,
                                             Format("Can't compare item {0}! Unsupported type", NameOf(itemToApply)));
    // The item is not null here, since null has no place. Neutral counts as not better, just like
    // Worse.
    return worn->CompareWithLevel(*itemToApply, level) == Loot::ItemComparison::Better;
}

std::optional<Server::Loot::DroppedItem> EquippedItems::Replace(const Configs::AWearableItemConfig* itemToApply,
                                                                std::uint16_t level,
                                                                const Configs::AItemModelConfigBase* model,
                                                                const Configs::ItemColorConfig* color)
{
    auto* place = PlaceIn(*this, SlotOf(itemToApply));
    // A place stores the id of an AWearableMetaItemConfig, so a wearable item of another kind
    // cannot be put there even if its slot exists. The cast gives null for it, and for a null
    // item.
    auto* config = dynamic_cast<const Configs::AWearableMetaItemConfig*>(itemToApply);
    // Both checks come before the first change, so a refused item leaves the equipment as it was.
    if (!place || !config)
    {
        DebugLogger::LogError(Tag, Format("Can't replace item {0}! Unsupported type", NameOf(itemToApply)));
        return {};
    }

    // Has to be made before the assignment below, which overwrites the very item that place points
    // to.
    auto dropped = Server::Loot::DroppedItem::FromEquipmentInventoryItem(*place);
    *place = {place->ItemConfig.GetId(config), level, place->Model.GetId(model), place->Color.GetId(color)};
    return dropped;
}

std::optional<Server::Loot::DroppedItem> EquippedItems::ReplaceIfBetter(const Configs::AWearableItemConfig* itemToApply,
                                                                        std::uint16_t level,
                                                                        const Configs::AItemModelConfigBase* model,
                                                                        const Configs::ItemColorConfig* color)
{
    // An item that is not better and one that cannot be worn both give an empty result, and
    // nothing is changed; the second is also logged.
    if (!IsBetter(itemToApply, level))
        return {};
    return Replace(itemToApply, level, model, color);
}

Configs::PlayerClassConfig* PlayerClassComponent::Config() const { return ConfigId.Resource(); }

void PlayerClassComponent::SetConfig(const Configs::PlayerClassConfig* config) { ConfigId = ConfigId.GetId(config); }

Configs::CardConfig* Card::Config() const { return ConfigId.Resource(); }

ConsumableSlot::ConsumableSlot(Configs::Consumables::ConsumableFamily consumableFamily,
                               ResourceId<Configs::ConsumableConfig> configId, std::uint16_t count)
    : ConsumableFamily(consumableFamily),
      ConfigId(configId),
      Count(0)
{
    // Without a consumable the count stays 0. Otherwise it is limited by the capacity: 8 pieces
    // with a capacity of 5 become 5. The inner max keeps the upper bound from falling below 0, for
    // which clamp is undefined.
    if (auto* consumable = configId.Resource())
        Count = static_cast<std::uint16_t>(std::clamp<std::int32_t>(count, 0, std::max(0, consumable->Capacity)));
}

// A received number may name no consumable: that throws. The count stays as it was sent.
void ConsumableSlot::CheckConfig() { ConfigId.Resource(); }

// The keys are those of battle messages.

void EquippedInventoryItem::Describe(Lib::Engine::TypeBuilder<EquippedInventoryItem>& type)
{
    type.Define({
        FIELD(ItemConfig, .Key = 0),
        FIELD(Level, .Key = 1),
        FIELD(Model, .Key = 2),
        FIELD(Color, .Key = 3),
    });
}

void EquippedItems::Describe(Lib::Engine::TypeBuilder<EquippedItems>& type)
{
    // Each key belongs to its field and not to its position: Ring and Wings are 6 and 7 though
    // they are declared worn items like the first three.
    type.Define({
        FIELD(Head, .Key = 0),
        FIELD(Body, .Key = 1),
        FIELD(Legs, .Key = 2),
        FIELD(WeaponPrimary, .Key = 3),
        FIELD(WeaponSecondary, .Key = 4),
        FIELD(SelectedPrimaryWeapon, .Key = 5),
        FIELD(Ring, .Key = 6),
        FIELD(Wings, .Key = 7),
    });
}

void Card::Describe(Lib::Engine::TypeBuilder<Card>& type) { type.Define({FIELD(ConfigId, .Key = 0)}); }

void ConsumableSlot::Describe(Lib::Engine::TypeBuilder<ConsumableSlot>& type)
{
    type.Define({
        FIELD(ConsumableFamily, .Key = 0),
        FIELD(ConfigId, .Key = 1),
        FIELD(Count, .Key = 2),
    });
    // Loading fills the fields without the constructor that takes a count, so the check is hooked
    // in here. An unknown consumable then fails while the message is read, not later when the slot
    // is used.
    type.AfterLoad<&ConsumableSlot::CheckConfig>();
}

}
