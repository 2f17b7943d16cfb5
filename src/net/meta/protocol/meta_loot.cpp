/*
 * Resolves a granted reward, which arrives as an id, a type and an amount, into the config object
 * or drop that it stands for. Each getter first checks the type and answers with none for the
 * others, so the same id is looked up in one place only: items, classes or colors. The game config
 * is asked for at the time of the call, so loot can be decoded before anyone needs its configs.
 */
#include "net/meta/protocol/meta_loot.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

using namespace Mechanic::Battle::Impl::Shared::Configs;
using Mechanic::Store::Model::CurrencyType;

namespace
{

// Fetched anew on each call, so no reference to the config is kept between calls.
const GameConfig& Game() { return GameConfigProvider::Instance().GetGameConfig(); }

}

void Describe(Lib::Engine::EnumBuilder<LootItemType>& values)
{
    values.Define({VALUE(Entity, "entity"), VALUE(Currency, "currency"), VALUE(Color, "color"), VALUE(Class, "class"),
                   VALUE(ClassToken, "class_token"), VALUE(BattlePass, "battle_pass"),
                   VALUE(BattlePassLevels, "battle_pass_levels")});
}

MetaLoot::MetaLoot(std::string metaUid, LootItemType type, std::int32_t amount)
    : MetaUid(std::move(metaUid)),
      Type(type),
      Amount(amount)
{}

AWearableMetaItemConfig* MetaLoot::GetItem() const
{
    return Type == LootItemType::Entity ? Game().Items->GetItemConfigByMetaUid(MetaUid) : nullptr;
}

std::optional<CurrencyDrop> MetaLoot::GetCurrencyDrop() const
{
    if (Type != LootItemType::Currency)
        return {};
    // Any id but these two is logged and gives no drop. The choice below relies on this check,
    // since it takes whatever is not "hard" as soft.
    if (MetaUid != "hard" && MetaUid != "soft")
    {
        Lib::Engine::Logging::DebugLogger::LogError("Currency type " + MetaUid + " not supported");
        return {};
    }
    CurrencyDrop drop;
    // Only the currency is set here. For "hard" with an Amount of 50 the drop says Hard, and the
    // 50 comes from GetAmount.
    drop.CurrencyType = MetaUid == "hard" ? CurrencyType::Hard : CurrencyType::Soft;
    return drop;
}

ItemColorConfig* MetaLoot::GetColor() const
{
    return Type == LootItemType::Color ? ItemColorConfig::GetColorConfigByMetaUid(MetaUid) : nullptr;
}

PlayerClassConfig* MetaLoot::GetPlayerClass() const
{
    return Type == LootItemType::Class ? Game().Classes->GetPlayerClassByMetaUid(MetaUid) : nullptr;
}

// A drop that is present proves the type, not the id: PlayerClass holds whatever the lookup
// returned, so check it before use.
std::optional<ClassTokenDrop> MetaLoot::GetClassTokenDrop() const
{
    if (Type != LootItemType::ClassToken)
        return {};
    ClassTokenDrop drop;
    drop.PlayerClass = Game().Classes->GetPlayerClassByMetaUid(MetaUid);
    return drop;
}

void MetaLoot::Describe(Lib::Engine::TypeBuilder<MetaLoot>& type)
{
    type.Define({
        FIELD(MetaUid, .Json = "id"),
        FIELD(Type, .Json = "type"),
        FIELD(Amount, .Json = "amount"),
    });
}

}
