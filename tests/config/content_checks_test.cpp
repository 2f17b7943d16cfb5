#include "engine/assets/content_build.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

TEST(ConfigChecks, NameTheFilesOfVariantsThatNobodyCanGet)
{
    Preload::AddTypes<>();
    constexpr const char* scenario = R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })";
    const std::map<std::string, std::string> sound{
        {"Preloaded/Flags/A.asset", R"({ "$type": "FlagConfig" })"},
        {"Preloaded/Map.asset",
         R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "$nested": { "Lake": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })"},
        {"Preloaded/Map#A.asset",
         R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "$nested": { "Lake#A": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })"},
    };
    struct
    {
        const char *File, *Text;
        std::vector<std::string> Faults;
    } cases[] = {
        {"Map.asset", sound.at("Preloaded/Map.asset").c_str(), {}},
        {"Sea#A.asset", scenario, {"Preloaded/Sea#A.asset: expected a default config at Preloaded/Sea, found none"}},
        {"Map#B.asset", scenario, {"Preloaded/Map#B.asset: expected a flag that has a FlagConfig, found B"}},
        {"Map#A.asset",
         R"({ "$type": "GameModeConfig" })",
         {"Preloaded/Map#A.asset: expected the class of its default, ScenarioConfig, found GameModeConfig"}},
        {"Map#A.asset",
         R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig",
              "$nested": { "Lake": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" }, "Lake#A": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })",
         {"Preloaded/Map#A.asset: $nested.Lake#A: expected one variant of Lake for the flag, found a second one"}},
        {"Seamap.asset",
         R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "$nested": { "map": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })",
         {"Preloaded/Seamap.asset: $nested.map: expected a name that the file's name does not end with, found map"}},
        {"Flags/B.asset",
         R"({ "$type": "FlagConfig", "Tags": "Battle|BattleSoft" })",
         {"Preloaded/Flags/B.asset: Tags: expected Battle or BattleSoft, found both"}},
    };
    for (auto& c : cases)
    {
        MemoryFolder source(sound), build;
        source.Files[std::string("Preloaded/") + c.File] = c.Text;
        EXPECT_EQ(BuildContent(source, build).Faults, c.Faults);
    }
}

TEST(ConfigChecks, NameWhatCannotWork)
{
    Preload::AddTypes<>();
    struct
    {
        const char *Text, *Fault;
    } cases[] = {
        {R"({ "$type": "GameConfig" })", "PlayerConfig.Stats.Min.HealthCap: expected at least 1, found 0"},
        {R"({ "$type": "GameConfig",
              "PlayerConfig": { "Stats": { "Min": { "HealthCap": 1, "Soak": 0.5 }, "Max": { "HealthCap": 9 } } } })",
         "PlayerConfig.Stats: expected a minimum of Soak of at most 0, found 0.5"},
        {R"({ "$type": "GameConfig", "PlayerConfig": { "Stats": { "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 9 } } },
              "$nested": { "Spare": { "$type": "GameConfig",
                  "PlayerConfig": { "Stats": { "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 9 } } } } } })",
         "$nested.Spare: expected a single GameConfig without an A/B flag, found a second one beside New"},
        {R"({ "$type": "PlayerClassConfig", "_skills": [null, null, null], "_statsPerLevel": [{}] })",
         "_skills: expected three cards, found 0"},
        {R"({ "$type": "StartClassesConfig" })",
         "expected three kits with a class and items for head, body and legs, found less"},
        {R"({ "$type": "RingItemConfig" })", "_levels: expected at least one level, found none"},
        {R"({ "$type": "ItemColorConfig", "_metaUid": "red",
              "$nested": { "Rose": { "$type": "ItemColorConfig", "_metaUid": "red" } } })",
         "$nested.Rose._metaUid: expected an id of its own, found red as New"},
        {R"({ "$type": "LegsItemModelConfig", "MaleAttachmentReference": "Boots" })",
         "expected all four attachment references, found less"},
        {R"({ "$type": "LootDropTable", "_groups": [[{ "Weight": 1, "MinCount": 3, "MaxCount": 2 }]] })",
         "_groups[0][0]: expected MinCount up to MaxCount 2, found 3"},
        {R"({ "$type": "LootDropTable", "_alwaysDrops": [{ "Item": "Preloaded/New" }] })",
         "_alwaysDrops[0]: expected nothing that holds this table, found a table that does"},
        {R"({ "$type": "GameConfig",
              "PlayerConfig": { "Stats": { "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 9, "CritChance": 1 } } },
              "$nested": { "Ring": { "$type": "RingItemConfig",
                  "_levels": [{ "CriticalChanceModifier": { "Absolute": 5 } }] } } })",
         "$nested.Ring._levels[0]: expected CriticalChance up to 1, found 5"},
        {R"({ "$type": "LootConfig" })", "_itemConfig: expected an item, found none"},
        {R"({ "$type": "AbilityConfig", "_autoAimRadius": 9, "_forgetOffendedTargetRadius": 8 })",
         "_forgetOffendedTargetRadius: expected at least the radius of aiming, 9, found 8"},
        {R"({ "$type": "ConsumableConfig", "_abilityConfig": "Preloaded/New:Drink",
              "$nested": { "Drink": { "$type": "AbilityConfig", "InteractiveCasting": true } } })",
         "_abilityConfig: expected an ability without InteractiveCasting, found Drink"},
        {R"({ "$type": "EffectConfig", "Nodes": { "hit": { "$type": "InstantDamage", "Amount": 9 },
              "flat": { "$type": "InstantDamage", "Amount": 9, "StatMultiplier": 0 } } })",
         "Nodes.hit.StatMultiplier: expected how much the attack counts, found nothing"},
        {R"({ "$type": "EffectConfig", "Nodes": { "sway": { "$type": "MoveLaterallyNode" } } })",
         "Nodes.sway.Move.Curve: expected a curve, found none"},
        {R"({ "$type": "EffectConfig", "Parameters": { "reach": { "$type": "Parameter<float>" } },
              "Nodes": { "far": { "$type": "ParameterNode",
                  "_impl": { "$type": "ParameterImpl<float>", "_parameterName": "reech" } } } })",
         R"(Nodes.far: expected a parameter of this graph, found "reech")"},
        {R"({ "$type": "AbilityConfig", "Parameters": { "damge": { "$type": "Parameter<float>" } } })",
         R"(Parameters: expected a parameter of some graph, found "damge")"},
        {R"({ "$type": "AbilityConfig", "Parameters": { "damage": null } })",
         R"(Parameters: expected a parameter of some graph, found "damage")"},
    };
    for (auto& c : cases)
    {
        MemoryFolder source({{"Preloaded/New.asset", c.Text}}), build;
        EXPECT_EQ(BuildContent(source, build).Faults,
                  (std::vector<std::string>{std::string("Preloaded/New.asset: ") + c.Fault}));
    }

    // a nested ability has variants too
    MemoryFolder source({
        {"Preloaded/A.asset", R"({ "$type": "FlagConfig" })"},
        {"Preloaded/Tea.asset", R"({ "$type": "ConsumableConfig", "_abilityConfig": ":Drink",
            "$nested": { "Drink": { "$type": "AbilityConfig" } } })"},
        {"Preloaded/Tea#A.asset", R"({ "$type": "ConsumableConfig", "_abilityConfig": ":Drink",
            "$nested": { "Drink": { "$type": "AbilityConfig", "InteractiveCasting": true } } })"},
    });
    MemoryFolder build;
    const std::string fault = "_abilityConfig: expected an ability without InteractiveCasting, found Drink";
    EXPECT_EQ(BuildContent(source, build).Faults,
              (std::vector<std::string>{"Preloaded/Tea#A.asset: " + fault, "Preloaded/Tea.asset: " + fault}));
}

TEST(ConfigChecks, NameRulesThatNoMatchCanFollow)
{
    Preload::AddTypes<>();
    constexpr const char* scenario = R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", )";
    const std::map<std::string, std::string> others{
        {"Preloaded/Drops.asset", R"({ "$type": "LootDropTable" })"},
        {"Preloaded/Three.asset", R"({ "$type": "BotSpawnStrategy", "Amount": 3 })"},
        {"Preloaded/Meadow.asset", std::string(scenario) + R"("BotSpawnStrategies": ["Preloaded/Three"] })"},
        {"Preloaded/A.asset", R"({ "$type": "FlagConfig" })"},
        {"Preloaded/Ladder.asset", R"({ "$type": "LeagueConfig", "Leagues": [{ "MetaUid": "gold" }] })"},
        {"Preloaded/Nobody.asset", R"({ "$type": "CrateConfig", "Type": "Class", "DropTable": "Preloaded/Drops" })"},
        {"Preloaded/Pass.asset", R"({ "$type": "CrateConfig", "Type": "Class", "DropTable": ":Passes",
            "$nested": { "Passes": { "$type": "LootDropTable", "_alwaysDrops": [{ "Item": { "$type": "BattlePassDrop" } }] } } })"},
    };
    struct
    {
        const char *Text, *Fault; // no fault: sound
    } cases[] = {
        {R"("DropConfig": { "BotIntervals": [{ "Max": 3, "Table": "Preloaded/Drops" },
                                             { "Min": 4, "Max": 5, "Table": "Preloaded/Drops" }] } })",
         nullptr},
        {R"("DropConfig": { "BotIntervals": [{ "Max": 3, "Table": "Preloaded/Drops" },
                                             { "Min": 3, "Max": 5, "Table": "Preloaded/Drops" }] } })",
         "DropConfig.BotIntervals: expected intervals that do not overlap, found Intervals 0 and 1 intersect!"},
        {R"("DropConfig": { "AnySourceIntervals": [{}] } })",
         "DropConfig.AnySourceIntervals[0].Table: expected a drop table, found none"},
        {R"("LeagueMetaUid": "gold" })", nullptr},
        {R"("LeagueMetaUid": "old" })", "LeagueMetaUid: expected the id of a league, found old"},
        {R"({ "$type": "GameModeConfig", "MaxPlayers": 4, "_defaultScenario": "Preloaded/Meadow" })", nullptr},
        {R"({ "$type": "GameModeConfig", "MaxPlayers": 5, "_defaultScenario": "Preloaded/Meadow" })",
         "expected 4 bots in scenario Meadow, found 3"},
        {R"({ "$type": "DeathZoneConfig", "StableStages": [{ "_effectConfig": ":Rain" }],
              "$nested": { "Rain": { "$type": "EffectConfig" } } })",
         "StableStages: expected at least 2 stages, found 1"},
        {R"({ "$type": "DeathZoneConfig", "StableStages": [{ "_effectConfig": ":Rain" }, {}],
              "$nested": { "Rain": { "$type": "EffectConfig" } } })",
         "StableStages[1]._effectConfig: expected an effect, found none"},
        {R"({ "$type": "LeagueConfig", "Leagues": [{ "RewardPerPlaceIntervals": [{ "To": 60 }] }] })",
         "Leagues[0].RewardPerPlaceIntervals[0]: expected places within 1 to 60, found From cannot be less than 1."},
        {R"({ "$type": "LeagueConfig", "Leagues": [{ "Stages": [{ "RewardType": "Crate" }] }] })",
         "Leagues[0].Stages[0].Reward: expected a crate that can be given, found Crate is required!"},
        {R"({ "$type": "LeagueConfig", "Leagues": [{ "Stages": [{ "RewardType": "Crate", "Reward": "Preloaded/Nobody" }] }] })",
         "Leagues[0].Stages[0].Reward: expected a crate that can be given, found In Class crate there must be only one "
         "Always Drop and there are must be zero Groups!"},
        {R"({ "$type": "LeagueConfig", "Leagues": [{ "Stages": [{ "RewardType": "Crate", "Reward": "Preloaded/Pass" }] }] })",
         "Leagues[0].Stages[0].Reward: expected a crate that can be given, found In Class crate AlwaysDrops must "
         "contain "
         "only one object of type PlayerClassConfig."},
        {R"({ "$type": "MicroLeagueConfig", "Rewards": [{ "From": 1, "To": 3 }, { "From": 3, "To": 5 }] })",
         "Rewards: expected ascending intervals that do not overlap, found Intervals From: 1, To: 3 and From: 3, To: 5 "
         "are intersects or in wrong order"},
        {R"({ "$type": "NameDictionaryConfig", "Adjectives": " ,", "Nouns": "fox" })",
         "Adjectives: expected at least one word, found none"},
        {R"({ "$type": "TeamConfig" })", "_teammateColors: expected at least one colour, found none"},
        {R"({ "$type": "FloatingTextConfig", "Duration": 0 })", "Duration: expected 0.01 to 10, found 0"},
        {R"({ "$type": "BotsBankConfig" })", "BotBank: expected at least one bot generator, found none"},
    };
    for (auto& c : cases)
    {
        MemoryFolder source(others), build;
        source.Files["Preloaded/New.asset"] = c.Text[0] == '{' ? c.Text : std::string(scenario) + c.Text;
        std::vector<std::string> faults;
        if (c.Fault)
            faults.push_back(std::string("Preloaded/New.asset: ") + c.Fault);
        EXPECT_EQ(BuildContent(source, build).Faults, faults);
    }

    // variants of a scenario are played by its modes
    MemoryFolder source(others), build;
    source.Files["Preloaded/Meadow#A.asset"] = std::string(scenario) + "\"ScenarioName\": \"Empty\" }";
    source.Files["Preloaded/Mode.asset"] =
        R"({ "$type": "GameModeConfig", "MaxPlayers": 4, "_defaultScenario": "Preloaded/Meadow" })";
    EXPECT_EQ(BuildContent(source, build).Faults,
              std::vector<std::string>{"Preloaded/Mode.asset: expected 3 bots in scenario Meadow#A, found 0"});
}
