/*
 * Runs the authored resources through the battle code. One test creates entities from the actor
 * and loot configs, sends each from a server to a client as a snapshot and compares the serialised
 * components of both; the other lets the death zone's effects hurt a fresh victim per stage. The
 * fixture loads the content for both and ends the preload afterwards, and its log recorder shows
 * whether anything but plain log lines was written.
 */
#include "battle/actors/summon_actor_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_loot.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/death_zone_config.h"
#include "start_up.h"
#include "tests/support/authored_content.h"
#include "tests/support/effect_battle.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using namespace Lib::Engine::ECS::Serialization;
using Component::IdentityFabric;
using Lib::Engine::ECS::EntityManager;
using Lib::Engine::Resources::ResourceProvider;

namespace
{

class MatchContent : public testing::Test
{
protected:
    MatchContent()
    {
        StartProgram(0, nullptr);
        StartAuthoredContent();
        // ASSERT_TRUE can't stand in a constructor, so a failed load is reported and the test goes
        // on.
        EXPECT_TRUE(LoadGameConfigs());
    }
    ~MatchContent() override { Preload::End(); }

    // Made before the constructor's body runs, so it is already there while the content loads.
    RecordedLog _log;
};

// Every replicated component of an entity by its name, with its bytes.
using State = std::map<std::string, Tests::Packet>;

State StateOf(const EntityManager& entities, Entity entity)
{
    State state;
    for (auto& type : ReplicatedBattleTypes().All())
        if (entities.Has(entity, type.Type))
        {
            Lib::Engine::Streams::NativeBitOutputStream stream(1000);
            if (type.Serialize)
                type.Serialize(entities.Get(entity, type.Type), stream);
            // A type without a serialiser still gets an entry, with nothing written to it, so a
            // component that is lost on the way shows even when it has no data.
            state[type.Name] = stream.ToArrayAndFlush();
        }
    return state;
}

}

// What people author reaches the players as it is.
TEST_F(MatchContent, IsReadBackAsItWasSent)
{
    auto& resources = ResourceProvider::Instance();

    Tests::Server server(ReplicatedBattleTypes());
    Tests::Client client(ReplicatedBattleTypes());
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
    auto expectSame = [&](Entity entity) {
        server.Packets.AddEntity(entity);
        auto read = client.Read(server.Packets.TryTakeSnapshot().value());
        // Without this the next snapshot would hold this entity again, and just one is expected
        // below.
        server.Packets.Clear();
        // Leaves only the lambda, so the loops go on with the next config.
        ASSERT_EQ(read.size(), 1u);
        EXPECT_EQ(StateOf(client.Entities, read.front()), StateOf(server.Entities, entity));
    };

    int count = 0;
    for (auto* actor : resources.Resources<Actor::ActorConfig>())
    {
        SCOPED_TRACE(actor->Name());
        expectSame(CreateActorAtPosition(server.Entities, identities, {3.25f, 4.5f}, 1, *actor));
        if (auto* summon = dynamic_cast<Actor::ASummonActorConfig*>(actor))
            expectSame(CreateActorPreviewAtPosition(server.Entities, identities, {3.25f, 4.5f}, 1, *summon));
        ++count;
    }
    for (auto* loot : resources.Resources<LootConfig>())
    {
        SCOPED_TRACE(loot->Name());
        auto id = ResourceId<LootConfig>::GetId(loot);
        expectSame(CreateStaticLoot(server.Entities, identities, id, {3.25f, 0, 4.5f}, 1, 2).Entity);
        expectSame(CreateLoot(server.Entities, identities, {.LootConfigId = id, .Position = {3.25f, 4.5f}}).Entity);
        ++count;
    }
    // With no resources found, the loops above would pass without a single check.
    EXPECT_GT(count, 40);

    for (auto& line : _log.Lines())
        EXPECT_TRUE(line.starts_with("Log: ")) << line;
}

// Nobody has cast it. It harms a player once, and no less in later stages.
TEST_F(MatchContent, HurtsWhoIsInTheDeathZone)
{
    using namespace Component::Stats;
    Graph::Testing::EffectBattle battle;
    auto& entities = battle.World.EntityManager();
    IdentityFabric identities(1);

    // Starts at 1 so that the first stage must hurt at all, then takes on each stage's harm: 50,
    // 50, 80 would pass, 80 and then 50 would not.
    int least = 1;
    for (auto& stage : Configs::GameConfigProvider::Instance().GetGameConfig().DeathZone->StableStages)
    {
        auto victim = battle.CreateActor();
        entities.Add(victim, Health{1000});
        entities.Add(victim, HealthMax{{.BaseValue = 1000, .Value = 1000, .MaxValue = 1000, .MinValue = 1}});
        CreateEffect(entities, identities,
                     {.EffectConfig = stage._effectConfig.Id(),
                      .Aim = victim,
                      .Subject = entities.Get<Component::Identity>(victim).CreateSubject(victim)});
        battle.Tick();
        int harm = 1000 - entities.Get<Health>(victim).Value;
        EXPECT_GE(harm, least);
        least = harm;
        // Ten more ticks may neither take more health nor give any back.
        for (int i = 0; i < 10; ++i)
            battle.Tick();
        EXPECT_EQ(entities.Get<Health>(victim).Value, 1000 - harm);
    }
}
