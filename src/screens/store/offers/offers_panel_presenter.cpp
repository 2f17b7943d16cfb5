#include "screens/store/offers/offers_panel_presenter.h"

#include "config/meta/offers_config.h"
#include "engine/describe/type_builder.h"
#include "engine_support/pooling/object_pool.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/store_state.h"
#include "screens/main/widgets/page_turner.h"
#include "screens/meta_access.h"
#include "screens/store/offers/offer_view.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;
using Mechanic::Store::Model::OfferStatus;
using Pooling::ObjectPool;

OfferData OfferData::Current()
{
    OfferData data;
    const auto pass = StateOf<States::BattlePassState>().Value();
    if (pass->IsPurchaseAvailable())
        data.Season = pass->Season;

    const auto state = StateOf<States::OffersState>().Value();
    for (auto& offer : state->Offers.GetOffers())
        if (offer->Status == OfferStatus::New && Deref(offer->Config).IsScrollBanner && !offer->Price.empty())
            data.Offers.push_back(offer);
    return data;
}

bool OfferData::operator==(const OfferData& other) const
{
    return Season == other.Season && Offers.size() == other.Offers.size() &&
           std::ranges::all_of(Offers, [&](auto& offer) {
               return std::ranges::any_of(other.Offers, [&](auto& its) { return *its == *offer; });
           });
}

void OffersPanelPresenter::OnCreated() { _scroll->InitComponent(); }

// The tiles' countdowns have ended with the last visit, so each visit makes new ones.
void OffersPanelPresenter::OnEnabled()
{
    _shown.reset();
    FollowState<States::OffersState>([this](auto&) { OnState(); }, _unsubscriber);
    FollowState<States::BattlePassState>([this](auto&) { OnState(); }, _unsubscriber);
}

void OffersPanelPresenter::OnDisabled() { _unsubscriber.UnsubscribeAll(); }

void OffersPanelPresenter::OnState()
{
    const auto data = OfferData::Current();
    if (_shown == data)
        return;
    _shown = data;
    Show(data);
}

void OffersPanelPresenter::Show(const OfferData& data)
{
    _scroll->ClearContent(); // its pages serve again
    std::vector<Ref<SceneNode>> pages;
    if (data.Season)
    {
        auto& page = *pages.emplace_back(&ObjectPool::Take(_battlePassPreviewBlueprint, nullptr));
        if (auto view = page.FindComponent<UI::IInitializable<Mechanic::Meta::Configs::BattlePassSeasonConfig>>())
            view->Init(*data.Season);
    }
    for (auto& offer : data.Offers)
    {
        auto& tile = ObjectPool::Take(_offerPreviewBlueprint, nullptr);
        tile.Init(offer);
        pages.emplace_back(&tile.Node());
    }

    _scroll->Node().SetActive(data.HasOffers());
    _scroll->InitContent(std::move(pages));
    if (auto turner = _scroll->Node().FindComponent<PageTurner>())
        turner->Restart();
}

void OffersPanelPresenter::Describe(TypeBuilder<OffersPanelPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_scroll, .Required = true),
        FIELD(_offerPreviewBlueprint, .Required = true),
        FIELD(_battlePassPreviewBlueprint, .Required = true),
    });
}

}
