#include "tools/level/level_tool.h"

#include "battle/match/ground/graph_bake.h"
#include "battle/match/ground/graph_files.h"
#include "battle/match/visibility/visibility_grid.h"
#include "battle/movement/character_physics_2d.h"
#include "client/presentation/buildings/streamed_buildings.h"
#include "client/presentation/streaming/streaming_spatial_partition.h"
#include "engine/base/files.h"
#include "engine/base/release_later.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/render/png_file.h"
#include "engine/render/terrain_data.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine_support/scene/layer_holder.h"
#include "importers.h"
#include "register_all_types.h"
#include "tests/support/recorded_log.h"
#include "tools/level/layout.h"
#include "tools/level/map_reading.h"
#include "tools/level/prop_models.h"
#include "tools/level/register_types.h"

#include <gtest/gtest.h>

using namespace App::Level;
using namespace Lib::Engine;

namespace
{

const Pathfinding::Vector2Int graphSize{140, 100};

// A river from west to east with a bridge at its west end; the start lies south of it, the huts north.
constexpr const char* tinyMap = R"({
    "Centre": [35, 25], "Size": [60, 40], "IsOpen": true,
    "Places": [{ "Name": "Ford", "At": [12, 20], "Clearing": 2 }],
    "Rivers": [{ "Points": [[0, 20], [70, 20]] }],
    "Roads": [{ "Place": "Ford", "Points": [[0, -14], [0, 20]] }],
    "Starts": [{ "Place": "Ford", "At": [0, -10], "Radius": 2 }],
    "Buildings": [{ "Prop": "Hut", "At": [[50, 35]], "Holds": "Boars" }, { "Prop": "Hut", "At": [[30, 35]], "Yaw": 90 }],
    "Rows": [{ "Props": ["Fence"], "Lines": [[[6, 30], [21, 30]]] }],
    "Props": [{ "Prop": "Bridge", "Place": "Ford", "At": [[0, 0]] }],
    "Bushes": [{ "At": [[40, 10]], "Bushes": [4, 4] }],
    "Nodes": [{ "name": "Sign", "place": "Ford", "position": [1, 2, 3] }]
})";

std::string TableOf(const char* category, const char* radius)
{
    return std::string(R"({ "$type": "ActorSpawnPointTable", "_categoryConfigs": { ")") + category +
           R"(": [{ "Config": ":Boar", "Weight": 1 }] },
           "$nested": { "Boar": { "$type": "StaticActorConfig", "Blueprint": "Body", "ColliderRadius": )" +
           radius + "} } }";
}

class LevelTool : public testing::Test
{
protected:
    LevelTool()
    {
        RegisterAllTypes(Types());
        RegisterLevelTypes();
        RegisterAllImporters();
        for (std::string file : {"Project.asset", "catalogue.json", "Maps/Props.asset"})
            _source.Write(file, Files::ReadText("content/" + file));
        _source.Write("Maps/Tiny.asset", tinyMap);
        for (auto* blueprint : {"Body", "Battle/Ambience/Wind", "Battle/Ambience/Shore"})
            _source.Write(std::string(blueprint) + ".blueprint", "{}");
        _source.Write("Shaders/Water.shader",
                      "//! property _Depths texture\n//! property _Area 0 0 1 1\n//! pass Main");
        _source.Write("Cube.asset", R"({ "$type": "Mesh", "Shape": "Box" })");
        _source.Write("Plain.asset", R"({ "$type": "Material", "Shader": "Shaders/Water" })");
        _source.Write("Battle/Props/Hut.blueprint", R"({ "children": [
            { "name": "Roof", "MeshRenderer": { "Mesh": "Cube" } },
            { "name": "Walls", "MeshRenderer": { "Mesh": "Cube", "Materials": ["Plain"] } }] })");
        _source.Write(SpawnTableAddress("Boars") + ".asset", TableOf("0", "0.6"));
        for (auto& layer : Table().Layers)
            _source.Write("Battle/Ground/" + layer.Name + ".png", WritePng({1, 1, {0, 0, 0, 255}}));
    }

    ~LevelTool() override
    {
        DestroyAllScenes();
        DestroyReleased();
    }

    PropTable Table()
    {
        MapFaults faults("");
        return ReadPropTable(_source, faults);
    }

    // The tiny map, with these sections in place of its own.
    void Change(const std::string& sections)
    {
        auto map = ParseJson("{" + sections + "}");
        const auto tiny = ParseJson(tinyMap);
        for (auto& section : *tiny.AsObject())
            if (!map.Find(section.Name))
                map.AsObject()->push_back(section);
        _source.Write("Maps/Tiny.asset", WriteJson(map, JsonLayout::Compact));
    }

    ContentBuild Build()
    {
        return BuildContentWithMaps(_source, _build, {.Trees = &_trees, .BeforeLoad = LoadLayerNames},
                                    {.GraphSize = graphSize});
    }

    // use(layout) of the map as it stands in the source
    void LayOutMap(const std::function<void(const Layout&)>& use)
    {
        const auto table = Table();
        MapFaults faults("");
        const auto text = ReadMapText(ReadSections(_source, "Tiny", faults), table, _source, faults);
        ASSERT_EQ(faults.Texts(), std::vector<std::string>());
        use(LayOut(text, table, faults));
        EXPECT_EQ(faults.Texts(), std::vector<std::string>());
    }

    RecordedLog _log;
    MemoryFolder _source, _build;
    NodeTreeReader _trees;
};

std::vector<std::uint8_t> BytesOf(const std::string& text) { return {text.begin(), text.end()}; }

std::string LayerAt(Vector2 point)
{
    for (auto* name : {"Static Obstacles", "See Through Static Obstacles", "Shot Through Static Obstacles"})
        if (CollisionScene2D::Main().OverlapsAny(point, 0.01f, 1 << LayerNumber(name)))
            return name;
    return "";
}

}

TEST_F(LevelTool, MakesASceneThatFitsItsGraphAndItsPictures)
{
    using Mechanic::Battle::Impl::Server::Visibility::BakedVisibility::VisibilityGrid;
    auto built = Build();
    ASSERT_EQ(built.Faults, std::vector<std::string>());

    AssetStore store(_build, ContentList::FromText(_build.Read(CatalogueFile)));
    store.SetTreeReader(_trees);
    store.Load("Scenes/Tiny");
    EXPECT_FALSE(store.Find("Levels/Tiny/Terrain")) << "a server would load it";
    auto tree = store.TakeScene("Scenes/Tiny");
    EXPECT_EQ(static_cast<SceneNode*>(tree->FindNode(nullptr, "Sign"))->GetTransform().Position(), Vector3(13, 2, 23));
    ActivateSceneNow(static_cast<NodeTree&>(*tree).TakeScene("Scenes/Tiny", SceneMode::Single));

    const auto baked = Pathfinding::CompressGraph(Pathfinding::GenerateGraph(Pathfinding::ObstaclesHash(), graphSize));
    EXPECT_EQ(BytesOf(_build.Read("Graphs/TinyBakedGraphHash.bin")), baked.Hash);
    EXPECT_EQ(BytesOf(_build.Read("Graphs/TinyBakedGraphJump.bin")), baked.Jump);

    auto& terrain = *store.Load<TerrainData>("Levels/Tiny/Terrain");
    auto& grid = *FindFirst<VisibilityGrid>();
    struct
    {
        Vector2 At;
        const char* Layer;
        float Height = 0;
        int SeesInto = 0;
        bool IsInside = false, IsInBushes = false;
    } points[] = {
        {{4, 10}, "Static Obstacles"}, // outside the playable area
        {{40, 17.1f}, "Shot Through Static Obstacles", -0.37f},
        {{40, 16.4f}, ""},
        {{12, 20}, "", -0.9f},                                    // the deck
        {{14.1f, 21.8f}, "See Through Static Obstacles", -0.39f}, // its rail
        {{19, 30}, "See Through Static Obstacles"},
        {{12, 30}, ""}, // the road's gap in the fence
        {{40, 10}, "", 0, 0, false, true},
        {{30, 35}, "", 0, 1, true}, // numbered by position, not by the text
        {{26, 35}, "", 0, 1},       // before the door, which is turned to the west
        {{30, 31.25f}, ""},         // nobody looks through a wall
        {{50, 31}, "", 0, 2},
    };
    for (auto& point : points)
    {
        SCOPED_TRACE(PointText(point.At));
        EXPECT_EQ(LayerAt(point.At), point.Layer);
        EXPECT_NEAR(terrain.HeightAt((point.At - Vector2(5, 5)) / terrain.Size), point.Height, 0.02f);

        std::remove_cvref_t<decltype(*grid.GetCell({}))> expected;
        expected.InsideBushes = point.IsInBushes;
        if (point.SeesInto)
            expected.CanSeeInsideBuildings.Add(std::uint16_t(point.SeesInto));
        if (point.IsInside)
            expected.LocatedInsideBuildings = expected.CanSeeInsideBuildings;
        auto* cell = grid.GetCell(point.At);
        EXPECT_TRUE((cell ? *cell : decltype(expected)()) == expected);
    }

    // each hut reaches into several cells, and is counted once; the first of the text is the second by position
    using namespace App::Client::Battle;
    auto& scenery = *store.Load<SceneNode>("Levels/Tiny/Scenery");
    auto streamed = scenery.FindComponentBelow<Graphics::Streaming::StreamingSpatialPartition>()->Data();
    auto& buildings = scenery.FindComponentBelow<Views::Buildings::StreamedBuildings>()->Buildings;
    EXPECT_EQ(streamed.PrototypeIdToCount, (std::vector{2, 2}));
    EXPECT_EQ(streamed.GetProxy(buildings.at(2).RoofLinks.at(0)), &streamed.ProxyIdToProxy.at(0));
    EXPECT_EQ(streamed.GetProxy(buildings.at(1).RoofLinks.at(0)), &streamed.ProxyIdToProxy.at(2));
    EXPECT_EQ(streamed.GetCellById({1, 2})->ProxiesIds().size(), 2u);
}

TEST_F(LevelTool, WhoeverHeadsAcrossTheWaterNearABridgeComesOntoIt)
{
    ASSERT_EQ(Build().Faults, std::vector<std::string>());
    AssetStore store(_build, ContentList::FromText(_build.Read(CatalogueFile)));
    store.SetTreeReader(_trees);
    store.Load("Scenes/Tiny");
    ActivateSceneNow(
        static_cast<NodeTree&>(*store.TakeScene("Scenes/Tiny")).TakeScene("Scenes/Tiny", SceneMode::Single));

    for (float side : {-1.f, 1.f})
        for (float aside = -4; aside <= 4; aside += 0.5f)
        {
            const Vector2 bridge{12, 20}, goal = bridge + Vector2(0, side * 20);
            Physics::CharacterPhysics2D fighter(0.5f, LayerHolder::SERVER_CHARACTERS_LAYER,
                                                bridge + Vector2(aside, side * -8), 45);
            for (int step = 0; step < 200; ++step)
                fighter.Update(1 / 30.f, glm::normalize(goal - fighter.Position) * 4.f);
            EXPECT_GT(side * (fighter.Position.y - bridge.y), 4)
                << aside << " aside, held at " << PointText(fighter.Position);
        }
}

TEST_F(LevelTool, MakesAMapAnewOnlyWhenItsTextsHaveChanged)
{
    _source.Write("Maps/Heir.asset", R"({ "TakesOver": "Tiny", "Bushes": [] })");
    const auto first = Build();
    EXPECT_EQ(first.Bakes, 2);
    EXPECT_EQ(_build.Read("Graphs/HeirBakedGraphHash.bin"), _build.Read("Graphs/TinyBakedGraphHash.bin"));
    EXPECT_EQ(_build.Read("Scenes/Heir.scene").find("\"Bush\""), std::string::npos);

    const auto files = _build.Files;
    const auto second = Build();
    EXPECT_EQ(second.Bakes, 0);
    EXPECT_EQ(second.Hash, first.Hash);
    EXPECT_TRUE(_build.Files == files);

    // what is kept is still held against the other content
    _source.Write(SpawnTableAddress("Boars") + ".asset", TableOf("0", "2"));
    EXPECT_EQ(Build().Faults.size(), 2u);

    _source.Delete("Maps/Heir.asset");
    Change(R"("Rows": [])");
    EXPECT_EQ(Build().Bakes, 1);
    for (auto& file : _build.List())
        EXPECT_EQ(file.find("Heir"), std::string::npos) << file;
}

TEST_F(LevelTool, MapsOfOneTextHaveOneHashThoughTheirLastDigitsDiffer)
{
    const auto hash = Build().Hash;
    const auto scene = _build.Read("Scenes/Tiny.scene");
    for (auto& [path, bytes] : _build.Files)
        if (path.starts_with("Cache/Maps/") && (path.ends_with(".scene.kept") || path.ends_with(".bin.kept")))
            bytes += '\n';
    EXPECT_EQ(Build().Hash, hash);
    EXPECT_NE(_build.Read("Scenes/Tiny.scene"), scene);

    Change(R"("Rows": [])");
    EXPECT_NE(Build().Hash, hash);
}

TEST_F(LevelTool, NamesEntryAndPlaceOfEachMistake)
{
    struct
    {
        const char *Sections, *Fault;
    } cases[] = {
        {R"("Props": [{ "Prop": "Brige", "Place": "Ford", "At": [[1, 0]] }])",
         "Props[0] at (13, 20): expected a prop of the table, found Brige"},
        {R"("Camps": [{ "Table": "Bears", "At": [[50, 10]] }])",
         "Camps[0] at (50, 10): expected a spawn table, found Bears"},
        {R"("Bushes": [{ "Place": "Fjord", "At": [[1, 2]] }])",
         "Bushes[0] at (1, 2): expected a place of the map, found Fjord"},
        {R"("TakesOver": "Tiny")", "TakesOver: expected a map that does not take over this one, found \"Tiny\""},
        {R"("Markers": [{ "Kind": "Monster", "Table": "Boars", "At": [[50, 10]] }])",
         "Markers[0] at (50, 10): expected a marker that is read, found a chest or monster marker without BySystem"},
        {R"("Markers": [{ "Table": "Boars", "BySystem": true, "At": [[50, 10]] }])",
         "Markers[0] at (50, 10): expected a marker that is read, found an actor marker with BySystem"},
        {R"("Props": [], "Places": [{ "Name": "Ford", "At": [12, 20] }], "Buildings": [{ "Prop": "Hut", "At": [[30, 35]] }])",
         "Buildings[0] at (30, 31.8): expected a route from the first start position to the door of Hut, found none"},
        {R"("Markers": [{ "Table": "Boars", "Kind": "Actor", "At": [[60, 40]] }], "Rows": [{ "Props": ["Fence"], "Lines": [[[56, 46], [56, 37], [65, 37]]] }])",
         "Markers[0] at (60, 40): expected a route from the first start position to Boars, found none"},
        {R"("Starts": [{ "At": [30, 14] }])",
         "Starts[0] at (27, 16.5): expected a route from the first start position to all of its circle, found none"},
        {R"("Props": [], "Places": [{ "Name": "Ford", "At": [12, 20] }], "Buildings": [])",
         "Starts[0] at (12, 10): expected a start in the largest region, since only that has routes, found a larger "
         "one"},
        {R"("IsOpen": false)", "Size at (6, 6): expected rocks or water before the area's edge, found a way from "
                               "the first start position"},
        {R"("Starts": [{ "At": [58, 11] }, { "At": [58, 28], "Radius": 1 }])",
         "Starts[1] at (58, 28): expected a way of at most 46 from Starts[0], found"},
        {R"("Camps": [{ "Table": "Boars", "At": [[26, 10]], "Monsters": [1, 1] }])",
         "Camps[0] at (26, 10): expected a camp at least 15 from Starts[0], found 14"},
        {R"("Markers": [{ "Table": "Boars", "At": [[50, 40]] }])",
         "Markers[0] at (50, 40): expected that the camera sees it, found Hut of Buildings[0] at (50, 35) before it"},
        {R"("Scatter": [{ "Name": "Lawn", "Props": ["GrassTuft"], "Density": 40 }])",
         "expected at most 220 props in 40 x 30"},
        {R"("Nodes": [{ "name": "Gate", "position": [40, 10, 0], "components": [{ "$type": "SceneCollider2D" }] }])",
         "Nodes at (40, 10): expected props for all that blocks, found a collider on Gate"},
    };
    for (auto& c : cases)
    {
        Change(c.Sections);
        const auto faults = Build().Faults;
        ASSERT_EQ(faults.size(), 1u) << c.Sections << testing::PrintToString(faults);
        EXPECT_TRUE(faults[0].starts_with("Maps/Tiny.asset: ") && faults[0].contains(c.Fault)) << faults[0];
    }
}

TEST_F(LevelTool, HoldsMapsAgainstTablesAndScenarios)
{
    auto scenario = [](const std::string& members) {
        return R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", )" + members + "}";
    };
    const auto table = SpawnTableAddress("Boars") + ".asset";
    struct
    {
        std::string File, Text, Fault;
    } cases[] = {
        {table, TableOf("0", "1.5"),
         "Maps/Tiny.asset: Buildings[0] at (51.4, 35.9): expected room for the radius 1.5 of Boar, found 1.1"},
        {table, TableOf("1", "0.6"), table + ": _categoryConfigs: expected the category 0, found none"},
        {"Lonely.asset", scenario(R"("MaxAvailableCenterStartPositions": 0, "MaxAvailableMiddleStartPositions": 0,
                     "MaxAvailableEdgeStartPositions": 0)"),
         "Maps/Tiny.asset: Starts at (12, 10): expected one that the scenario Lonely can offer, found none"},
    };
    const auto sound = _source.Files;
    for (auto& c : cases)
    {
        _source.Files = sound;
        _source.Write(c.File, c.Text);
        EXPECT_EQ(Build().Faults, std::vector{c.Fault});
    }
}

TEST_F(LevelTool, CoversAllWaterAndNoLand)
{
    Change(R"("Coast": { "Ragged": 2, "Points": [[9, 8], [58, 8], [60, 41], [38, 36], [9, 41]] },
              "Lakes": [{ "Points": [[30, 10], [36, 22], [48, 14]] }], "Bushes": [],
              "Props": [{ "Prop": "Bridge", "At": [[20, 20]], "Yaw": 20 }])");
    LayOutMap([](const Layout& layout) {
        const auto deck = layout.Pieces.back().Footprint();
        layout.Land.Samples.ForEach(Vector2(6, 6), Vector2(64, 44), [&](std::size_t sample, Vector2 point) {
            const float dryness = std::max(layout.Land.Shore.Values[sample], -deck.Distance(point));
            const float gap = SmallestGap(Outline::Circle(point, 0), layout.Water, 1);
            // cracks between boxes are far too narrow for anybody
            if (dryness < -0.3f)
                EXPECT_LT(gap, 0.2f) << PointText(point);
            else if (dryness > 0.3f)
                EXPECT_GT(gap, 0) << PointText(point);
        });
    });
}

TEST_F(LevelTool, ScattersAroundWhatIsThereAndLeavesFarPlacesAlone)
{
    const std::string wood = R"("Centre": [85, 25], "Size": [160, 40],
        "Markers": [{ "Name": "Herd", "Table": "Boars", "Place": "Ford", "Count": 3, "Ring": [10, 20] }],
        "Scatter": [{ "Name": "Wood", "Props": ["OakA", "Log", "RockLarge"], "Density": 4 }])";
    std::vector<std::vector<Vector2>> far;
    for (auto* change : {"", R"(, "Buildings": [], "Rivers": [{ "Points": [[0, 12], [40, 20]] }])"})
    {
        Change(wood + change);
        LayOutMap([&](const Layout& layout) {
            far.emplace_back();
            for (auto& piece : layout.Pieces)
            {
                if (piece.Entry != "Scatter[0]")
                    continue;
                if (piece.At.x > 100)
                    far.back().push_back(piece.At);
                auto isNear = [&](auto& other) { return other.Gap(piece.Footprint()) < 2; };
                EXPECT_EQ(std::ranges::count_if(layout.Blockers, isNear), 1) << "only itself";
                EXPECT_GT(layout.GapToRoad(piece.Footprint()), 0);
            }
            for (auto& marker : layout.Markers)
                EXPECT_FALSE(layout.FindHider(marker.At));
        });
    }
    EXPECT_GT(far[0].size(), 30u);
    EXPECT_EQ(far[0], far[1]);
}

TEST_F(LevelTool, AModelMustKeepToItsRow)
{
    const PropTable table{.Props = {{.Name = "Post",
                                     .Circle = 0.5f,
                                     .Blocks = Blocks::All,
                                     .Height = 2,
                                     .Reach = 0.8f,
                                     .Doors = {},
                                     .Colour = {},
                                     .Sound = {}}},
                          .Layers = {}};
    const struct
    {
        const char *Shapes, *Fault;
    } cases[] = {
        {"box 0 1 0  .45 1 .45", ""},
        {"box 0 1.5 0  .45 1.5 .45", "the height 2, found 3"},
        {"box 0 1 0  .45 1 .2", "that it reaches 0.5 at knee height"},
        {"box 0 1 0  .45 1 .45\nbox 0 1.8 0  1 .1 .1", "a reach of at most 0.8"},
        {"box 0 1 0  .45 1 .45\nnode Cap\npart oak\nball 0 2 0 .1", "one mesh"},
    };
    for (auto& c : cases)
    {
        MemoryFolder build,
            source({{"Materials/Actor.asset", R"({ "$type": "Material" })"},
                    {"Battle/Props/Post.model", std::string("paint oak #804020 #804020\npart oak hard\n") + c.Shapes}});
        const auto content = BuildContent(source, build, {.Trees = &_trees, .WithBakes = true});
        const auto faults = CheckPropModels(table, *content.Store, build);
        ASSERT_EQ(faults.size(), *c.Fault ? 1u : 0u) << c.Shapes;
        for (auto& fault : faults)
            EXPECT_PRED_FORMAT2(testing::IsSubstring, c.Fault, fault);
    }
}
