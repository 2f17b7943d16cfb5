#include "app/meta/loot_box_tracker.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_property_extensions.h"
#include "meta/states/league_state.h"
#include "meta/states/orders_state.h"
#include "net/meta/protocol/store_api.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Basis;
using namespace Mechanic::Store::Impl::Client;
namespace Calls = Api::Protocol::Message::HttpCalls;

template <class TRoute>
static bool IsCurrentRoute(const MetaFacade& facade)
{
    return dynamic_cast<TRoute*>(facade.Router.CurrentRoute().Value().get());
}

// -- the boxes

LootboxCollector::LootboxCollector()
{
    SubscribeWith<LootBoxPurchasedMessage>(
        MessagePubSub::Instance(), [this](auto& lootBox) { Add(lootBox); }, _unsubscriber);
}

void LootboxCollector::Dispose()
{
    _unsubscriber.UnsubscribeAll();
    _impl.Complete();
}

void LootboxCollector::Add(const LootBoxPurchasedMessage& lootBox)
{
    _impl.Push({lootBox.Drops, lootBox.MetaUid, lootBox.LootBoxWithPlayerClass() || lootBox.Drops.empty()});
}

// -- the way to them

LootBoxTracker::LootBoxTracker(MetaFacade& facade) : _facade(facade)
{
    auto onInventory = [this](auto& state) {
        if (std::exchange(_inventory, state->Inventory.get()) != state->Inventory.get())
            _failures.clear();
        GoOnLater();
    };
    SubscribeWith(facade.GetStateProperty<States::InventoryState>(), onInventory, _unsubscriber);
    SubscribeWith(facade.Router.CurrentRoute(), [this](auto&) { GoOnLater(); }, _unsubscriber);
    // the next crate of a kind waits for the end of the one before
    SubscribeWith(facade.GetStateProperty<States::OrdersState>(), [this](auto&) { GoOnLater(); }, _unsubscriber);

    auto& bus = MessagePubSub::Instance();
    SubscribeWith<OpenLootBoxSceneMessage>(bus, [this](auto&) { OnChestTapped(); }, _unsubscriber);
    SubscribeWith<LootBoxPurchasedMessage>(bus, {this, &LootBoxTracker::OnLoot}, _unsubscriber);

    // the login may have been faster than the scene
    GoOnLater();
}

void LootBoxTracker::Show(std::shared_ptr<Routes::MetaReceiveRewardRoute> rewards)
{
    _waiting.push_back(std::move(rewards));
    GoOnLater();
}

void LootBoxTracker::OnLoot(const LootBoxPurchasedMessage& lootBox)
{
    if (lootBox.Drops.empty())
        _failures[lootBox.MetaUid] += lootBox.WasSilent ? MOST_FAILURES : 1; // that took long enough
    else if (!IsCollecting())
    {
        _late.push_back(lootBox);
        GoOnLater();
    }
}

void LootBoxTracker::OnChestTapped()
{
    // those that are still being bought are shown when they come
    if (IsCurrentRoute<Routes::MetaReceiveRewardRoute>(_facade) ||
        _facade.GetStateProperty<States::OrdersState>().Value()->Has<Calls::PurchaseLootBoxRequest>())
        return;

    _failures.clear();
    const bool hasCrates = !ClosedCrates().empty();
    CollectBoxes();
    if (!hasCrates)
        MessagePubSub::Instance().Publish<PurchaseAllLootBoxesMessage>(
            {_facade.GetStateProperty<States::LeagueState>().Value()->GlobalState().CurrentLeague});
}

void LootBoxTracker::GoOn()
{
    if (IsCurrentRoute<Routes::MetaLoadingRoute>(_facade) || IsCurrentRoute<Routes::MetaReceiveRewardRoute>(_facade))
        return;

    if (!_waiting.empty())
    {
        auto next = std::move(_waiting.front());
        _waiting.pop_front();
        _facade.Router.GoTo(std::move(next));
    }
    else if (!_late.empty() || !ClosedCrates().empty())
        CollectBoxes();
}

std::vector<std::string> LootBoxTracker::ClosedCrates()
{
    const auto orders = _facade.GetStateProperty<States::OrdersState>().Value();
    std::vector<std::string> closed;
    for (auto& [crate, count] : _facade.GetStateProperty<States::InventoryState>().Value()->Boxes.CrateNameToCount)
        if (count != 0 && _failures[crate] < MOST_FAILURES &&
            !orders->Has<Calls::OpenCrateRequest>([&](auto& order) { return order.CrateMetaUid == crate; }))
            closed.push_back(crate);
    return closed;
}

bool LootBoxTracker::IsCollecting() const
{
    const auto shown = std::dynamic_pointer_cast<Routes::MetaReceiveRewardRoute>(_facade.Router.CurrentRoute().Value());
    return shown && std::dynamic_pointer_cast<LootboxCollector>(shown->Source);
}

void LootBoxTracker::CollectBoxes()
{
    const auto boxes = std::make_shared<LootboxCollector>();
    for (auto& box : std::exchange(_late, {}))
        boxes->Add(box);

    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = boxes->Boxes();
    route->Source = boxes;
    _facade.Router.GoTo(route);

    for (auto& crate : ClosedCrates())
        MessagePubSub::Instance().Publish<OpenCrateMessage>({crate});
}

}
