#include "battle/match/loot/loot_collection_handler.h"

#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/match/loot/loot_registry.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void LootCollectionHandler::CollectLoot(const Lib::Engine::Guid& playerId, std::uint32_t lootId)
{
    using namespace Events::Impl::Server;

    if (!_lootRegistry.ContainsKey(lootId))
        return;
    Events::Payload::LootExchangeEvent request{
        .LootIdentity = lootId, .Actor = _players.At(playerId).Entity, .IsForceApply = true, .IsManualChoice = true};
    EventComponentSystem::CreateEvent(EntityManager(), request, EventClientImportance::NotImportant);
}

}
