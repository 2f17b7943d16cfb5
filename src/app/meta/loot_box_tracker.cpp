#include "app/meta/loot_box_tracker.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_property_extensions.h"
#include "meta/states/league_state.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Basis;
using namespace Mechanic::Store::Impl::Client;

template <class TRoute>
static bool IsCurrentRoute(const MetaFacade& facade)
{
    return dynamic_cast<TRoute*>(facade.Router.CurrentRoute().Value().get());
}

// -- the boxes

LootboxCollector::LootboxCollector()
{
    SubscribeWith<LootBoxPurchasedMessage>(
        MessagePubSub::Instance(), [this](auto& lootBox) { OnPurchasedLootBox(lootBox); }, _unsubscriber);
    PurchaseAllLootboxes();
}

void LootboxCollector::Dispose()
{
    _unsubscriber.UnsubscribeAll();
    _impl.Complete();
}

void LootboxCollector::PurchaseAllLootboxes()
{
    auto& bus = MessagePubSub::Instance();
    auto& facade = MetaFacade::Current();

    // an answer may change the boxes meanwhile
    const auto boxes = facade.GetStateProperty<States::InventoryState>().Value()->Boxes;
    if (boxes.Count == 0)
        return bus.Publish<PurchaseAllLootBoxesMessage>(
            {facade.GetStateProperty<States::LeagueState>().Value()->GlobalState().CurrentLeague});

    for (auto& [crate, count] : boxes.CrateNameToCount)
        if (count != 0)
            bus.Publish<OpenCrateMessage>({crate});
}

void LootboxCollector::OnPurchasedLootBox(const LootBoxPurchasedMessage& lootBox)
{
    _impl.Push({lootBox.Drops, lootBox.MetaUid, lootBox.LootBoxWithPlayerClass() || lootBox.Drops.empty()});
}

// -- the way to them

LootBoxTracker::LootBoxTracker(MetaFacade& facade) : _facade(facade)
{
    SubscribeWith(facade.GetStateProperty<States::InventoryState>(), {this, &LootBoxTracker::ApplyState},
                  _unsubscriber);
    SubscribeWith(facade.Router.CurrentRoute(), [this](auto&) { OnRouteChanged(); }, _unsubscriber);
    SubscribeWith<OpenLootBoxSceneMessage>(MessagePubSub::Instance(), [this](auto&) { OpenBoxes(); }, _unsubscriber);
}

void LootBoxTracker::ApplyState(const std::shared_ptr<States::InventoryState>& state)
{
    if (!HasBoxes(*state))
        return;

    // the loading has its own way on, which may lead over the result of a battle
    if (IsCurrentRoute<Routes::MetaLoadingRoute>(_facade))
        _waitsForLoading = true;
    else
        OpenBoxes();
}

// The first screen is entered within this call, so the way back to it isn't there yet.
void LootBoxTracker::OnRouteChanged()
{
    if (!IsCurrentRoute<Routes::MetaLoadingRoute>(_facade) && std::exchange(_waitsForLoading, false))
        _opening.After(0, [this] { ApplyState(_facade.GetStateProperty<States::InventoryState>().Value()); });
}

void LootBoxTracker::OpenBoxes()
{
    if (IsCurrentRoute<Routes::MetaReceiveRewardRoute>(_facade))
        return;
    const auto boxes = std::make_shared<LootboxCollector>();
    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = boxes->Boxes();
    route->Source = boxes;
    _facade.Router.GoTo(route);
}

}
