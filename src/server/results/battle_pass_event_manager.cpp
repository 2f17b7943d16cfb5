#include "server/results/battle_pass_event_manager.h"

#include "config/resources/resource_provider.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared::Configs;

BattlePassEventManager::BattlePassEventManager(std::span<const std::string> flags)
{
    auto& preloaded = Lib::Engine::Resources::ResourceProvider::Instance();
    for (auto* config : preloaded.GetResourcesWithABFlags<BattlePassEventConfig>(flags))
        if (auto* event = config->EventData.get())
            _eventStorage.GetOrAdd(typeid(*event)).push_back(event);
}

void BattlePassEventManager::Count(const Guid& player, const Event& event)
{
    auto& count = _playerEventStorage.GetOrAdd(player).GetOrAdd(&event);
    count = event.DispatchOncePerBattle() ? 1 : count + 1;
}

std::vector<BattlePassEventModel> BattlePassEventManager::GetAllOccuredEventsForPlayer(const Guid& player) const
{
    std::vector<BattlePassEventModel> occured;
    if (auto* counts = _playerEventStorage.Find(player))
        for (auto& [event, count] : *counts)
            occured.push_back({event->MetaUid(), count});
    return occured;
}

}
