#include "meta/ads/meta_ads_manager.h"

#include "meta/inventory/inventory_messages.h"
#include "net/meta/protocol/store_api.h"

namespace Mechanic::Ads::Client
{

using namespace Meta;

MetaAdsManager::MetaAdsManager(Meta::Requests& requests, const PrivateMessageStream& privateMessageEvents)
    : AMetaService(requests)
{
    Hear(&MetaAdsManager::OpenMegacrate);
    AddTo(Host().Features().FeaturesUpdated().Add({this, &MetaAdsManager::OnFeaturesUpdated}), _unsubscriber);
    _unsubscriber.Add(Follow(privateMessageEvents, this, &MetaAdsManager::OnStateUpdated));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &MetaAdsManager::OnRewarded));
}

void MetaAdsManager::Invalidate()
{
    if (IsEnabled())
        Ask<Calls::AdsMegacrateInfoRequest>();
}

// The token of the first login comes before the account's flags: without them nothing was asked.
void MetaAdsManager::OnFeaturesUpdated()
{
    if (_megacrateState->ImpressionsRequired == 0)
        Invalidate();
}

void MetaAdsManager::OpenMegacrate(const OpenAdsMegaCrateMessage&)
{
    if (IsEnabled())
        Order<Calls::AdsMegacrateOpenRequest>();
}

void MetaAdsManager::SetState(const auto& crate)
{
    _megacrateState.SetValue(std::make_shared<States::AdsMegacrateState>(
        States::AdsMegacrateState{crate.ImpressionsCurrent, crate.ImpressionsRequired, crate.CrateMetaUid}));
}

void MetaAdsManager::OnResponse(const Response& response)
{
    if (auto* info = As<Responses::AdsMegacrateInfoResponse>(response))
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
    Host().ShowMegacrateNotice(event.ImpressionsCurrent, event.ImpressionsRequired);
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
    Host().ShowRewards(drops);
}

}
