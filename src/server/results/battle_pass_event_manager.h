#pragma once

#include "config/meta/battle_pass_event_model.h"
#include "config/meta/battle_pass_events.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <span>
#include <typeindex>
#include <vector>

namespace Mechanic::Battle::Impl::Server
{

// Counts, for each human of one battle, what the tasks of his battle pass may ask for. Whoever sees something happen
// names its kind; all authored events of that kind count, or those that his filter admits:
//
//   events.DispatchEventsForPlayer<AchievedTopNEvent>(player, [&](auto& top) { return place <= top.TopSize; });
class BattlePassEventManager
{
public:
    using Guid = Lib::Engine::Guid;

    // with the events that belong to the battle's A/B flags
    explicit BattlePassEventManager(std::span<const std::string> flags);

    template <class TEvent, class Filter>
    void DispatchEventsForPlayer(const Guid& player, const Filter& admits)
    {
        if (auto* events = _eventStorage.Find(typeid(TEvent)))
            for (auto* event : *events)
                if (admits(static_cast<const TEvent&>(*event)))
                    Count(player, *event);
    }

    template <class TEvent>
    void DispatchEventsForPlayer(const Guid& player)
    {
        DispatchEventsForPlayer<TEvent>(player, [](const TEvent&) { return true; });
    }

    // in the order in which each first happened
    std::vector<Shared::Configs::BattlePassEventModel> GetAllOccuredEventsForPlayer(const Guid& player) const;

private:
    using Event = Shared::Configs::ABattlePassEvent;

    void Count(const Guid& player, const Event& event);

    Lib::Engine::Map<std::type_index, std::vector<const Event*>> _eventStorage;
    Lib::Engine::Map<Guid, Lib::Engine::Map<const Event*, std::int32_t>> _playerEventStorage;
};

}
