/*
 * Picks the player's balance for a currency type; a type without a balance throws instead of
 * passing for 0.
 */
#include "meta/states/currency_state.h"

namespace App::Client::Meta::States
{

using namespace Lib::Engine;

std::int32_t CurrencyState::GetCurrency(Mechanic::Store::Model::CurrencyType type) const
{
    using enum Mechanic::Store::Model::CurrencyType;
    switch (type)
    {
    case Hard:
        return PlayerCurrencies.HardCurrency;
    case Soft:
        return PlayerCurrencies.SoftCurrency;
    case Lootpoints:
        return PlayerCurrencies.CurrenciesData.LootPoints;
    case None:
    case Real:
        throw ArgumentError(Format("Cannot get currency amount for type: {0}", type));
    }
    // Only a number outside the cases above gets here. Without a default label, a compiler can
    // warn about a new type that has no case.
    throw OutOfRangeError(Format("Unknown currency: {0}", type), "type");
}

}
