#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/match/spawning/add_spawn_systems.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;

// It appears for 3 ticks, the preview stays for 2, and it lives for 5.
TEST(Summons, AppearServeTheirCasterAndDie)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload({{"Hoard.asset", R"({ "$type": "LootDropTable" })"},
                     {"Chest.asset", R"({ "$type": "ChestConfig", "LootDropTable": "Preloaded/Hoard" })"},
                     {"Graph.asset", R"({ "$type": "EffectConfig", "Edges": [ "start.OnStart -> summon.Start" ],
                          "Nodes": { "start": { "$type": "EffectNode" }, "summon": { "$type": "ActorSpawnNode",
                              "ActorSpawnPart": { "SpawnActorConfig": "Preloaded/Chest", "StartSpawnDuration": 0.19,
                                                  "EndSpawnDuration": 0.19, "Duration": 0.3 } } } })"}});
    const struct
    {
        const char* What;
        std::optional<int> Team;
        bool IsRequestLost;
        // for each tick: p a preview, a the actor, b both, d the actor doomed
        const char* Story;
    } cases[] = {
        {"for a team", 7, false, "-pppb!baaad"},
        {"for a caster without one", {}, false, "-pppb!baaad"},
        {"the effect has ended", 7, true, "-ppppp----"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        RecordedLog log;
        EffectBattle battle(AddSummonSystems);
        auto& entities = battle.World.EntityManager();
        ECS::Query previews = entities.MakeQuery().All<Spawn::TagActorPreview>();
        ECS::Query actors = entities.MakeQuery().All<Mob::TagChest>();
        ECS::Query sleepers = entities.MakeQuery().All<Component::Actor::ActorIdComponent, ECS::Disabled>();
        if (c.Team)
            entities.Add(battle.Caster, Teams::TeamId{*c.Team});
        auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph");
        battle.Watch(graph);
        Entity effect = battle.Start(graph);

        std::string story;
        for (int tick = 0; tick < 10; tick++)
        {
            if (tick == 2 && c.IsRequestLost)
                entities.DestroyEntity(effect);
            bool isReported = battle.Tick().contains("OnActorSpawned");
            entities.Remove<ECS::Disabled>(sleepers);
            Entity actor = actors.FindSingle();
            story += entities.Has<Stats::TagInstantDeath>(actor) ? 'd' : "-pab"[previews.Count() + 2 * actors.Count()];
            story += isReported ? "!" : "";
        }
        EXPECT_EQ(story, c.Story);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
        actors.ForEach([&](Entity actor) {
            EXPECT_EQ(entities.Get<Teams::TeamId>(actor).Id, c.Team.value_or(-1));
            EXPECT_EQ(entities.Get<Spawn::KillsOwner>(actor).Owner, battle.Caster);
            EXPECT_TRUE(entities.Get<Server::Component::Loot::LootContainer>(actor).LootDropTableId.IsEmpty());
        });
    }
}

}
