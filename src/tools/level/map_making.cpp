#include "tools/level/map_making.h"

#include "battle/match/ground/graph_files.h"
#include "battle/match/visibility/building_view.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "engine/scene/scene_node.h"
#include "tools/level/client_files.h"
#include "tools/level/json_writing.h"
#include "tools/level/layout_checks.h"
#include "tools/level/minimap.h"
#include "tools/level/open_ground.h"
#include "tools/level/plan.h"
#include "tools/level/scene_text.h"

namespace App::Level
{

using namespace Lib::Engine;
using namespace Lib::Engine::Pathfinding;
using App::Client::Battle::Views::Buildings::BuildingView;
using Mechanic::Battle::Impl::Server::Visibility::BakedVisibility::VisibilityGridGenerator;

static void WriteGraph(const std::string& map, const BakedGraph& graph, IContentFolder& files)
{
    auto write = [&](const std::filesystem::path& path, const std::vector<std::uint8_t>& bytes) {
        files.Write(path.generic_string(), {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    };
    const GraphFiles paths(GraphFiles::SHIPPED_FOLDER, map);
    const auto packed = CompressGraph(graph);
    write(paths.HashPath, packed.Hash);
    write(paths.GridPath, packed.Grid);
    write(paths.JumpPath, packed.Jump);
}

MadeMap MakeMap(const std::string& map, const MapText& text, const PropTable& table, const PropParts& props,
                const IContentFolder& source, const LevelOptions& level, MapFaults& faults)
{
    const auto layout = LayOut(text, table, faults);
    CheckLayout(layout, faults);

    const auto project = source.Read(ProjectFile);
    auto roots = PrepareGround(GroundRoots(layout), project);
    const OpenGround open(roots, project);
    const auto routes = BakeRoutes(layout, level.GraphSize, faults);
    BuildingView::CheckAllInsidesColliders();
    const auto& grid = VisibilityGridGenerator::Generate();

    if (auto* show = level.Show)
    {
        show->Pictures.Write(map + "-minimap.png", WritePng(DrawMinimap(layout).Picture()));
        show->Pictures.Write(map + "-plan.png", WritePng(DrawPlan(layout, routes, grid, source).Picture()));
        show->Summaries += Summary(map, layout, routes);
    }

    MadeMap made{MapReport::Of(layout), {}};
    if (faults.Any())
        return made;

    roots.push_back(JsonValue::Object{{"name", grid.Node().Name()}, {"components", JsonValue::Array{MembersOf(grid)}}});
    std::ranges::move(PlayRoots(layout), std::back_inserter(roots));
    made.Files.Write("Scenes/" + map + ".scene", SceneText(std::move(roots)));
    WriteGraph(map, routes.Graph.Graph(), made.Files);
    WriteClientFiles(map, layout, props, made.Files);
    return made;
}

}
