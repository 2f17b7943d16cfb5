#include "meta/currency/player_currency_service.h"

#include "net/meta/protocol/inventory_api.h"

namespace Mechanic::Currency::Impl::Client
{

using namespace Meta;

void PlayerCurrencyService::Invalidate(InvalidationFlags flags)
{
    auto has = [&](InvalidationFlags flag) { return (std::to_underlying(flags) & std::to_underlying(flag)) != 0; };
    if (has(InvalidationFlags::Currency))
        GetPlayerCurrencies();
    if (has(InvalidationFlags::LootPoints))
        GetPlayerLootpointCap();
}

void PlayerCurrencyService::GetPlayerCurrencies() { Call<Calls::CurrencyRequest>(); }

void PlayerCurrencyService::GetPlayerLootpointCap() { Call<Calls::ViewLootpointsRequest>(); }

void PlayerCurrencyService::OnResponse(const Response& response)
{
    if (auto* balances = As<Responses::CurrencyResponse>(response))
    {
        for (auto* handler : _handlers)
            handler->HandleState(balances->GetResult());
    }
    else if (auto* cap = As<Responses::ViewLootpointsResponse>(response))
    {
        for (auto* handler : _handlers)
            handler->HandleLootpointCapState(cap->GetResult());
    }
    else if (auto* levelUp = As<Responses::ISoftCurrencyReducedResponse>(response))
    {
        for (auto* handler : _handlers)
            handler->HandleSoftCurrencyFee(levelUp->SoftCurrencyFee());
    }
    else if (As<Responses::ItemChangeColorOrModelResponse>(response))
        GetPlayerCurrencies();
}

}
