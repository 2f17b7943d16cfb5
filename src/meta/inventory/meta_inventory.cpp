#include "meta/inventory/meta_inventory.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "meta/names.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/private_meta_data.h"

#include <unordered_set>

namespace Mechanic::Inventory::Model
{

using namespace Configs;
using namespace Lib::Engine;

template <class T>
MetaInventory::EntityGroup<T>::EntityGroup(std::vector<T> entities) : _available(std::move(entities))
{
    _indexById.Reserve(_available.size());
    for (std::size_t index = 0; index < _available.size(); ++index)
        if (!_indexById.Contains(_available[index].Id))
            _indexById.Add(_available[index].Id, index);
}

template <class T>
const T* MetaInventory::EntityGroup<T>::FindById(std::uint32_t id) const
{
    auto* index = _indexById.Find(id);
    return index ? &_available[*index] : nullptr;
}

template <class T>
const T& MetaInventory::EntityGroup<T>::GetById(std::uint32_t id) const
{
    if (auto* entity = FindById(id))
        return *entity;
    throw ArgumentError(Format("Entity with id {0} does not exist for category {1}.", id, ShortTypeName(typeid(T))));
}

template class MetaInventory::EntityGroup<MetaInventoryItem>;
template class MetaInventory::EntityGroup<MetaInventoryPlayerClass>;

void MetaInventory::ItemGroup::Equip(std::uint32_t itemId)
{
    _equippedIds.Set(GetById(itemId).Config->ItemSlot(), itemId);
}

void MetaInventory::ItemGroup::TryEquip(std::optional<std::uint32_t> itemId)
{
    if (itemId)
        Equip(*itemId);
}

const MetaInventoryItem* MetaInventory::ItemGroup::GetEquipped(ItemSlot slot) const
{
    auto* id = _equippedIds.Find(slot);
    return id ? FindById(*id) : nullptr;
}

MetaInventoryItem MetaInventory::ItemGroup::GetEquippedOrDefault(ItemSlot slot) const
{
    if (auto* item = GetEquipped(slot))
        return *item;
    return MetaInventoryItem::FromConfig(Deref(Meta::CurrentConfig().Items->GetDefaultMetaConfig(slot)), true);
}

const MetaInventoryItem* MetaInventory::ItemGroup::GetByMetaUid(std::string_view metaUid) const
{
    auto found = std::ranges::find(Available(), metaUid, &MetaInventoryItem::MetaUid);
    return found == Available().end() ? nullptr : &*found;
}

void MetaInventory::PlayerClassGroup::Equip(std::optional<std::uint32_t> classId)
{
    _equippedId = classId ? std::optional(GetById(*classId).Id) : std::nullopt;
}

MetaInventoryPlayerClass MetaInventory::PlayerClassGroup::EquippedOrDefault() const
{
    if (auto* selected = Equipped())
        return *selected;
    return MetaInventoryPlayerClass::FromConfig(*Meta::CurrentConfig().Classes->DefaultClass, true);
}

MetaInventory::MetaInventory(std::vector<MetaInventoryItem> items, std::vector<MetaInventoryPlayerClass> classes,
                             std::vector<MetaInventoryColorStack> colors, std::vector<MetaInventoryItemModel> models)
    : Items(std::move(items)),
      Classes(std::move(classes)),
      Colors(std::move(colors)),
      Models(std::move(models))
{}

MetaInventory& MetaInventory::WithEquipment(const Meta::Calls::RequestBody::EquipmentUpdate& equipment)
{
    Items.TryEquip(equipment.Body);
    Items.TryEquip(equipment.Head);
    Items.TryEquip(equipment.Legs);
    if (equipment.Class)
        Classes.Equip(equipment.Class);
    return *this;
}

static constexpr auto IdOf = [](auto& entity) { return entity.Id; };
static constexpr auto MetaUidOf = [](auto& element) { return element.MetaUid(); };

template <class Key>
static void MarkViewed(auto&& elements, auto keyOf, const std::vector<Key>& viewedKeys)
{
    const std::unordered_set<Key> viewed(viewedKeys.begin(), viewedKeys.end());
    for (auto& element : elements)
        element.IsViewed = viewed.contains(keyOf(element));
}

static void ListViewed(const auto& elements, auto keyOf, auto& viewedKeys)
{
    for (auto& element : elements)
        if (element.IsViewed)
            viewedKeys.push_back(keyOf(element));
}

void MetaInventory::ApplyMetaData(const Profile::Model::PrivateMetaData& metaData)
{
    auto& viewed = metaData.ViewedContent;
    MarkViewed(Items.Available(), IdOf, viewed.EntityIds);
    MarkViewed(Classes.Available(), IdOf, viewed.EntityIds);
    MarkViewed(Colors, MetaUidOf, viewed.Colors);
    MarkViewed(Models, MetaUidOf, viewed.Models);
}

void MetaInventory::ExtractMetaData(Profile::Model::PrivateMetaData& metaData) const
{
    auto& viewed = metaData.ViewedContent = {};
    ListViewed(Items.Available(), IdOf, viewed.EntityIds);
    ListViewed(Classes.Available(), IdOf, viewed.EntityIds);
    ListViewed(Colors, MetaUidOf, viewed.Colors);
    ListViewed(Models, MetaUidOf, viewed.Models);
}

const PlayerClassConfig* MetaInventory::GetEquippedClassConfig() const
{
    auto* selected = Classes.Equipped();
    return selected ? selected->Config : nullptr;
}

auto MetaInventory::WornIn(ItemSlot slot) const -> Equipped<AWearableMetaItemConfig>
{
    auto* item = Items.GetEquipped(slot);
    if (!item)
        return {};

    auto idOf = [](auto* config) { return config ? config->MetaUid : std::string(); };
    return {item->Config, idOf(item->ModelOrDefault()), idOf(item->ColorOrDefault())};
}

Boxes Boxes::DataToBoxes(const Map<std::string, std::uint32_t>& crates)
{
    Boxes boxes{crates};
    for (auto& [name, count] : crates)
        boxes.Count += count;
    return boxes;
}

}
