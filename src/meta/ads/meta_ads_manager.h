#pragma once

#include "meta/a_meta_service.h"
#include "meta/ads/ads_messages.h"
#include "meta/pushes.h"
#include "meta/states/ads_megacrate_state.h"
#include "net/meta/protocol/private_message_events.h"

namespace Mechanic::Ads::Client
{

// What the meta server grants for watched ads: each one's reward, and the crate that they fill. For an account without
// ads it asks nothing and ignores the pushes.
class MetaAdsManager final : public Meta::AMetaService
{
public:
    MetaAdsManager(Meta::Requests& requests, const Meta::PrivateMessageStream& privateMessageEvents);

    const Meta::StateProperty<Meta::States::AdsMegacrateState>& MegacrateState() const { return _megacrateState; }

    void Invalidate() override;

private:
    void OnResponse(const Meta::Response& response) override;

    bool IsEnabled() const { return Host().Features().RewardedAdsEnabled(); }
    void OnFeaturesUpdated();
    void OpenMegacrate(const OpenAdsMegaCrateMessage&);
    void SetState(const auto& crate);
    void OnStateUpdated(const Meta::Pushes::AdsMegaCrateStateUpdatedEvent& event);
    void OnRewarded(const Meta::Pushes::AdsImpressionRewardEvent& event);
    void ShowRewards(const std::vector<Meta::Models::MetaLoot>& drops);

    Meta::OwnedState<Meta::States::AdsMegacrateState> _megacrateState;
};

}
