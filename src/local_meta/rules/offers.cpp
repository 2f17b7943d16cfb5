/*
 * Works out each account's offers from the configured rules and the clock, then lists, shows and
 * sells them. DealsOf computes the periods afresh on each call, and the functions below pick from
 * them by id or end time. A purchase pays, gives the preset's content and records its loot in
 * account.Offers. That record hides the offer from the lists and answers a repeated purchase.
 */
#include "local_meta/rules/offers.h"

#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "core/basis/string_extension.h"
#include "engine/base/checked.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/loot.h"

namespace App::LocalMeta
{

using namespace Configs;
using Lib::Engine::Guid;
using Mechanic::Store::Model::OfferData;

namespace
{

// An offer in one of its periods.
struct Deal
{
    const LocalMetaRules::Offer* Rule;
    Guid Id;
    std::int64_t ExpiresAt;

    const std::string& Sku() const { return Rule->Product->MetaUid(); }
};

}

// Of each offer the period that runs, and the one that has ended last.
static std::vector<Deal> DealsOf(const Account& account)
{
    // Time 0 was a Thursday, so day 4 is the first Monday. Repeating periods are counted from
    // there: one of 7 days begins on Mondays at midnight UTC.
    constexpr std::int64_t firstMonday = 4 * SecondsPerDay;
    const auto now = Now();

    std::vector<Deal> deals;
    for (auto& rule : RulesOf(account).Offers)
    {
        auto add = [&](std::int64_t end) {
            // The end is part of the hashed name, so each period has its own id and gets the same
            // one again on a later call. With another format, recorded purchases would no longer
            // match their offers.
            const auto name = Lib::Engine::Format("{0} {1} {2}", account.Uuid.ToString(), rule.Product->MetaUid(), end);
            deals.push_back({&rule, Lib::Basis::ToGuidAsMd5Hash(name), end});
        };
        const auto length = rule.Days * SecondsPerDay;
        // On day 12 with periods of 7 days, (12 - 4) % 7 = 1, so this one began on day 11 and ends
        // on day 18; the second add then gives the one that ended on day 11. An offer that doesn't
        // repeat has a single period, counted from the account's creation.
        const auto start = rule.Repeats ? now - (now - firstMonday) % length : account.CreatedAt;
        add(start + length);
        if (rule.Repeats)
            add(start);
    }
    return deals;
}

static const OfferPurchase* FindPurchase(const Account& account, Guid id)
{
    for (auto& [sku, purchase] : account.Offers)
        if (purchase.Offer == id)
            return &purchase;
    return nullptr;
}

// Finds ended periods too, so a caller that needs a running one must check ExpiresAt itself.
static Deal GetUnboughtDeal(const Account& account, Guid id)
{
    for (auto& deal : DealsOf(account))
        if (deal.Id == id && !FindPurchase(account, id))
            return deal;
    throw Refusal("There is no such offer.");
}

static bool IsCrate(const Account& account, const LootDropTable& table)
{
    auto& crates = GameOf(account).CratesConfig->AllCrates;
    // Compares addresses: a table is a crate only if it is the very object that a crate's config
    // refers to, not one with equal content.
    return std::ranges::any_of(crates, [&](auto& crate) { return &*crate->DropTable == &table; });
}

// An offer promises only what its table always drops, and of an amount the least.
static void DescribeContent(const Account& account, const LootDropTable& table, OfferData& offer)
{
    Lib::Engine::Map<std::string, std::int32_t> amounts; // by content type
    auto& featured = offer.UiParams.Featuring.GetOrAdd("featuring");
    for (auto& drop : table.AlwaysDrops())
    {
        // Two drops of one currency with least counts of 100 and 50 become a single line of 150,
        // while crates, items and colors count one for each drop, whatever its MinCount. A player
        // class is featured without a line.
        auto* member = drop.Item.get();
        if (auto* money = dynamic_cast<const CurrencyDrop*>(member))
            amounts.GetOrAdd(money->MetaUid()) += drop.MinCount;
        else if (dynamic_cast<const ClassTokenDrop*>(member))
            amounts.GetOrAdd("tokens") += drop.MinCount;
        else if (auto* nested = dynamic_cast<const ABLootDropTable*>(member); nested && IsCrate(account, **nested))
            ++amounts.GetOrAdd("chest");
        else if (auto* loot = dynamic_cast<const ABLootConfig*>(member))
        {
            ++amounts.GetOrAdd("item");
            featured.push_back(Lib::Engine::CastTo<AWearableMetaItemConfig>(*(*loot)->ItemConfig).MetaUid);
        }
        else if (auto* color = dynamic_cast<const ABItemColorConfig*>(member))
        {
            ++amounts.GetOrAdd("color");
            featured.push_back((*color)->MetaUid);
        }
        else if (auto* playerClass = dynamic_cast<const ABPlayerClassConfig*>(member))
            featured.push_back((*playerClass)->MetaUid);
    }

    auto& lines = offer.UiParams.Content.GetOrAdd("content");
    for (auto& [type, amount] : amounts)
        lines.push_back({type, {offer.Content.Add(type, std::to_string(amount))}});
}

static OfferData View(const Account& account, const Deal& deal)
{
    OfferData offer;
    offer.Uuid = deal.Id;
    offer.Sku = deal.Sku();
    offer.Discount = float(deal.Rule->Product->Price.DiscountPercent);
    offer.Preset = deal.Rule->Preset->MetaUid;
    offer.Title = deal.Rule->TitleKey;
    offer.ExpireAt = TimeText(deal.ExpiresAt);
    offer.UiParams.TextKeys = deal.Rule->TextKeys;
    DescribeContent(account, *deal.Rule->Preset->Content, offer);
    return offer;
}

std::vector<OfferData> ViewOffers(const Account& account)
{
    std::vector<OfferData> offers;
    for (auto& deal : DealsOf(account))
        if (Now() < deal.ExpiresAt && !FindPurchase(account, deal.Id))
            offers.push_back(View(account, deal));
    return offers;
}

OfferData ViewOffer(const Account& account, Guid id) { return View(account, GetUnboughtDeal(account, id)); }

Models::OfferPurchaseResult BuyOffer(Account& account, Guid id)
{
    // Must come before GetUnboughtDeal, which refuses bought offers. A repeated request gets the
    // first loot and pays nothing.
    if (auto* purchase = FindPurchase(account, id))
        return {purchase->Given, ViewOffers(account)};

    const auto deal = GetUnboughtDeal(account, id);
    if (Now() >= deal.ExpiresAt)
        throw Refusal("The offer has expired.");

    auto& price = deal.Rule->Product->Price;
    Pay(account, price.CurrencyType, price.Amount);
    auto loot = GiveDrop(account, *deal.Rule->Preset->Content);
    // Kept by product, so a purchase in a later period replaces the earlier one. It is stored
    // before the answer is built, so that ViewOffers leaves this offer out.
    account.Offers.Set(deal.Sku(), {id, loot});
    return {std::move(loot), ViewOffers(account)};
}

}
