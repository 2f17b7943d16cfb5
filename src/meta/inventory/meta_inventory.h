#pragma once

#include "engine/base/ordered_map.h"
#include "meta/inventory/i_equipment_visual_info_provider.h"
#include "meta/inventory/meta_inventory_player_class.h"

#include <span>

namespace Api::Protocol::Message::HttpCalls::RequestBody
{

struct EquipmentUpdate;

}

namespace Mechanic::Profile::Model
{

struct PrivateMetaData;

}

namespace Mechanic::Inventory::Model
{

struct MetaInventoryColorStack : AMetaInventoryElementWithConfig<Configs::ItemColorConfig>
{
    std::uint32_t Amount; // how often it can be applied

    MetaInventoryColorStack(const Configs::ItemColorConfig& config, std::uint32_t amount)
        : AMetaInventoryElementWithConfig(&config),
          Amount(amount)
    {}
};

// Looks that the player has unlocked.
struct MetaInventoryItemModel : AMetaInventoryElementWithConfig<Configs::AItemModelConfigBase>
{
    explicit MetaInventoryItemModel(const Configs::AItemModelConfigBase& config)
        : AMetaInventoryElementWithConfig(&config)
    {}
};

// What the player owns and wears. Every answer of the server makes a new one; after that only what is worn and what
// was viewed change. A copy shares nothing with its original.
class MetaInventory final : public IEquipmentVisualInfoProvider
{
public:
    template <class T>
    class EntityGroup
    {
    public:
        explicit EntityGroup(std::vector<T> entities);

        std::span<const T> Available() const { return _available; }
        std::span<T> Available() { return _available; }

        // the first with this id, or none
        const T* FindById(std::uint32_t id) const;
        T* FindById(std::uint32_t id) { return const_cast<T*>(std::as_const(*this).FindById(id)); }

        // an unknown id is an ArgumentError
        const T& GetById(std::uint32_t id) const;

    private:
        std::vector<T> _available;
        Lib::Engine::Map<std::uint32_t, std::size_t> _indexById;
    };

    class ItemGroup : public EntityGroup<MetaInventoryItem>
    {
    public:
        using EntityGroup::EntityGroup;

        // in place of the one worn in its slot
        void Equip(std::uint32_t itemId);
        void TryEquip(std::optional<std::uint32_t> itemId);

        // none for an empty slot
        const MetaInventoryItem* GetEquipped(Configs::ItemSlot slot) const;

        // the default one is blocked, and not owned
        MetaInventoryItem GetEquippedOrDefault(Configs::ItemSlot slot) const;

        // the first of this kind, or none
        const MetaInventoryItem* GetByMetaUid(std::string_view metaUid) const;

    private:
        Lib::Engine::Map<Configs::ItemSlot, std::uint32_t> _equippedIds;
    };

    class PlayerClassGroup : public EntityGroup<MetaInventoryPlayerClass>
    {
    public:
        using EntityGroup::EntityGroup;

        // without an id, no class is selected
        void Equip(std::optional<std::uint32_t> classId);

        const MetaInventoryPlayerClass* Equipped() const { return _equippedId ? FindById(*_equippedId) : nullptr; }
        MetaInventoryPlayerClass EquippedOrDefault() const;

    private:
        std::optional<std::uint32_t> _equippedId;
    };

    ItemGroup Items;
    PlayerClassGroup Classes;
    std::vector<MetaInventoryColorStack> Colors;
    std::vector<MetaInventoryItemModel> Models;

    // nothing is worn yet
    MetaInventory(std::vector<MetaInventoryItem> items, std::vector<MetaInventoryPlayerClass> classes,
                  std::vector<MetaInventoryColorStack> colors = {}, std::vector<MetaInventoryItemModel> models = {});

    // What it leaves out stays as it is. An unknown id is an ArgumentError.
    MetaInventory& WithEquipment(const Api::Protocol::Message::HttpCalls::RequestBody::EquipmentUpdate& equipment);

    // Both replace all markers of what was viewed.
    void ApplyMetaData(const Profile::Model::PrivateMetaData& metaData);
    void ExtractMetaData(Profile::Model::PrivateMetaData& metaData) const;

    const Configs::PlayerClassConfig* GetEquippedClassConfig() const override;

private:
    Equipped<Configs::AWearableMetaItemConfig> WornIn(Configs::ItemSlot slot) const override;
};

// The crates that the player has not opened yet.
struct Boxes
{
    Lib::Engine::Map<std::string, std::uint32_t> CrateNameToCount;
    std::uint32_t Count = 0; // of all kinds

    static Boxes DataToBoxes(const Lib::Engine::Map<std::string, std::uint32_t>& crates);

    void Clear() { *this = {}; }
};

}
