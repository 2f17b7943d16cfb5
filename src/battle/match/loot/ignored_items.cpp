#include "battle/match/loot/ignored_items.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Loot::IgnoringLoot;
using Lib::Engine::Clock;

static constexpr std::uint32_t TIME_SLICES_COUNT = 4;

template <class Test>
static void RemoveIf(ECS::Buffer<IgnoringLoot>& items, const Test& test)
{
    for (int i = items.Count(); i-- > 0;)
        if (test(items[i]))
            items.RemoveAtSwapBack(i);
}

void IgnoredItems::AddIgnoringItem(ECS::EntityManager& entities, Entity actor, LootId loot, std::uint16_t level)
{
    IgnoringLoot entry{loot, level, float(Clock::Now())};
    auto& items = GetIgnoredItems(entities, actor);
    RemoveIf(items, [&](const IgnoringLoot& item) { return item == entry; });
    items.Add(entry);
}

bool IgnoredItems::IsItemIgnored(const ECS::EntityManager& entities, Entity actor, LootId loot, std::uint16_t level)
{
    return std::ranges::count(GetIgnoredItems(entities, actor), IgnoringLoot{loot, level, 0}) > 0;
}

ECS::Buffer<IgnoringLoot>& IgnoredItems::GetIgnoredItems(const ECS::EntityManager& entities, Entity actor)
{
    return entities.Get<ECS::Buffer<IgnoringLoot>>(actor);
}

void UpdateIgnoreLootSystem::OnCreate()
{
    _players = MakeQuery().All<Component::Snapshot::TagPlayer, Component::Stats::TagAlive, ECS::Buffer<IgnoringLoot>>();
}

void UpdateIgnoreLootSystem::OnUpdate()
{
    float duration = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.IgnoreFilterDuration;
    auto now = float(Clock::Now());
    auto slice = ++_frameCount % TIME_SLICES_COUNT;

    std::uint32_t index = 0;
    _players.ForEach([&](ECS::Buffer<IgnoringLoot>& items) {
        if (index++ % TIME_SLICES_COUNT == slice)
            RemoveIf(items, [&](const IgnoringLoot& item) { return duration <= now - item.DroppedAt; });
    });
}

}
