#pragma once

#include "screens/store/offers/offer_timer_component.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class BattlePassSeasonConfig;
}

namespace App::Client::Meta::Views::Offers
{

// A tile asks for the banner of its offer.
struct ShowOfferBannerMessage
{
    std::shared_ptr<Offer> Offer;
    std::string Reason; // for statistics
};

// The tile of an offer, in the shop and on the main screen. When the offer's time is over it says so, and whoever made
// the tile takes it away.
class OfferView final : public SceneBehaviour
{
public:
    void Init(const std::shared_ptr<Offer>& offer);
    void ShowOfferBanner();

    static void Describe(TypeBuilder<OfferView>& type);

private:
    void OnStarted() override;
    void OnTimeOver();

    Ref<OfferTimerComponent> _timerComponent;
    Ref<Button> _button;

    std::shared_ptr<Offer> _offer;
};

// The season's picture, in the shop and on the main screen.
class BattlePassOfferView final : public SceneBehaviour,
                                  public UI::IInitializable<Mechanic::Meta::Configs::BattlePassSeasonConfig>
{
public:
    enum class BannerTypeEnum : std::int32_t
    {
        OfferPanel = 0,
        Store = 1,
    };

    void Init(const Mechanic::Meta::Configs::BattlePassSeasonConfig& season) override;

    static void Describe(TypeBuilder<BattlePassOfferView>& type);

private:
    BannerTypeEnum _bannerType = BannerTypeEnum::OfferPanel;
    Ref<Image> _bannerImage;
};
void Describe(Lib::Engine::EnumBuilder<BattlePassOfferView::BannerTypeEnum>& values);

}
