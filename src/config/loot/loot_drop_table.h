#pragma once

#include "config/loot/loot_drop.h"
#include "config/resources/resource_id.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Groups tables for the meta server.
class LootDropTableCategory : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LootDropTableCategory>& type);

private:
    std::string _metaUid;
};

// Loot of a drop as it goes into the world. Without model and colour it has its own.
template <class T>
struct DropWithLevel
{
    Lib::Engine::Resources::ResourceId<T> Id{};
    std::uint16_t Level = 1;
    AItemModelConfigBase* Model = nullptr;
    ItemColorConfig* Color = nullptr;
};

// What may drop, and how a drop is drawn.
//
// - Some entries drop always; of each group one is drawn by weight. An entry without an item takes its share of the
//   weight and gives nothing.
// - An entry counts from its category on: the death zone's stages raise the category of all rolls. In nested tables
//   the same holds.
// - The last result stays in the table until its next roll.
class LootDropTable : public Lib::Engine::Asset, public ILootDropTableMember
{
public:
    static constexpr std::uint32_t ALL_CATEGORIES[] = {0, 1, 2, 3, 4};
    // how many tables can be nested in each other below this one
    static constexpr int MAX_DEPTH = 5;

    struct ADropItem
    {
        std::uint32_t Category = 0;
        // files name assets; once loaded they are references that follow the A/B flags
        std::shared_ptr<ILootDropTableMember> Item;
        // of what comes in amounts; the largest is never drawn, unless it is the smallest too
        std::int32_t MinCount = 0;
        std::int32_t MaxCount = 0;

        static void Describe(Lib::Engine::TypeBuilder<ADropItem>& type);
    };

    struct DropItem : ADropItem
    {
        std::uint32_t Weight = 0;

        std::uint32_t GetWeight() const { return Weight; }

        static void Describe(Lib::Engine::TypeBuilder<DropItem>& type);
    };

    struct DropItemWeightless : ADropItem
    {
        static void Describe(Lib::Engine::TypeBuilder<DropItemWeightless>& type);
    };

    using Group = std::vector<DropItem>;

    // so much of one loot
    struct Drop
    {
        const ILootDrop* Loot;
        std::int32_t Quantity;
    };

    const std::string& MetaUid() const { return _metaUid; }
    const LootDropTableCategory* Category() const { return _category; }
    bool ExcludeOwnedUnique() const { return _excludeOwnedUnique; }
    float Value() const { return _value; }
    const std::vector<DropItemWeightless>& AlwaysDrops() const { return _alwaysDrops; }
    const std::vector<Group>& Groups() const { return _groups; }

    void CalculateDrop(std::uint32_t category);
    // instead of a roll: everything it can give
    void SetAllPossibleLootToDrop();

    // The configs of class T in the last result.
    template <class T>
    std::vector<Lib::Engine::Resources::ResourceId<T>> GetDrop() const
    {
        std::vector<Lib::Engine::Resources::ResourceId<T>> drop;
        for (auto& result : _results)
            if (auto* config = dynamic_cast<const T*>(result.Loot))
                drop.push_back(Lib::Engine::Resources::ResourceId<T>::GetId(config));
        return drop;
    }

    // Adds them to a list that the caller keeps, so that rolls in a battle allocate nothing.
    template <class T>
    void GetDropWithLevel(std::vector<DropWithLevel<T>>& drop) const
    {
        for (auto& result : _results)
            if (auto* config = dynamic_cast<const T*>(result.Loot))
                drop.push_back({Lib::Engine::Resources::ResourceId<T>::GetId(config)});
    }

    const std::vector<Drop>& Results() const { return _results; }

    // Begin with depth 0.
    void CollectAllPossibleDrops(std::vector<const ILootDrop*>& result, int depth) const;

    // For imports. What a call cannot do is logged, and changes nothing.
    void Clear();
    bool GroupExists(std::size_t group) const { return group < _groups.size(); }
    Group& AddGroup() { return _groups.emplace_back(); }
    void SetGroupsCount(std::size_t count);
    bool HasEmptyGroups() const;
    // the number after the last group's opens a new one
    void AddDropItem(DropItem item, std::size_t group);
    void AddDropItem(std::shared_ptr<ILootDropTableMember> member, std::uint32_t weight, std::size_t group,
                     std::uint32_t category);
    // an entry that gives nothing: one per group and category
    void AddNoDropItem(std::uint32_t weight, std::size_t group, std::uint32_t category);
    // no weight removes it
    void SetNoDropItem(std::uint32_t weight, std::size_t group, std::uint32_t category);
    void RemoveNoDropItem(std::size_t group, std::uint32_t category);
    void AddAlwaysDropItem(DropItemWeightless item) { _alwaysDrops.push_back(std::move(item)); }
    void AddAlwaysDropItem(std::shared_ptr<ILootDropTableMember> member, std::uint32_t category);

    static void Describe(Lib::Engine::TypeBuilder<LootDropTable>& type);

private:
    void Roll(std::uint32_t category, int depth, std::vector<Drop>& results) const;
    static void Add(const ADropItem& item, std::uint32_t category, int depth, std::vector<Drop>& results);
    DropItem* FindNoDropItem(std::size_t group, std::uint32_t category);

    void WrapItems();

    std::vector<DropItemWeightless> _alwaysDrops;
    std::vector<Group> _groups;

    // for the meta server
    std::string _metaUid;
    LootDropTableCategory* _category = nullptr;
    bool _excludeOwnedUnique = false;
    float _value = 0;

    std::vector<Drop> _results;
};

}
