/*
 * Checks what a spawn node asks for when its effect starts. Each case writes its settings into a
 * graph, starts the effect for a caster of team 7 and ticks once. It then inspects the entity that
 * carries the request: its durations, timer, actor, loot table and team.
 */
#include "battle/abilities/nodes/flow/actor_spawn_node.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/match/loot/loot_drop_components.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using Server::Component::Loot::LootContainer;

// The looks of the actor take 2 s to appear and 0.5 s more.
TEST(ActorSpawnNode, AsksForAnActorOfTheCastersTeam)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    // The times of the looks are lower bounds: an end of 0 is raised to 0.5 and one of 4 stays,
    // just as a start of 3 outlasts the 2 of the looks. A negative duration counts as 0. A drop
    // table alone gives no loot; with ActorDropsLoot it replaces the chest's own Hoard.
    struct
    {
        const char* Settings;
        float Start, End, Live;
        const char* Loot;
    } cases[] = {
        {R"("Duration": 5)", 2, 1, 5, ""},
        {R"("Duration": -5, "EndSpawnDuration": 0)", 2, 0.5f, 0, ""},
        {R"("StartSpawnDuration": 3, "EndSpawnDuration": 4, "ActorDropTable": "Preloaded/Purse")", 3, 4, 0, ""},
        {R"("ActorDropsLoot": true)", 2, 1, 0, "Hoard"},
        {R"("ActorDropsLoot": true, "ActorDropTable": "Preloaded/Purse")", 2, 1, 0, "Purse"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Settings);
        // The graph goes through Format, so its literal braces are doubled and {0} takes the
        // settings. The other assets are plain JSON.
        Preload preload({{"Looks.blueprint", R"({ "components": [ { "$type": "AppearTimes",
                              "AppearAnimationLifeTime": 2, "AppearEndBlueprintLifeTime": 0.5 } ] })"},
                         {"Hoard.asset", R"({ "$type": "LootDropTable" })"},
                         {"Purse.asset", R"({ "$type": "LootDropTable" })"},
                         {"Chest.asset", R"({ "$type": "ChestConfig", "Blueprint": "Preloaded/Looks",
                              "LootDropTable": "Preloaded/Hoard" })"},
                         {"Graph.asset", Lib::Engine::Format(R"({{ "$type": "EffectConfig",
                              "Nodes": {{ "start": {{ "$type": "EffectNode" }}, "summon": {{ "$type": "ActorSpawnNode",
                                  "ActorSpawnPart": {{ "SpawnActorConfig": "Preloaded/Chest", {0} }} }} }},
                              "Edges": [ "start.OnStart -> summon.Start" ] }})",
                                                             c.Settings)}});
        RecordedLog log;
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        // The team has to be on the caster before the effect starts, as the request is expected to
        // carry it.
        entities.Add(battle.Caster, Teams::TeamId{7});
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"));
        battle.Tick();

        ECS::Query requests = entities.MakeQuery().All<Spawn::SummonActorId, Spawn::SummonDuration, Identity>();
        auto request = requests.Single();
        auto& duration = entities.Get<Spawn::SummonDuration>(request);
        EXPECT_EQ(duration.StartSpawnDuration, c.Start);
        EXPECT_EQ(duration.EndSpawnDuration, c.End);
        EXPECT_EQ(duration.LiveDuration, c.Live);
        // The timer spans all three phases, cut down to whole frames: (2 + 1 + 5) / 0.066 is
        // 121.2, so the first case expects 121.
        EXPECT_EQ(entities.Get<Lifecycle::DeactivationTimer>(request).TotalFrames,
                  int((c.Start + c.End + c.Live) / 0.066f));
        EXPECT_EQ(entities.Get<Spawn::SummonActorId>(request).Value.Resource()->Name(), "Chest");
        // Without loot the container is still there, but its table resolves to null.
        auto* loot = entities.Get<LootContainer>(request).LootDropTableId.Resource();
        EXPECT_EQ(loot ? loot->Name() : "", c.Loot);
        EXPECT_EQ(entities.Get<Teams::TeamId>(request).Id, 7);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
    }
}

}
