#include "engine/assets/content_build.h"
#include "tests/config/preload.h"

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
        {R"({ "$type": "PlayerClassConfig", "_skills": [null, null, null], "_statsPerLevel": [{}] })",
         "_skills: expected three cards, found 0"},
        {R"({ "$type": "RingItemConfig" })", "_levels: expected at least one level, found none"},
        {R"({ "$type": "ItemColorConfig", "_metaUid": "red",
              "$nested": { "Rose": { "$type": "ItemColorConfig", "_metaUid": "red" } } })",
         "$nested.Rose._metaUid: expected an id of its own, found red as New"},
        {R"({ "$type": "LegsItemModelConfig", "MaleAttachmentReference": "Boots" })",
         "expected all four attachment references, found less"},
        {R"({ "$type": "ScenarioConfig", "DropConfig": { "BotIntervals": [{ "Min": 1, "Max": 3 }] } })",
         "DropConfig.BotIntervals[0].Table: expected a drop table, found none"},
        {R"({ "$type": "LootDropTable", "_groups": [[{ "Weight": 1, "MinCount": 3, "MaxCount": 2 }]] })",
         "_groups[0][0]: expected MinCount up to MaxCount 2, found 3"},
        {R"({ "$type": "LootConfig" })", "_itemConfig: expected an item, found none"},
    };
    for (auto& c : cases)
    {
        MemoryFolder source({{"Preloaded/New.asset", c.Text}}), build;
        EXPECT_EQ(BuildContent(source, build).Faults,
                  (std::vector<std::string>{std::string("Preloaded/New.asset: ") + c.Fault}));
    }
}
