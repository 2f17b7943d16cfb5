/*
 * Checks how configs are swapped for variants by the active flags, from the single AB reference
 * through the mapping of assets to the filters on flags. Most tests register their types, preload
 * a handful of assets written as JSON and then read configs back under different flags. A variant
 * carries the name of its default followed by # and the flag, both in its path and in the names of
 * nested objects. The active client flags are shared by all references, so each case sets them
 * anew before it reads.
 */
#include "config/ab/ab.h"
#include "config/ab/ab_list.h"
#include "config/ab/ab_testing_context.h"
#include "config/ab/curve_config.h"
#include "config/ab/flag_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace Mechanic
{

namespace
{

using Lines = std::vector<std::string>;

class Blessing;

// holds a config that is only declared here
class Temple : public Asset
{
public:
    AB<Blessing> Main;
    std::vector<AB<Blessing>> Others;

    static void Describe(TypeBuilder<Temple>& type) { type.Define<Asset, IABConfig>({FIELD(Main), FIELD(Others)}); }
};

class Blessing : public Asset
{
public:
    int Strength = 0;

    static void Describe(TypeBuilder<Blessing>& type) { type.Define<Asset, IABConfig>({FIELD(Strength)}); }
};

using Battle::Impl::Shared::Configs::ABLootConfig;
using Battle::Impl::Shared::Configs::ILootDropTableMember;

// The entries are held by their interface, so the "$type" in the JSON decides which class is made
// for each.
class Sack : public Asset
{
public:
    std::vector<std::shared_ptr<ILootDropTableMember>> Content;

    static void Describe(TypeBuilder<Sack>& type) { type.Define<Asset>({FIELD(Content)}); }
};

// Light has variants for A and B, but its nested Ray has one for A alone. Under B the outer config
// therefore changes while Ray stays at its default. The second entry of Others is null on purpose.
const std::map<std::string, std::string> templeFiles{
    {"Flags/A.asset", R"({ "$type": "FlagConfig", "Tags": "Battle" })"},
    {"Flags/B.asset", R"({ "$type": "FlagConfig", "Tags": "Client|BattleSoft" })"},
    {"Temple.asset", R"({ "$type": "Temple", "Main": "Preloaded/Light", "Others": ["Preloaded/Light:Ray", null] })"},
    {"Light.asset",
     R"({ "$type": "Blessing", "Strength": 1, "$nested": { "Ray": { "$type": "Blessing", "Strength": 10 } } })"},
    {"Light#A.asset",
     R"({ "$type": "Blessing", "Strength": 2, "$nested": { "Ray#A": { "$type": "Blessing", "Strength": 20 } } })"},
    {"Light#B.asset", R"({ "$type": "Blessing", "Strength": 3 })"},
};

}

TEST(AB, ReadsAsTheVariantOfTheOneActiveFlag)
{
    Preload::AddTypes<Temple, Blessing>();
    Preload preload(templeFiles);
    auto& temple = *Preload::Resources().FindAtPath<Temple>("Temple");
    const std::string clash = "Error: [Two config variants of Light activated at the same time in flags B and A. "
                              "Using default instead...]";
    // C and D have no variants and do not disturb A. With A and B together Light has two
    // candidates and falls back to its default 1, while Ray has just the one of A and still reads
    // 20.
    struct
    {
        Lines Flags;
        int Strength, Nested;
        Lines Log;
    } cases[] = {
        {{}, 1, 10, {}},
        {{"C", "A", "D"}, 2, 20, {}},
        {{"B"}, 3, 10, {}},
        {{"A", "B"}, 1, 20, {clash}},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        // The same temple is read in each case, so new flags must make its references forget what
        // they found under the old ones.
        ABConfigContext::SetClientFlags(c.Flags);
        EXPECT_EQ(temple.Main->Strength, c.Strength);
        EXPECT_EQ(temple.Main->Strength, c.Strength); // the second read looks nothing up
        EXPECT_EQ(temple.Others[0]->Strength, c.Nested);
        EXPECT_EQ(temple.Main.DefaultConfig()->Strength, 1);
        // The clash is logged once, although Main was read twice.
        EXPECT_EQ(log.Lines(), c.Log);
    }
    ABConfigContext::SetClientFlags({"A"});
    std::vector<std::string> names;
    // An empty reference keeps its place in the list as a null pointer, whereas reading through it
    // throws.
    for (auto* config : ToConfigList(temple.Others))
        names.push_back(config ? config->Name() : "none");
    EXPECT_EQ(names, (Lines{"Ray#A", "none"}));
    EXPECT_THROW(*temple.Others[1], NullReferenceError);
}

TEST(AB, AFlagSetHasItsVariantsAndTheDefaultsThatStay)
{
    Preload::AddTypes<Temple, Blessing>();
    Preload preload(templeFiles);
    // Each default yields one entry, itself or its variant. The flags are passed in here and
    // SetClientFlags is not called.
    struct
    {
        Lines Flags, Names;
    } cases[] = {
        {{}, {"Light", "Ray"}},
        {{"A"}, {"Light#A", "Ray#A"}},
        {{"B"}, {"Light#B", "Ray"}},
    };
    for (auto& c : cases)
    {
        Lines names;
        for (auto* config : Preload::Resources().GetResourcesWithABFlags<Blessing>(c.Flags))
            names.push_back(config->Name());
        EXPECT_EQ(names, c.Names);
    }
}

TEST(AB, AReferenceCanStandInADropTable)
{
    Preload::AddTypes<Sack>();
    Preload preload({{"Potion.asset", R"({ "$type": "LootConfig" })"}, {"Sack.asset", R"({ "$type": "Sack",
                         "Content": [{ "$type": "ABLootConfig", "_defaultConfig": "Preloaded/Potion" }] })"}});
    auto& sack = *Preload::Resources().FindAtPath<Sack>("Sack");
    auto* potion = dynamic_cast<ABLootConfig*>(sack.Content.at(0).get());
    // The cast gives null if another class was made, and the next line reads through the pointer,
    // so the test has to stop here.
    ASSERT_TRUE(potion);
    EXPECT_EQ((*potion)->Name(), "Potion");
}

TEST(AB, VariantsThatFitNoDefaultAreReportedAndIgnored)
{
    Preload::AddTypes<Temple, Blessing>();
    Blessing light, ray, otherRay, hotLight, hotRay;
    Temple temple;
    // The names are given while the table is built, before the first case runs. An object that
    // stands in several rows must therefore have the same name in each, as light and hotLight do.
    auto named = [](Asset& asset, const char* name) {
        asset.SetName(name);
        return static_cast<Object*>(&asset);
    };
    // In order: a variant without a default at its path, a variant of another type than its
    // default, two objects of one name at one path, and a nested object marked B inside an asset
    // marked A.
    struct
    {
        ABConfigMappingProvider::Paths Paths;
        Lines Log;
    } cases[] = {
        {{{"Gods/Light#A", {named(hotLight, "Light#A")}}},
         {"Error: [No default asset at Gods/Light for AB asset at Gods/Light#A.]"}},
        {{{"Light", {named(light, "Light")}}, {"Light#A", {named(temple, "Light#A")}}},
         {"Error: [Default asset type Blessing differs from AB asset type Temple at Light#A]"}},
        {{{"Light", {named(light, "Light"), named(ray, "Ray"), named(otherRay, "Ray")}}},
         {"Error: [Two objects with name Ray at Light!]"}},
        {{{"Light", {named(light, "Light")}}, {"Light#A", {named(hotLight, "Light#A"), named(hotRay, "Ray#B")}}},
         {"Error: Unexpected flag in nested object of Light#A!"}},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        // A new mapping for each case, so that none finds the defaults of the one before.
        ABConfigMappingProvider mapping;
        mapping.MapABConfigs(c.Paths);
        EXPECT_EQ(log.Lines(), c.Log);
    }
}

TEST(Flags, AreKnownByTheirConfigs)
{
    using App::Client::Shared::ABTesting::ABTestingContext;
    Preload::AddTypes<Temple, Blessing>();
    Preload preload(templeFiles);
    auto& known = FlagConfigsProvider::Instance();
    const Lines flags{"X", "B", "A"};
    // One matching tag is enough: B has Client and BattleSoft. X has no config, so no filter lets
    // it through and it counts as deleted.
    EXPECT_EQ(known.FilterByAnyOfTags(flags, FlagConfig::Tag::Client), Lines{"B"});
    EXPECT_EQ(known.FilterTeamModeFlags(flags), Lines{"A"});
    EXPECT_TRUE(known.IsFlagDeleted("X"));

    ABTestingContext context({"RateUsMotivating_target", "B"});
    // A part counts from the start of the flag's name, not from its middle.
    EXPECT_TRUE(context.HasFlagOrPart("RateUs"));
    EXPECT_FALSE(context.HasFlagOrPart("Motivating"));
    // B is tagged BattleSoft, which is not enough; A with the tag Battle is.
    EXPECT_FALSE(context.HasAnyHardBattleFlag());
    context.SetFlags({"A"});
    EXPECT_FALSE(context.HasFlagOrPart("RateUs"));
    EXPECT_TRUE(context.HasAnyHardBattleFlag());
}

TEST(CurveConfig, ANewOneIsAWave)
{
    // Checked at four points: up to 1 at a quarter, down to -1 at three quarters and back to 0 at
    // the end.
    CurveConfig config;
    for (auto [time, value] : {std::pair{0.0f, 0.0f}, {0.25f, 1.0f}, {0.75f, -1.0f}, {1.0f, 0.0f}})
        EXPECT_FLOAT_EQ(config.Curve().Evaluate(time), value);
}

}
