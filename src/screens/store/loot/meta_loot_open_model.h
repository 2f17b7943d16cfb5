#pragma once

#include "app/meta/meta_receive_reward_route.h"
#include "core/bus/reactive_property.h"

#include <deque>

namespace App::Client::Meta::Views::MetaLootBox
{

// The boxes that wait on the stage, and the one that lies open.
class MetaLootOpenModel
{
public:
    using MetaLoot = Api::Protocol::Message::HttpResponse::Models::MetaLoot;

    // the cards, in place of the stage
    Lib::Basis::ReactiveProperty<bool> IsUiShown;

    // Those that `rewards` holds already are there at once.
    explicit MetaLootOpenModel(const Lib::Engine::Stream<LootBox>& rewards);
    ~MetaLootOpenModel() { _rewards->Dispose(); }

    // Besides the open one. Listeners also hear of the same count again.
    const Lib::Basis::IReadOnlyReactiveProperty<int>& ItemsLeft() const { return _itemsLeft; }

    // Both give none when no box waits.
    const LootBox* NextBox() const { return _openQueue.empty() ? nullptr : &_openQueue.front(); }
    const LootBox* OpenNextBox();

    // The next drop of the open box that has a card; a battle pass and its levels have none.
    const MetaLoot* TryDequeueItem();

private:
    void AddItem(const LootBox& box);

    std::deque<LootBox> _openQueue;
    std::optional<LootBox> _currentItem;
    std::size_t _nextDrop = 0;
    Lib::Basis::IntReactiveProperty _itemsLeft{0};
    std::shared_ptr<Lib::Engine::Disposable> _rewards;
};

}
