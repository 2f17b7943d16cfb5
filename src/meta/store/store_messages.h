#pragma once

#include "config/meta/league_config.h"
#include "engine/base/guid.h"
#include "meta/names.h"
#include "net/meta/protocol/meta_loot.h"

#include <vector>

namespace Mechanic::Store::Impl::Client
{

// What the store tells.

// also when a crate was opened
struct LootBoxPurchasedMessage
{
    std::vector<Meta::Models::MetaLoot> Drops;
    std::string MetaUid;    // of the crate
    bool WasSilent = false; // without drops: the server never answered

    bool LootBoxWithPlayerClass() const { return Drops.size() == 1 && Drops.front().GetPlayerClass(); }
};

// names no crate
struct OfferPurchasedMessage : LootBoxPurchasedMessage
{};

// once, with the first list of offers
struct StorePricesUpdateMessage
{};

// What screens ask for.

struct StorePurchaseProductMessage
{
    std::string ProductId;
};

struct PurchaseOfferBannerMessage
{
    Lib::Engine::Guid OfferId;
    std::string MetaUid; // the offer's Sku
};

struct OfferExpiredMessage
{
    Lib::Engine::Guid OfferId;
};

struct OpenCrateMessage
{
    std::string CrateName;
};

// as many as the loot points pay for
struct PurchaseAllLootBoxesMessage
{
    const Meta::Configs::LeagueConfig::League* League = nullptr;
};

}
