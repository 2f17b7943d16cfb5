#pragma once

#include "meta/store/offer.h"
#include "screens/main/widgets/scroll_snap_rect.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class BattlePassSeasonConfig;
}

namespace App::Client::Meta::Views::Offers
{

class OfferView;

// What the main screen offers: the pass while it can be bought, then the offers that are meant for the main screen.
struct OfferData
{
    const Mechanic::Meta::Configs::BattlePassSeasonConfig* Season = nullptr; // none when the pass can't be bought
    std::vector<std::shared_ptr<Mechanic::Store::Model::Offer>> Offers;

    static OfferData Current();

    bool HasOffers() const { return Season || !Offers.empty(); }

    // Equal lists hold the same offers, in any order.
    bool operator==(const OfferData& other) const;
};

// A page for each of them, on the pager of its node. Without any the pager is hidden.
class OffersPanelPresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<OffersPanelPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnState();
    void Show(const OfferData& data);

    Ref<ScrollSnapRect> _scroll;
    Ref<OfferView> _offerPreviewBlueprint;
    Ref<SceneNode> _battlePassPreviewBlueprint; // may take the season

    std::optional<OfferData> _shown;
    Unsubscriber _unsubscriber;
};

}
