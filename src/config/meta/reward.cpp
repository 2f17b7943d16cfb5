/*
 * Turns each kind of battle pass reward into the id of the drop table that gives it and into what
 * the player is shown. A crate takes the id from its own config, while currency and single items
 * build one from their data. Such a built id has to agree with the table's name on the meta
 * server. LootReward first narrows its loot to a wearable item, on which both its id and its look
 * depend.
 */
#include "config/meta/reward.h"

#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/currency_icon_config.h"
#include "engine/base/checked.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Deref;
using Lib::Engine::Format;
using Lib::Engine::TypeBuilder;

// For currency and crates, which bring no colour of their own; a loot item does.
static constexpr Lib::Engine::Color NoBackground{1, 1, 1, 0};

// Depends on nothing but type and amount, so two rewards that agree in both share one table.
std::string CurrencyReward::DropTableMetaUid() const { return Format("generated_{0}_{1}", Type, Amount); }

RewardUiParams CurrencyReward::GetUiParams() const
{
    // The amount takes part in the choice of the icon, so one currency can have several.
    auto& icons = Deref(GameConfigProvider::Instance().GetGameConfig().CurrencyIconConfig);
    return {"", Amount, icons.GetIcon(Type, Amount), NoBackground};
}

std::string CrateReward::DropTableMetaUid() const { return Crate->DropTableMetaUid(); }

RewardUiParams CrateReward::GetUiParams() const { return {Crate->Title(), 0, Crate->LeagueChestIcon, NoBackground}; }

const AWearableMetaItemConfig& LootReward::Item() const
{
    auto& item = Deref(Loot->ItemConfig);
    // The pointer form of the cast gives null for other items instead of throwing, which leaves
    // room for an error that names the type.
    if (auto* wearable = dynamic_cast<const AWearableMetaItemConfig*>(&item))
        return *wearable;
    // typeid on the reference sees the actual class of the item, not the base through which it is
    // held.
    throw Lib::Engine::NotSupportedError(
        Format("Unsupported loot config for item type {0}", Lib::Engine::ShortTypeName(typeid(item))));
}

std::string LootReward::DropTableMetaUid() const { return "generated_singleItem_" + Item().MetaUid; }

RewardUiParams LootReward::GetUiParams() const
{
    auto& item = Item();
    return {item.NameKey(), 0, item.Sprite(), item.Color()};
}

// Has no fields, but is described so that the kinds below can name it as their base.
void IRewardItem::Describe(TypeBuilder<IRewardItem>& type) { type.Define({}); }
void CurrencyReward::Describe(TypeBuilder<CurrencyReward>& type)
{
    type.Define<IRewardItem>({FIELD(Type), FIELD(Amount)});
}
void CrateReward::Describe(TypeBuilder<CrateReward>& type) { type.Define<IRewardItem>({FIELD(Crate)}); }
void LootReward::Describe(TypeBuilder<LootReward>& type) { type.Define<IRewardItem>({FIELD(Loot)}); }
void Reward::Describe(TypeBuilder<Reward>& type) { type.Define({FIELD(Item)}); }

}
