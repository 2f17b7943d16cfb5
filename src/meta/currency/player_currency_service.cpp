#include "meta/currency/player_currency_service.h"

#include "meta/store/store_messages.h"
#include "net/meta/protocol/inventory_api.h"

namespace Mechanic::Currency::Impl::Client
{

using namespace Meta;

PlayerCurrencyService::PlayerCurrencyService(Requests& requests, std::vector<ICurrencyHandler*> handlers)
    : AMetaService(requests),
      _handlers(std::move(handlers))
{
    Hear<RequestCurrencyMessage>([this](auto&) { Invalidate(); });
    Hear<Store::Impl::Client::LootBoxPurchasedMessage>([this](auto&) { Ask<Calls::ViewLootpointsRequest>(); });
}

void PlayerCurrencyService::Invalidate()
{
    Ask<Calls::CurrencyRequest>();
    Ask<Calls::ViewLootpointsRequest>();
}

void PlayerCurrencyService::HandleProductPurchased(const Configs::StoreProductConfig&)
{
    Ask<Calls::CurrencyRequest>();
}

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
        Ask<Calls::CurrencyRequest>();
}

}
