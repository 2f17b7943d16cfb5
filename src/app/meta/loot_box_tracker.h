#pragma once

#include "app/meta/meta_receive_reward_route.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/delayed_call.h"
#include "engine/loop/streams/subject.h"
#include "meta/states/inventory_state.h"
#include "meta/store/store_messages.h"

namespace App::Client::Meta
{
class MetaFacade;
}

namespace App::Client::Meta::Views::MetaLootBox
{

// from the chest on the main screen
struct OpenLootBoxSceneMessage
{};

// Opens the crates that wait in the inventory, or else buys boxes for all loot points, and tells of each as the server
// hands it over. Who subscribes later gets the earlier ones too.
class LootboxCollector final : public Lib::Engine::Disposable
{
public:
    LootboxCollector();
    ~LootboxCollector() override { Dispose(); }

    const Lib::Engine::Stream<LootBox>& Boxes() const { return _impl; }

    void Dispose() override;

private:
    static void PurchaseAllLootboxes();
    void OnPurchasedLootBox(const Mechanic::Store::Impl::Client::LootBoxPurchasedMessage& lootBox);

    Lib::Engine::ReplaySubject<LootBox> _impl;
    Lib::Basis::Unsubscriber _unsubscriber;
};

// Leads to the screen of rewards when crates wait, or when the player wants his loot boxes.
class LootBoxTracker final : public Lib::Engine::Receiver
{
public:
    explicit LootBoxTracker(MetaFacade& facade);

private:
    void ApplyState(const std::shared_ptr<States::InventoryState>& state);
    void OnRouteChanged();
    static bool HasBoxes(const States::InventoryState& state) { return state.Boxes.Count != 0; }
    void OpenBoxes();

    MetaFacade& _facade;
    bool _waitsForLoading = false;
    Lib::Engine::DelayedCall _opening;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
