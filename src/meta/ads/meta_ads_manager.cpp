#include "meta/ads/meta_ads_manager.h"

#include "core/logging/debug_logger.h"
#include "meta/inventory/inventory_messages.h"
#include "net/meta/protocol/store_api.h"

namespace Mechanic::Ads::Client
{

using namespace Meta;

MetaAdsManager::MetaAdsManager(Api::IHttpClient& metaClient, const PrivateMessageStream& privateMessageEvents,
                               IMetaHost& host)
    : AMetaService(metaClient),
      _host(host)
{
    Hear(&MetaAdsManager::OpenMegacrate);
    _unsubscriber.Add(Follow(privateMessageEvents, this, &MetaAdsManager::OnStateUpdated));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &MetaAdsManager::OnRewarded));
}

void MetaAdsManager::Invalidate()
{
    if (IsEnabled())
        Call<Calls::AdsMegacrateInfoRequest>();
}

void MetaAdsManager::OpenMegacrate(const OpenAdsMegaCrateMessage&)
{
    if (IsEnabled())
        Call<Calls::AdsMegacrateOpenRequest>();
}

void MetaAdsManager::SetState(const auto& crate)
{
    _megacrateState.SetValue(std::make_shared<States::AdsMegacrateState>(
        States::AdsMegacrateState{crate.ImpressionsCurrent, crate.ImpressionsRequired, crate.CrateMetaUid}));
}

void MetaAdsManager::OnResponse(const Response& response)
{
    if (!RequestOf<Calls::AdsMegacrateInfoRequest>(response) && !RequestOf<Calls::AdsMegacrateOpenRequest>(response))
        return;

    if (response.ErrorCode != 0)
        Lib::Engine::Logging::DebugLogger::LogError("MetaAdsManager", response.ErrorMessage);
    else if (auto* info = As<Responses::AdsMegacrateInfoResponse>(response))
        SetState(info->GetResult());
    else if (auto* opened = As<Responses::AdsMegacrateOpenResponse>(response))
    {
        ShowRewards(opened->GetResult());
        Invalidate();
    }
}

void MetaAdsManager::OnStateUpdated(const Pushes::AdsMegaCrateStateUpdatedEvent& event)
{
    if (!IsEnabled())
        return;

    SetState(event);
    _host.ShowMegacrateNotice(event.ImpressionsCurrent, event.ImpressionsRequired);
}

void MetaAdsManager::OnRewarded(const Pushes::AdsImpressionRewardEvent& event)
{
    if (IsEnabled())
        ShowRewards(event.Reward);
}

// The server has booked them already, and tells no other service.
void MetaAdsManager::ShowRewards(const std::vector<Models::MetaLoot>& drops)
{
    Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
    _host.ShowRewards(drops);
}

}
