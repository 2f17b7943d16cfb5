#pragma once

#include "config/forward.h"
#include "tools/config_import/drops/drop_table_writer.h"

// Fill a drop table with a list of items. They are for importers of items.
namespace App::ConfigImport
{

class IItemAccess
{
public:
    virtual ~IItemAccess() = default;

    virtual const Asset& ItemConfig() const = 0;
    virtual Mechanic::Battle::Impl::Shared::Configs::LootConfig& LootConfig() const = 0;
    // from 1 to 5
    virtual std::int32_t Grade() const = 0;
    virtual bool IsBattleItem() const = 0;
};

using Items = std::span<const IItemAccess* const>;

class ADropTableGenerator
{
public:
    virtual ~ADropTableGenerator() = default;

    // The table at that path, as "Assets/Loot/Rings.asset", is emptied and filled. Where there is none it is made, but
    // not for no items.
    void Refresh(EditedAssets& assets, const std::string& path, Items items) const;
    void Refresh(EditedAssets& assets, LootDropTable& table, Items items) const;

private:
    virtual void Fill(LootDropTable& table, Items items) const = 0;
};

// All in one group.
class WeightedDropTableGenerator : public ADropTableGenerator
{
public:
    using WeightByItemFunction = std::function<std::uint32_t(const IItemAccess& item)>;

    explicit WeightedDropTableGenerator(WeightByItemFunction getWeight) : _getWeight(std::move(getWeight)) {}
    explicit WeightedDropTableGenerator(std::uint32_t weight) : _getWeight([weight](auto&) { return weight; }) {}

private:
    void Fill(LootDropTable& table, Items items) const override;

    WeightByItemFunction _getWeight;
};

class SimpleDropTableGenerator final : public WeightedDropTableGenerator
{
public:
    static constexpr std::uint32_t DEFAULT_WEIGHT = 100;

    SimpleDropTableGenerator() : WeightedDropTableGenerator(DEFAULT_WEIGHT) {}
};

// The items take the template's slots in their order. The first one fills those that are left over.
class TemplatedDropTableGenerator final : public ADropTableGenerator
{
public:
    explicit TemplatedDropTableGenerator(const LootDropTable& pattern) : _templateDropTable(pattern) {}

private:
    void Fill(LootDropTable& table, Items items) const override;

    const LootDropTable& _templateDropTable;
};

// The template's slot k takes the item of grade k, or else that of the lowest grade.
class GradedDropTableGenerator final : public ADropTableGenerator
{
public:
    static constexpr std::int32_t MAX_GRADE = 5;

    explicit GradedDropTableGenerator(const LootDropTable& pattern) : _templateDropTable(pattern) {}

private:
    void Fill(LootDropTable& table, Items items) const override;

    const LootDropTable& _templateDropTable;
};

// Items that differ only in slot and number, as Head_Knight01 and Body_Knight02.
class ItemFamily
{
public:
    static std::string GetKeyword(const IItemAccess& item);

    // The first item decides.
    void InitByItem(const IItemAccess& item);

    bool IsInitialized() const { return !_keyword.empty(); }
    bool IsSingleSlot() const { return _singleSlot; }

private:
    std::string _keyword;
    bool _singleSlot = false;
};

}
