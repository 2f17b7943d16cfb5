#include "local_meta/rules/loot.h"

#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/crate_config.h"
#include "config/meta/local_meta_rules.h"
#include "engine/base/checked.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/tasks.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;
using Models::LootItemType;
using Models::MetaLoot;

void AddTo(Stock& stock, std::string_view id, std::int64_t amount)
{
    if (amount <= 0)
        return;
    auto& held = stock.GetOrAdd(id);
    held = static_cast<std::uint32_t>(Sum(held, amount));
}

bool TakeOne(Stock& stock, std::string_view id)
{
    auto* held = stock.Find(id);
    if (held && --*held == 0)
        stock.Remove(id);
    return held != nullptr;
}

Models::InventoryItem& AddItem(Account& account, const AWearableMetaItemConfig& config)
{
    auto& inventory = account.Inventory;
    if (auto* model = config.DefaultModelConfigBase();
        model && std::ranges::count(inventory.Models, model->MetaUid) == 0)
        inventory.Models.push_back(model->MetaUid);

    auto& item = inventory.Items.emplace_back(Models::InventoryItem::FromConfig(config, 1));
    item.Id = ++inventory.LastEntityId;
    return item;
}

Models::InventoryPlayerClass& AddClass(Account& account, const PlayerClassConfig& config)
{
    auto& playerClass = account.Inventory.Classes.emplace_back(Models::InventoryPlayerClass::FromConfig(config));
    playerClass.Id = ++account.Inventory.LastEntityId;
    return playerClass;
}

MetaLoot GiveItem(Account& account, const AWearableMetaItemConfig& config)
{
    return {AddItem(account, config).ConfigMetaId, LootItemType::Entity, 1};
}

MetaLoot GiveMoney(Account& account, CurrencyType currency, std::int64_t amount)
{
    CurrencyDrop drop;
    drop.CurrencyType = currency;
    return {std::string(drop.MetaUid()), LootItemType::Currency, Earn(account, currency, amount)};
}

static MetaLoot GiveTokens(Account& account, const PlayerClassConfig& config, std::int32_t amount)
{
    auto* owned = FindOwnedClass(account, config.MetaUid);
    if (auto worn = ViewEquipment(account).Class; !owned && worn)
        owned = FindOwnedClass(account, worn->ConfigMetaId);
    if (!owned)
        return {};

    const auto before = std::exchange(owned->Tokens, Sum(owned->Tokens, amount));
    return {owned->ConfigMetaId, LootItemType::ClassToken, owned->Tokens - before};
}

static MetaLoot GiveClass(Account& account, const PlayerClassConfig& config)
{
    if (FindOwnedClass(account, config.MetaUid))
        return GiveTokens(account, config, RulesOf(account).TokensForOwnedClass);
    return {AddClass(account, config).ConfigMetaId, LootItemType::Class, 1};
}

// with the amount 0 when nothing has arrived
static MetaLoot Give(Account& account, const ILootDrop& drop, std::int32_t amount)
{
    if (auto* loot = dynamic_cast<const LootConfig*>(&drop))
        return GiveItem(account, Lib::Engine::CastTo<const AWearableMetaItemConfig>(*loot->ItemConfig));
    if (auto* money = dynamic_cast<const CurrencyDrop*>(&drop))
        return GiveMoney(account, money->CurrencyType, amount);
    if (auto* playerClass = dynamic_cast<const PlayerClassConfig*>(&drop))
        return GiveClass(account, *playerClass);
    if (auto* tokens = dynamic_cast<const ClassTokenDrop*>(&drop))
        return GiveTokens(account, *tokens->PlayerClass, amount);
    if (auto* color = dynamic_cast<const ItemColorConfig*>(&drop))
    {
        AddTo(account.Inventory.Colors, color->MetaUid, amount);
        return {color->MetaUid, LootItemType::Color, amount};
    }
    if (dynamic_cast<const BattlePassDrop*>(&drop))
        return {"", LootItemType::BattlePass, GivePass(account)};
    if (dynamic_cast<const BattlePassLevelsDrop*>(&drop))
        return {"", LootItemType::BattlePassLevels, GivePassLevels(account, amount)};
    return {};
}

Loot GiveDrop(Account& account, LootDropTable& table)
{
    table.CalculateDrop(0);
    Loot loot;
    for (auto [drop, amount] : table.Results())
        if (auto given = Give(account, *drop, amount); given.Amount > 0)
            loot.push_back(std::move(given));
    return loot;
}

Loot GiveContents(Account& account, const CrateConfig& crate)
{
    const auto before = account.Soft;
    auto loot = GiveDrop(account, *crate.DropTable);
    Count<SoftCurrencyFromCratesEvent>(account, account.Soft - before);
    return loot;
}

}
