#include "screens/store/loot/meta_loot_open_model.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using Api::Protocol::Message::HttpResponse::Models::LootItemType;

MetaLootOpenModel::MetaLootOpenModel(const Lib::Engine::Stream<LootBox>& rewards)
    : _rewards(rewards.Subscribe([this](const LootBox& box) { AddItem(box); }))
{}

void MetaLootOpenModel::AddItem(const LootBox& box)
{
    _openQueue.push_back(box);
    _itemsLeft.SetValue(static_cast<int>(_openQueue.size()));
}

const LootBox* MetaLootOpenModel::OpenNextBox()
{
    _currentItem.reset();
    _nextDrop = 0;
    if (_openQueue.empty())
        return nullptr;
    _currentItem = std::move(_openQueue.front());
    _openQueue.pop_front();
    _itemsLeft.SetValue(static_cast<int>(_openQueue.size()));
    return &*_currentItem;
}

const MetaLootOpenModel::MetaLoot* MetaLootOpenModel::TryDequeueItem()
{
    while (_currentItem && _nextDrop < _currentItem->Drops.size())
    {
        auto& drop = _currentItem->Drops[_nextDrop++];
        if (drop.Type != LootItemType::BattlePass && drop.Type != LootItemType::BattlePassLevels)
            return &drop;
    }
    return nullptr;
}

}
