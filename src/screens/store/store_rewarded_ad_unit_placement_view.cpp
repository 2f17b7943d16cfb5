#include "screens/store/store_rewarded_ad_unit_placement_view.h"

#include "core/bus/message_pub_sub.h"
#include "engine/describe/type_builder.h"
#include "meta/ads/ads_messages.h"

namespace Mechanic::Ads::Client
{

using Lib::Basis::MessagePubSub;

void StoreRewardedAdUnitPlacementView::Init(const Meta::Configs::StoreAdPlacementData& placementData)
{
    _config = &*placementData.PlacementConfig;

    const auto amount = _config->IsCurrencyOnly();
    _currencyTextSwitcher.Init(amount.has_value());
    _currencyBackgroundSwitcher.Init(amount.has_value());
    if (amount)
        _currencyAmountText.Init(*amount);
    else
        _titleText.Init(placementData.TitleLocalizationKey);

    _image.Init(placementData.Icon);
    _button.Init({this, &StoreRewardedAdUnitPlacementView::Show});
    MessagePubSub::Instance().Publish<AppLovinRegisterAdUnitMessage>({_config->AdUnitId()});
}

void StoreRewardedAdUnitPlacementView::Show()
{
    auto& config = Lib::Engine::Deref(_config);
    MessagePubSub::Instance().Publish<AppLovinEnqueueAdPlacementToShow>({config.AdUnitId(), config.MetaUid});
}

void StoreRewardedAdUnitPlacementView::Describe(Lib::Engine::TypeBuilder<StoreRewardedAdUnitPlacementView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_image),
        FIELD(_button),
        FIELD(_currencyTextSwitcher),
        FIELD(_currencyBackgroundSwitcher),
        FIELD(_currencyAmountText),
        FIELD(_titleText),
    });
}

}
