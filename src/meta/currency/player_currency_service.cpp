#include "meta/currency/player_currency_service.h"

#include "meta/turn_of_day.h"
#include "net/meta/protocol/inventory_api.h"

namespace Mechanic::Currency::Impl::Client
{

using namespace Meta;
using Lib::Engine::DateTime;
using Lib::Engine::TimeSpan;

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

void PlayerCurrencyService::Dispose()
{
    AMetaService::Dispose();
    _nextDay.Cancel();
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
        // nobody can tell whether it knows the fee of a level-up that isn't answered yet
        _isAskedAnew =
            _requests.FindNewer<Calls::ItemLevelUpRequest>() || _requests.FindNewer<Calls::ClassLevelUpRequest>();
        if (!_isAskedAnew)
            TellAll(_handlers, &ICurrencyHandler::HandleState, balances->GetResult());
    }
    else if (auto* view = As<Responses::ViewLootpointsResponse>(response))
    {
        auto& cap = view->GetResult();
        TellAll(_handlers, &ICurrencyHandler::HandleLootpointCapState, cap);
        if (cap.SecondsToReset > 0)
            _nextDay.At(DateTime::UtcNow() + TimeSpan::FromSeconds(cap.SecondsToReset + AfterTurnOfDay()),
                        {this, &PlayerCurrencyService::Invalidate});
    }
    else if (auto* levelUp = As<Responses::ISoftCurrencyReducedResponse>(response))
    {
        TellAll(_handlers, &ICurrencyHandler::HandleSoftCurrencyFee, levelUp->SoftCurrencyFee());
        if (_isAskedAnew)
            Ask<Calls::CurrencyRequest>();
    }
    else if (As<Responses::ItemChangeColorOrModelResponse>(response))
        Ask<Calls::CurrencyRequest>();
}

}
