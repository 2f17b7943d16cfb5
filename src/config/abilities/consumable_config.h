/*
 * Models what fighters use up. A common base carries the ability, capacity, texts, picture and
 * loot, and two types derive from it: one adds no data, the other a set of bits for how it is
 * taken and used. The texts, picture and loot are private and reach callers through overrides of
 * the item interface.
 */
#pragma once

#include "config/ab/ab.h"
#include "config/abilities/consumable_family.h"
#include "config/items/item_config.h"

#include <cstdint>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a fighter uses up in a battle.
class AConsumableConfig : public IItemConfig
{
public:
    Consumables::ConsumableFamily ConsumableFamily{};
    // the most that a fighter carries
    std::int32_t Capacity = 0;
    // The member hides the type of the same name inside the class, hence the Configs:: in front of
    // the type.
    AB<Configs::AbilityConfig> AbilityConfig;

    Lib::Engine::Ref<Lib::Engine::Sprite> Sprite() const override { return _sprite; }
    std::string NameKey() const override { return _nameKey; }
    std::string DescriptionKey() const override { return _descriptionKey; }
    Lib::Engine::Color Color() const override { return _color; }
    Configs::LootConfig* LootConfig() const override;

    static void Describe(Lib::Engine::TypeBuilder<AConsumableConfig>& type);

private:
    Lib::Engine::Color _color;
    Lib::Engine::Ref<Lib::Engine::Sprite> _sprite;
    std::string _descriptionKey;
    std::string _nameKey;
    AB<Configs::LootConfig> _abLootConfig;
};

class ConsumableConfig : public AConsumableConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ConsumableConfig>& type);
};

// How a power-up is taken and used.
enum class PowerUpType : std::int32_t
{
    AutoExecuted = 1,
    Interactive = 2,
    AutoLootable = 4,
    Lootable = Interactive | AutoLootable,
    Instant = AutoExecuted | Interactive | AutoLootable,
};
void Describe(Lib::Engine::EnumBuilder<PowerUpType>& values);

class PowerUpConfig : public AConsumableConfig
{
public:
    Configs::PowerUpType PowerUpType{};

    // all of the flags
    bool Has(Configs::PowerUpType flags) const
    {
        // Compared with the flags, not with 0: an Interactive power-up (2) asked for Lootable (6)
        // gives 2 & 6 = 2, which is not 6, so the answer is false.
        return (std::int32_t(PowerUpType) & std::int32_t(flags)) == std::int32_t(flags);
    }

    static void Describe(Lib::Engine::TypeBuilder<PowerUpConfig>& type);
};

}
