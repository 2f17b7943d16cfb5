#include "battle/actors/chest_config.h"
#include "battle/match/ground/displaced_model_proxy.h"
#include "battle/match/ground/spawn_point_behaviours.h"
#include "battle/match/ground/spawn_point_provider.h"
#include "battle/match/ground/world_positions.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/random.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;

static SceneNode& Copy(const char* blueprint)
{
    return Instantiate(*Preload::Resources().FindAtPath<SceneNode>(blueprint));
}

TEST(SpawnPoints, HoldWhatTheirTableNamesForTheScenario)
{
    Preload::AddTypes<>();
    Preload preload({
        {"Wood.asset", R"({ "$type": "ChestConfig" })"},
        {"Wood#rich.asset", R"({ "$type": "ChestConfig" })"},
        {"Gold.asset", R"({ "$type": "ChestConfig" })"},
        {"Own.asset", R"({ "$type": "ChestConfig" })"},
        {"Table.asset", R"({ "$type": "ChestSpawnPointTable", "_categoryConfigs": {
            "9": [ { "Config": "Preloaded/Gold", "Weight": 0 } ],
            "0": [ { "Config": "Preloaded/Wood", "Weight": 1 } ],
            "3": [ { "Config": "Preloaded/Wood", "Weight": 0 }, { "Config": "Preloaded/Gold", "Weight": 5 } ] } })"},
        {"Drawn.blueprint", R"({ "components": [ { "$type": "ChestSpawnPointBehaviour", "SpawnBySystem": true,
            "_config": "Preloaded/Own", "spawnPointTable": "Preloaded/Table" } ] })"},
        {"Fixed.blueprint",
         R"({ "components": [ { "$type": "ChestSpawnPointBehaviour", "_config": "Preloaded/Own" } ] })"},
    });
    ActivateSceneNow(MakeScene("Scenes/Isle", SceneMode::Single));
    Copy("Drawn");
    Copy("Fixed").GetTransform().SetEuler({0, 90, 0});
    Random::Reseed(1);

    const struct
    {
        std::uint32_t Category;
        std::vector<std::string> Flags;
        const char* Drawn;
    } cases[] = {
        {0, {}, "Wood"}, {2, {}, "Wood"},      {3, {}, "Gold"},
        {8, {}, "Gold"}, {0xFFFFFFFF, {}, ""}, {0, {"rich"}, "Wood#rich"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Category);
        ABConfigContext::SetClientFlags(c.Flags);
        Configs::ScenarioConfig scenario;
        scenario.ScenarioCategory = c.Category;
        SpawnPointProvider<Configs::Actor::ChestConfig> provider(scenario);

        auto& drawn = provider.GetAllSpawnBySystemPoints();
        EXPECT_EQ(drawn.empty() ? "" : drawn[0].Config->Name(), c.Drawn);
        ASSERT_EQ(provider.GetAllSpawnAtStartPoints().size(), 1u);
        EXPECT_EQ(provider.GetAllSpawnAtStartPoints()[0].Config->Name(), "Own");
        EXPECT_NEAR(provider.GetAllSpawnAtStartPoints()[0].Rotation2D, 1.5708f, 0.001f);
    }
    DestroyAllScenes();
}

TEST(LootModels, LieAsTheMarkerAtTheirPlaceAsks)
{
    Preload::AddTypes<>();
    Preload preload({
        {"Marker.blueprint", R"({ "position": [10, 0, 20], "components": [ { "$type": "WorldPositionBehaviour" },
            { "$type": "LootSpawnPointBehaviour", "_modelPositionDisplacement": [0, 3, 0] } ] })"},
        {"Model.blueprint", R"({ "components": [ { "$type": "DisplacedModelProxy", "_model": "@Mesh" } ],
            "children": [ { "name": "Mesh", "position": [0, 1, 0] } ] })"},
    });
    RecordedLog log;
    auto manager = std::make_shared<WorldPositionManager>();
    WorldPositionManager::Current = manager;
    SceneNode& marker = Copy("Marker");
    SceneNode& model = Copy("Model");

    const struct
    {
        std::int32_t Loot;
        Vector2 Place;
        bool IsMarkerOn;
        float Height;
    } steps[] = {
        {1, {10.012f, 19.988f}, true, 3}, {2, {10.03f, 20}, true, 1},
        {3, {10, 20}, false, 1},          {3, {10, 20}, true, 1}, // the first answer stays
        {4, {10, 20}, true, 3},
    };
    for (auto& step : steps)
    {
        marker.SetActive(step.IsMarkerOn);
        model.FindComponent<DisplacedModelProxy>()->ResetState();
        manager->PlaceLootModel({step.Loot, 1}, step.Place, model);
        EXPECT_EQ(model.Child(0).GetTransform().LocalPosition().y, step.Height) << &step - steps;
    }

    Copy("Marker");
    EXPECT_EQ(log.Lines(),
              std::vector<std::string>{
                  "Error: More than one WorldPositionBehaviour with at the same position ID: (1000, 2000)!"});
    manager.reset();
    DestroyAllScenes();
}

}
