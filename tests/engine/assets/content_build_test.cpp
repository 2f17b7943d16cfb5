/*
 * Checks a build of content from the source folder to the written files, their catalogue, the hash
 * and the list of faults. A single test builds one source several times and changes it in between,
 * so later steps rest on earlier ones. Pond supplies what the build has to deal with: a member
 * worked out in its Prepare step, a long array, a step that throws and one that logs an error.
 */
#include "engine/assets/content_build.h"
#include "engine/assets/content_checks.h"
#include "engine/assets/register_types.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace
{

int areaOfOne = 3; // as this machine works it out

// Its area follows from its radius; a negative one is refused.
class Pond : public Asset
{
public:
    int Radius = 1;
    int Area = 0;
    std::vector<float> Depths;

    // Works out Area from Radius: 3 * 2 * 2 = 12 for a radius of 2. Only a radius of 50 fills
    // Depths, so that a single pond has something long to store.
    void Measure()
    {
        if (Radius < 0)
            throw ArgumentError("a pond without size");
        Area = areaOfOne * Radius * Radius;
        if (Radius == 50)
            Depths.assign(1000, 0.5f);
    }

    void Enable()
    {
        // An error in the log during a build counts as a fault of the content, as the last one
        // below shows.
        if (Radius == 13)
            EngineLog::Error("{0} brings bad luck", Name());
    }

    static void Describe(TypeBuilder<Pond>& type)
    {
        type.Define<Asset>({FIELD(Radius), FIELD(Area), FIELD(Depths)});
        type.Prepare<&Pond::Measure>();
        type.Enabled<&Pond::Enable>();
    }
};

}

TEST(ContentBuild, ChecksPreparesAndListsTheFiles)
{
    RegisterAssetTypes(Types());
    Types().Add<Pond>();
    Types().Seal();
    // Added before the first build. The check also reaches nested ponds, and the build puts the
    // place in front of what it reports.
    ContentChecks::Add("ponds", [](ContentInspection& content) {
        content.ForEach<Pond>([&](Pond& pond) {
            if (pond.Radius > 99)
                content.Report(pond, "Radius", "at most 99", std::to_string(pond.Radius));
        });
    });

    // Both entries of the catalogue apply to Small: it gets the labels All and Wet, and the bundle
    // of the later entry, "ponds".
    MemoryFolder source({
        {"catalogue.json", R"([ { "labels": ["All"], "bundle": "rest" },
                               { "folder": "Ponds", "labels": ["Wet"], "bundle": "ponds" } ])"},
        {"Ponds/Small.asset", R"({ "$type": "Pond", "Radius": 2 })"},
        {"Plain.asset", "{ \"$type\":   \"Asset\" }"},
        {"picture.png", "no authored data"},
    });
    // Left over from an earlier build: the asset without a source must go, while a file of another
    // kind must stay.
    MemoryFolder build({{"Gone.asset", ""}, {"sound.ogg", "not ours"}});
    auto result = BuildContent(source, build);

    EXPECT_EQ(result.Faults, std::vector<std::string>());
    EXPECT_EQ(build.Files["Ponds/Small.asset"], "{ \"$type\": \"Pond\", \"Radius\": 2, \"Area\": 12 }\n");
    EXPECT_EQ(build.Files["Plain.asset"], "{ \"$type\":   \"Asset\" }"); // nothing to prepare: as it was written
    EXPECT_FALSE(build.Files.contains("Gone.asset"));
    EXPECT_TRUE(build.Files.contains("sound.ogg"));

    auto list = ContentList::FromText(build.Files["catalogue.json"]);
    // The picture isn't listed, and Plain comes before Ponds/Small.
    ASSERT_EQ(list.Files().size(), 2u);
    auto& small = list.Files()[1];
    EXPECT_EQ(small.Id, "Assets/Ponds/Small.asset");
    EXPECT_EQ(small.Address, "Ponds/Small");
    EXPECT_EQ(small.Class, "Pond");
    EXPECT_EQ(small.Labels, (std::vector<std::string>{"All", "Wet"}));
    EXPECT_EQ(small.Bundle, "ponds");

    // another machine makes something else of the same content, and has the same hash
    MemoryFolder elsewhere;
    areaOfOne = 4;
    // The area is now 4 * 2 * 2 = 16, so the files differ. The hash is still the same, so it can't
    // depend on what a machine works out.
    EXPECT_EQ(BuildContent(source, elsewhere).Hash, result.Hash);
    EXPECT_NE(elsewhere.Files, build.Files);

    // what is long is packed, and read again
    source.Files["Ponds/Deep.asset"] = R"({ "$type": "Pond", "Radius": 50 })";
    BuildContent(source, build);
    // Written out, a thousand times 0.5 would take more than 3000 characters.
    EXPECT_LT(build.Files["Ponds/Deep.asset"].size(), 200u);
    AssetStore store(build, ContentList::FromText(build.Files["catalogue.json"]));
    EXPECT_EQ(store.Load<Pond>("Ponds/Deep")->Depths, std::vector<float>(1000, 0.5f));

    // every kind of mistake makes the build fail, and it goes on to find the next
    source.Files["A.asset"] = R"({ "$type": "Pond", "Radius": -1 })";
    // The name A is used twice, with different extensions, which is a fault of the listing.
    source.Files["A.scene"] = "{}";
    source.Files["B.asset"] = R"({ "$type": "Asset", "$nested": { "big": { "$type": "Pond", "Radius": 100 } } })";
    source.Files["C.asset"] = R"({ "$type": "Pond", "Depth": 1 })";
    source.Files["D.asset"] = R"({ "$type": "Pond", "Radius": 13 })";
    auto faulty = BuildContent(source, build);
    EXPECT_NE(faulty.Hash, result.Hash);
    // The faults come in the order of the steps and not of the files: listing, reading, preparing,
    // the added checks, and then the log. A thus appears twice, for two different reasons.
    ASSERT_EQ(faulty.Faults.size(), 5u);
    EXPECT_EQ(faulty.Faults[0],
              "A.scene: expected one file of this name, found another one with a different extension");
    EXPECT_EQ(faulty.Faults[1],
              "C.asset: Depth: expected a member of Pond, found \"Depth\" (the nearest is \"Depths\")");
    EXPECT_TRUE(
        faulty.Faults[2].starts_with("A.asset: expected its step Prepare to succeed, found ArgumentError: a pond"));
    EXPECT_EQ(faulty.Faults[3], "B.asset: $nested.big.Radius: expected at most 99, found 100");
    EXPECT_EQ(faulty.Faults[4], "D brings bad luck");
}
