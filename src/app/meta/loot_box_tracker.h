#pragma once

#include "app/meta/meta_receive_reward_route.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/delayed_call.h"
#include "engine/loop/streams/subject.h"
#include "meta/states/inventory_state.h"
#include "meta/store/store_messages.h"

#include <deque>
#include <map>

namespace App::Client::Meta
{
class MetaFacade;
}

namespace App::Client::Meta::Views::MetaLootBox
{

// from the chest on the main screen
struct OpenLootBoxSceneMessage
{};

// Tells of each box as the server hands it over. Who subscribes later gets the earlier ones too.
class LootboxCollector final : public Lib::Engine::Disposable
{
public:
    LootboxCollector();
    ~LootboxCollector() override { Dispose(); }

    const Lib::Engine::Stream<LootBox>& Boxes() const { return _impl; }
    void Add(const Mechanic::Store::Impl::Client::LootBoxPurchasedMessage& lootBox);

    void Dispose() override;

private:
    Lib::Engine::ReplaySubject<LootBox> _impl;
    Lib::Basis::Unsubscriber _unsubscriber;
};

// Leads to the screen of rewards, for one after the other: what others hand in, crates that wait in the inventory, and
// loot boxes when the player wants them.
//
// - The loading has its own way on, which may lead over the result of a battle. Rewards wait for its end.
// - A crate that is being opened is left alone. One that could not be opened is tried once more, unless the server was
//   silent all the time, and then waits for another inventory or a tap.
// - What arrives after its screen was left gets another one.
class LootBoxTracker final : public Lib::Engine::Receiver
{
public:
    static constexpr int MOST_FAILURES = 2;

    explicit LootBoxTracker(MetaFacade& facade);

    void Show(std::shared_ptr<Routes::MetaReceiveRewardRoute> rewards);

    // The current route is only passed if the next frame leads on to rewards.
    bool MayLeadOn() const { return _next.IsDue(); }

private:
    void OnLoot(const Mechanic::Store::Impl::Client::LootBoxPurchasedMessage& lootBox);
    void OnChestTapped();
    void GoOnLater() { _next.After(0, {this, &LootBoxTracker::GoOn}); }
    void GoOn();
    std::vector<std::string> ClosedCrates();
    bool IsCollecting() const;
    void CollectBoxes();

    MetaFacade& _facade;
    std::deque<std::shared_ptr<Routes::MetaReceiveRewardRoute>> _waiting;
    std::vector<Mechanic::Store::Impl::Client::LootBoxPurchasedMessage> _late;
    std::map<std::string, int> _failures; // of this inventory's crates
    const void* _inventory = nullptr;
    Lib::Engine::DelayedCall _next;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
