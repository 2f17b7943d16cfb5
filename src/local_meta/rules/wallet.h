#pragma once

#include "config/loot/plain_drops.h"
#include "local_meta/account.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/store_api.h"

namespace App::LocalMeta
{

using Mechanic::Store::Model::CurrencyType;

Models::PlayerCurrencies ViewCurrencies(const Account& account);
Models::LootpointCap ViewLootpointCap(const Account& account);

// Refused without enough. Real money is never charged.
void Pay(Account& account, CurrencyType currency, std::int64_t amount);
// Each gives what has really arrived.
std::int32_t Earn(Account& account, CurrencyType currency, std::int64_t amount);
std::int32_t EarnLootPointsWithinCap(Account& account, std::int32_t amount);

}
