#include "meta/currency/player_currency_service.h"

#include "net/meta/protocol/inventory_api.h"

namespace Mechanic::Currency::Impl::Client
{

using namespace Meta;

PlayerCurrencyService::PlayerCurrencyService(Requests& requests, std::vector<ICurrencyHandler*> handlers)
    : AMetaService(requests),
      _handlers(std::move(handlers))
{
    Hear<RequestCurrencyMessage>([this](auto&) { Invalidate(); });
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

void PlayerCurrencyService::HandleLootBoxPurchased() { Ask<Calls::ViewLootpointsRequest>(); }

void PlayerCurrencyService::OnResponse(const Response& response)
{
    if (auto* balances = As<Responses::CurrencyResponse>(response))
    {
        // it may have passed the answer to a level-up that the server has done
        _mayKnowFee =
            _requests.FindNewer<Calls::ItemLevelUpRequest>() || _requests.FindNewer<Calls::ClassLevelUpRequest>();
        TellAll(_handlers, &ICurrencyHandler::HandleState, balances->GetResult());
    }
    else if (auto* cap = As<Responses::ViewLootpointsResponse>(response))
        TellAll(_handlers, &ICurrencyHandler::HandleLootpointCapState, cap->GetResult());
    else if (auto* levelUp = As<Responses::ISoftCurrencyReducedResponse>(response); levelUp && !_mayKnowFee)
        TellAll(_handlers, &ICurrencyHandler::HandleSoftCurrencyFee, levelUp->SoftCurrencyFee());
    else if (levelUp || As<Responses::ItemChangeColorOrModelResponse>(response))
        Ask<Calls::CurrencyRequest>();
}

}
