#include "tests/battle/foundation/replication/packets.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/stats/player_config.h"

#include <gtest/gtest.h>

using namespace Lib::Engine::ECS;
using namespace Lib::Engine::ECS::Serialization::Tests;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;

namespace
{

Entity MakeOwnFighter(EntityManager& entities)
{
    if (!entities.FindSingleton<NextPlayerId>())
        CreateServerStaticData(entities, {}, {});
    Configs::PlayerConfig config;
    auto fighter =
        CreateHumanPlayerSubjectAtPosition(entities, config, config.Stats, Component::Identity(1), {0, 0}, 1).Entity;
    entities.Add<Snapshot::TagMainPlayer>(fighter);
    entities.Add<Stats::InRealWorld>(fighter);
    return fighter;
}

Entity MakeLoot(EntityManager& entities)
{
    return entities.CreateEntity(Archetype::Of<Component::Identity, Space::TransformComponent, Loot::LootComponent>());
}

Entity MakeDeathZone(EntityManager& entities)
{
    return entities.CreateEntity(Archetype::Of<Component::Identity, DeathZone::DeathZone>());
}

}

// What each object costs in every snapshot. It changes when the wrong components go out.
TEST(RecordSizes, StayAsTheyAre)
{
    struct
    {
        const char* What;
        Entity (*Make)(EntityManager& entities);
        std::size_t Bytes;
    } cases[] = {
        {"own fighter", MakeOwnFighter, 132},
        {"loot", MakeLoot, 25},
        {"death zone", MakeDeathZone, 34},
    };
    for (auto& c : cases)
    {
        // a second one of its kind adds its record and nothing else
        std::size_t sizes[2];
        for (int count : {1, 2})
        {
            Server server(ReplicatedBattleTypes());
            for (int i = 0; i < count; ++i)
                server.Packets.AddEntity(c.Make(server.Entities));
            sizes[count - 1] = server.Packets.TryTakeSnapshot().value().size();
        }
        EXPECT_EQ(sizes[1] - sizes[0], c.Bytes) << c.What;
    }
}
