#include "screens/store/offers/offer_view.h"

#include "config/meta/battle_pass_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"
#include "telemetry/client/stat_event_behaviours.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;

void OfferView::OnStarted() { _button->OnClick().Add({this, &OfferView::ShowOfferBanner}); }

void OfferView::Init(const std::shared_ptr<Offer>& offer)
{
    _offer = offer;
    SetupOfferComponents(Node(), *offer);
    _timerComponent->OnTimerComplete = {this, &OfferView::OnTimeOver};
    _timerComponent->Setup(*offer);
}

void OfferView::OnTimeOver()
{
    PublishMessage<Mechanic::Store::Impl::Client::OfferExpiredMessage>({Deref(_offer).OfferId});
}

void OfferView::ShowOfferBanner()
{
    PublishMessage<ShowOfferBannerMessage>(
        {_offer, App::Statistics::Client::ButtonExtensions::GetReasonForAnalytics(*_button)});
}

void BattlePassOfferView::Init(const Mechanic::Meta::Configs::BattlePassSeasonConfig& season)
{
    switch (_bannerType)
    {
    case BannerTypeEnum::OfferPanel:
        return _bannerImage->SetSprite(season.OfferPanelSprite);
    case BannerTypeEnum::Store:
        return _bannerImage->SetSprite(season.StoreBannerSprite);
    }
    throw OutOfRangeError("There is no such banner of the pass.", "_bannerType");
}

void OfferView::Describe(TypeBuilder<OfferView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_timerComponent, .Required = true), FIELD(_button, .Required = true)});
}

void Describe(EnumBuilder<BattlePassOfferView::BannerTypeEnum>& values)
{
    values.Define({VALUE(OfferPanel), VALUE(Store)});
}

void BattlePassOfferView::Describe(TypeBuilder<BattlePassOfferView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_bannerType), FIELD(_bannerImage, .Required = true)});
}

}
