/*
 * Describes one piece of granted loot and the interface through which it is read. Callers can
 * switch on the loot type or try the getters, of which at most one gives a result for a given
 * record. Battle pass loot has no getter of its own, so its type and amount are all that the
 * interface tells.
 */
#pragma once

#include "config/forward.h"
#include "config/loot/plain_drops.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Api::Protocol::Message::HttpResponse::Models
{

// The numbers are fixed by hand, and Entity is 0, so a default MetaLoot counts as an entity with
// an empty id.
enum class LootItemType : std::int32_t
{
    Entity = 0,
    Currency = 1,
    Color = 2,
    Class = 3,
    ClassToken = 4,
    BattlePass = 5,
    BattlePassLevels = 6,
};
void Describe(Lib::Engine::EnumBuilder<LootItemType>& values);

// Something that a player was granted, as the loot screens see it.
// Configs and drops are none for loot of another type, configs also for an unknown id.
class IMetaLoot
{
public:
    virtual ~IMetaLoot() = default;

    // The pointers come from a lookup and are not owned by the loot; test them for null before
    // use.
    virtual Mechanic::Battle::Impl::Shared::Configs::AWearableMetaItemConfig* GetItem() const = 0;
    virtual std::optional<Mechanic::Battle::Impl::Shared::Configs::CurrencyDrop> GetCurrencyDrop() const = 0;
    virtual Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig* GetColor() const = 0;
    virtual Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig* GetPlayerClass() const = 0;
    virtual std::optional<Mechanic::Battle::Impl::Shared::Configs::ClassTokenDrop> GetClassTokenDrop() const = 0;

    virtual LootItemType GetLootType() const = 0;
    virtual std::int32_t GetAmount() const = 0;
};

struct MetaLoot final : IMetaLoot
{
    std::string MetaUid; // "hard" or "soft" for currencies
    LootItemType Type{};
    std::int32_t Amount = 0;

    MetaLoot() = default;
    MetaLoot(std::string metaUid, LootItemType type, std::int32_t amount);

    Mechanic::Battle::Impl::Shared::Configs::AWearableMetaItemConfig* GetItem() const override;
    std::optional<Mechanic::Battle::Impl::Shared::Configs::CurrencyDrop> GetCurrencyDrop() const override;
    Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig* GetColor() const override;
    Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig* GetPlayerClass() const override;
    std::optional<Mechanic::Battle::Impl::Shared::Configs::ClassTokenDrop> GetClassTokenDrop() const override;

    LootItemType GetLootType() const override { return Type; }
    // An entity counts as one whatever the server sent: with Amount 5 an Entity gives 1, a
    // Currency gives 5. Read Amount itself for the raw number.
    std::int32_t GetAmount() const override { return Type == LootItemType::Entity ? 1 : Amount; }

    static void Describe(Lib::Engine::TypeBuilder<MetaLoot>& type);
};

}
