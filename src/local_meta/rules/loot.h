#pragma once

#include "config/forward.h"
#include "local_meta/account.h"
#include "local_meta/rules/wallet.h"

// How things get into an account. The loot that these return names what was really given.
namespace App::LocalMeta
{

Loot GiveDrop(Account& account, Configs::LootDropTable& table);
Loot GiveContents(Account& account, const Configs::CrateConfig& crate);
Models::MetaLoot GiveItem(Account& account, const Configs::AWearableMetaItemConfig& config);
Models::MetaLoot GiveMoney(Account& account, CurrencyType currency, std::int64_t amount);

// New ones at level 1, valid until the next one is added. An item unlocks its model.
Models::InventoryItem& AddItem(Account& account, const Configs::AWearableMetaItemConfig& config);
Models::InventoryPlayerClass& AddClass(Account& account, const Configs::PlayerClassConfig& config);

// Crates and colours. None is left with the amount 0.
using Stock = Lib::Engine::Map<std::string, std::uint32_t>;
void AddTo(Stock& stock, std::string_view id, std::int64_t amount);
bool TakeOne(Stock& stock, std::string_view id);

}
