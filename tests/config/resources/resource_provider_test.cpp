/*
 * Checks how loaded assets get their numbers, names and paths, and what happens when loading
 * fails. Small JSON files go through Preload into the shared ResourceProvider, which the tests
 * then query by class, by path and through ResourceId. Types have to be added before a Preload is
 * built, and the platform set before it too, because the outcome of a failed load depends on it.
 * The platform outlives a test, so tests that change it put Standalone back at the end.
 */
#include "config/resources/resource_provider.h"

#include "engine/base/process.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Lib::Engine::Resources
{

namespace
{

class Tool : public Asset
{
public:
    static void Describe(TypeBuilder<Tool>& type) { type.Define<Asset>({}); }
};

class Blade : public Tool
{
public:
    static void Describe(TypeBuilder<Blade>& type) { type.Define<Tool>({}); }
};

class Handle : public Component
{
public:
    static void Describe(TypeBuilder<Handle>& type) { type.Define<Component>({}); }
};

constexpr const char* tool = R"({ "$type": "Tool" })";
// The nested Edge is a Tool of its own inside the Blade's file, so one file yields two assets.
constexpr const char* blade = R"({ "$type": "Blade", "$nested": { "Edge": { "$type": "Tool" } } })";
constexpr const char* handle = R"({ "components": [{ "$type": "Handle" }] })";

// Returns the names in the provider's order and checks on the way that ids and resources lead to
// each other.
template <class T>
std::vector<std::string> NamesOf()
{
    std::vector<std::string> names;
    for (auto* resource : Preload::Resources().Resources<T>())
    {
        names.push_back(resource->Name());
        auto id = ResourceId<T>::GetId(resource);
        // Numbers start at 1, as 0 stands for no resource. The name is already in the list here,
        // so its size is the number of the current resource.
        EXPECT_EQ(id.Value(), names.size());
        EXPECT_EQ(id.Resource(), resource);
    }
    return names;
}

}

TEST(ResourceProvider, NumbersTheAssetsOfAClassInTheOrderOfTheirFiles)
{
    Preload::AddTypes<Tool, Blade, Handle>();
    Preload preload({
        {"Sword.asset", blade},
        {"Sword1.asset", tool},
        {"Sword#Hot.asset", blade},
        {"axe.asset", tool},
        {"Grip.blueprint", handle},
        {"Box.blueprint", "{}"},
    });
    using Names = std::vector<std::string>;
    // Files are ordered by the character codes of their whole names, extension included: '#' comes
    // before '.', '.' before '1', and capitals before small letters. A nested asset follows its
    // owner. Blades are listed too, since they derive from Tool.
    EXPECT_EQ(NamesOf<Tool>(), (Names{"Sword#Hot", "Edge", "Sword", "Edge", "Sword1", "axe"}));
    // Every class is numbered by itself: Sword is number 3 among the tools but number 2 among the
    // blades.
    EXPECT_EQ(NamesOf<Blade>(), (Names{"Sword#Hot", "Sword"}));
    // A component goes by the name of its blueprint.
    EXPECT_EQ(NamesOf<Handle>(), Names{"Grip"});
    EXPECT_EQ(NamesOf<SceneNode>(), (Names{"Box", "Grip"}));

    auto& resources = Preload::Resources();
    // The asset exists but is a plain Tool, and a lookup with the wrong class gives null rather
    // than an error.
    EXPECT_EQ(resources.FindAtPath<Blade>("Sword1"), nullptr);
    EXPECT_EQ(resources.FindAtPath<Handle>("Grip")->Name(), "Grip");
    EXPECT_EQ(resources.FindAtPath<Handle>("Box"), nullptr);

    // It never came from a file, so it has no number.
    Tool foreign;
    EXPECT_THROW(ResourceId<Tool>::GetId(&foreign), KeyNotFoundError);
    // Six tools were loaded, so 7 is the first number past the end.
    EXPECT_THROW(ResourceId<Tool>(7).Resource(), IndexError);
    EXPECT_EQ(ResourceId<Tool>::GetId(nullptr), ResourceId<Tool>(0));
}

TEST(ResourceProvider, MoreAssetsThanNumbersAreAnError)
{
    Preload::AddTypes<Tool>();
    // With 0 kept for null, 16 bits leave 65535 numbers, one too few for these tools. The loaded
    // files hold pointers into this vector, so it must not grow afterwards.
    std::vector<Tool> tools(65536);
    LoadedFiles files(1);
    files[0].first = "Assets/Preloaded/Tools.asset";
    for (auto& each : tools)
        files[0].second.push_back(&each);
    ResourceProvider resources;
    // Taking over the files must still succeed; the error only comes when a number is asked for.
    resources.SetResourcesFromLoader(files);
    EXPECT_THROW(resources.NumberOf(ResourceTypeOf<Tool>, tools[0]), InvalidOperationError);
}

TEST(ResourceProvider, FindsTheResourcePathOfAFile)
{
    // The path starts behind "Preloaded/", with or without "Assets/" before it, and the case of
    // letters matters. It ends at the first dot, even when that dot is in a folder name:
    // "ver1.2/Config" gives "ver1".
    struct
    {
        const char* Id;
        std::optional<std::string> Path;
    } cases[] = {
        {"Assets/Preloaded/UI/Row.blueprint", "UI/Row"},
        {"Preloaded/UI/Row.blueprint", "UI/Row"},
        {"assets/preloaded/Row.asset", {}},
        {"Assets/Other/Row.asset", {}},
        {"Assets/Preloaded/ver1.2/Config", "ver1"},
    };
    for (auto& c : cases)
        EXPECT_EQ(ResourcePathOf(c.Id), c.Path) << c.Id;
}

TEST(ResourceProvider, GivesTheFrameLoopItsStepsInEveryRole)
{
    Preload::AddTypes<>();
    for (auto platform : {PlatformKind::Developer, PlatformKind::Standalone, PlatformKind::Phone})
    {
        SetPlatform(platform);
        // Building the Preload is enough to bring both steps from the config to the Clock; no
        // frame has to run.
        Preload preload({{"GameConfig.asset", R"({ "$type": "GameConfig",
            "GeneralConfig": { "FixedTimestep": 0.05, "MaximumAllowedTimestep": 0.15 } })"}});
        EXPECT_DOUBLE_EQ(Clock::FixedStep(), 0.05);
        EXPECT_DOUBLE_EQ(Clock::LargestFrameStep(), 0.15);
    }
    SetPlatform(PlatformKind::Standalone);
}

TEST(ResourceProvider, WithoutItsPreloadABattleServerEnds)
{
    Preload::AddTypes<Tool>();
    // The same failed load makes a Standalone process ask to quit, while a Phone goes on. Phone
    // comes first, as nothing in the loop takes back a quit request.
    struct
    {
        PlatformKind Platform;
        bool IsQuitting;
    } cases[] = {{PlatformKind::Phone, false}, {PlatformKind::Standalone, true}};
    for (auto& c : cases)
    {
        // Has to exist before the Preload, whose loading writes the line checked below.
        RecordedLog log;
        SetPlatform(c.Platform);
        // one config with two variants for a flag
        Preload preload({
            {"Map.asset",
             R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "$nested": { "Lake": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })"},
            {"Map#A.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig",
                "$nested": { "Lake": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" }, "Lake#A": { "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" } } })"},
        });
        // A failed load leaves the task done but the loading not finished, so the two must not be
        // taken for the same thing.
        EXPECT_FALSE(Preload::Resources().IsLoadingFinished());
        EXPECT_TRUE(Preload::Resources().LoadTask().IsDone());
        EXPECT_EQ(IsQuitRequested(), c.IsQuitting);
        // Only the start is compared, because the line goes on behind "after". This check must
        // come before the next access, which logs a line of its own.
        EXPECT_TRUE(log.Lines().back().starts_with(
            "Error: [LodestoresResourceLoader]: Failed to load assets from Lodestores after "))
            << log.Lines().back();

        EXPECT_THROW(Preload::Resources().Resources<Tool>(), ArgumentNullError);
        EXPECT_EQ(log.Lines().back(), "Error: [ResourceProvider]: Attempt to access AllResources before load operation "
                                      "has successfully completed!");
    }
    SetPlatform(PlatformKind::Standalone);
}

}
