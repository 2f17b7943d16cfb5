/*
 * Creates the one entity that holds a world's battle-wide data, with more components on the server
 * than on the client.
 */
#include "battle/foundation/factory/static_data.h"

#include "battle/foundation/lifetime/timer.h"

namespace Mechanic::Battle::Impl::Shared
{

void CreateServerStaticData(ECS::EntityManager& entityManager, const ServerGlobalSettingsComponent& settings,
                            BattleRandomSeed seed)
{
    // BattleStatus, ServerTime and NextPlayerId get no value here. UpdateServerTimeSystem later
    // writes ServerTime as a singleton.
    auto types = ECS::Archetype::Of<TagServerStaticData, ServerGlobalSettingsComponent, BattleRandomSeed, BattleStatus,
                                    Component::Timer::ServerTime, NextPlayerId>();
    auto data = entityManager.CreateEntity(types);
    entityManager.Set(data, settings);
    entityManager.Set(data, seed);
}

void CreateClientStaticData(ECS::EntityManager& entityManager, const ClientGlobalSettingsComponent& settings)
{
    entityManager.Add(entityManager.CreateEntity(), settings);
}

}
