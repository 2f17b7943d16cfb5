#pragma once

#include "meta/names.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/store_api.h"

namespace App::Client::Meta::States
{

struct CurrencyState
{
    Mechanic::Meta::Models::PlayerCurrencies PlayerCurrencies;
    Mechanic::Meta::Models::LootpointCap LootpointCap;

    // Nobody has a balance of real money: that, and no type, is an ArgumentError.
    std::int32_t GetCurrency(Mechanic::Store::Model::CurrencyType type) const;
};

}
