// Tries the built maps as a fresh installation would meet them.
//
//   map_walk [--bake] MAP...
//
// Each map must get its graph and its visibility grid without a bake. Then fighters walk, with the real movement, from
// every start position to every other and into every building. With --bake nobody walks: graph and grid are baked anew,
// and must equal what was shipped.

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/graph_bake.h"
#include "battle/match/ground/graph_files.h"
#include "battle/match/visibility/building_view.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "bots/path_finding/auto_navigation_system.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/scene_search.h"
#include "server/world/deployment/start_positions_local_storage.h"
#include "tests/support/arena.h"
#include "tests/support/content_demo.h"
#include "tests/support/own_folders.h"
#include "tests/support/staged/match.h"

using namespace Lib::Engine;
using namespace Lib::Engine::Pathfinding;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl;
using namespace Server::Visibility::BakedVisibility;
using App::Client::Battle::Views::Buildings::BuildingView;

namespace
{

// of the time that the route takes at full speed
constexpr float MostTime = 1.2f;

// One route and the fighter on it. PlanWalks fills in the ends and the building, WalkEverywhere
// the rest.
struct Walk
{
    Vector2 From, To;
    // the id of the one that it must end in; 0 for none
    std::uint16_t Building = 0;

    Entity Fighter{};
    float RouteSeconds = 0;
};

// Four start positions and three buildings give 4 * 3 walks between starts and 4 * 3 into
// buildings, 24 in all.
std::vector<Walk> PlanWalks()
{
    std::vector<Walk> walks;
    const Server::StartPositionsLocalStorage storage(nullptr);
    auto& starts = storage.AllStartPositions();
    for (auto& from : starts)
        for (auto& to : starts)
            if (from.Id != to.Id)
                walks.push_back({from.Position, to.Position});

    // The index in this list is the building's id, the same number that the cells of the grid
    // hold. Index 0 is skipped, because 0 means no building.
    auto buildings = BuildingView::GetAllBuildingsWithPersistentOrder();
    for (std::uint16_t id = 1; id < buildings.size(); id++)
        for (auto& from : starts)
            walks.push_back({from.Position, Footprint(*buildings[id]->InsidesColliders.at(0)).Pose.Position, id});
    return walks;
}

// Sends out all fighters, then checks each of them before every step of the simulation until he
// has arrived or his time is up. Returns whether all arrived.
bool WalkEverywhere(const BakedGraphProvider& ground, const VisibilityGrid& grid)
{
    using namespace Shared::System;
    Duels::Arena arena("walks", 1, [&](Staged::Battle& battle) {
        battle.World.AddSystem<AutoNavigationSystem<SingleProbeSmoothingStrategy>>(ground);
    });
    auto& entities = arena.Entities;
    auto& stats =
        Shared::Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass->GetStatsForLevel(1);
    // Only measures how long the routes are. The fighters get a target and find their own way
    // through the navigation system, on the same graph.
    PathFindingJob search(ground);

    // fighters pass through each other, so all walk at once
    auto walks = PlanWalks();
    for (auto& walk : walks)
    {
        walk.Fighter = Shared::CreateBotPlayerSubjectAtPosition(
                           entities, stats, arena.Battle.Identities.AllocateIdentity(), walk.From, 0, false)
                           .Entity;
        entities.Add(walk.Fighter, Server::Component::NavigationTarget{walk.To});
        // A route of 30 units at a speed of 3 takes 10 s, so its fighter fails after more than 12
        // s.
        walk.RouteSeconds = LengthOf(search.FindPath(walk.From, walk.To)) /
                            entities.Get<Shared::Component::Stats::SpeedMax>(walk.Fighter).Value;
    }

    // Kept now, because the loop below empties the list.
    const std::size_t count = walks.size();
    std::size_t arrived = 0;
    float slowest = 0;
    RunFrame(0);
    // Ends when the list is empty. Walks leave it on arrival or when their time is up, so a
    // fighter who is stuck can't hold it up for good.
    for (float seconds = 0; !walks.empty(); seconds += static_cast<float>(Clock::FixedStep()))
    {
        // The predicate also counts, prints and destroys. That works because erase_if asks it
        // exactly once for each walk.
        std::erase_if(walks, [&](const Walk& walk) {
            Vector2 place = entities.Get<Shared::Component::Space::TransformComponent>(walk.Fighter).Position;
            auto* cell = grid.GetCell(place);
            // Being near the target isn't enough for a building: the cell under the fighter must
            // belong to it. A place without a cell counts as outside.
            const bool isInside = walk.Building == 0 || (cell && cell->LocatedInsideBuildings.Contains(walk.Building));
            // Checked before the arrival, so a fighter who gets there too late still counts as a
            // failure.
            if (seconds > MostTime * walk.RouteSeconds)
                std::printf("  from %.1f, %.1f to %.1f, %.1f: after %.1f s he is at %.1f, %.1f\n", walk.From.x,
                            walk.From.y, walk.To.x, walk.To.y, seconds, place.x, place.y);
            else if (!isInside || glm::distance(place, walk.To) >= WAYPOINT_RADIUS)
                return false;
            else
            {
                arrived++;
                slowest = std::max(slowest, seconds / walk.RouteSeconds);
            }
            // Reached in both cases that end a walk; the entity goes together with its entry in
            // the list.
            entities.DestroyEntity(walk.Fighter);
            return true;
        });
        RunFrame(Clock::FixedStep());
    }
    std::printf("  %zu of %zu walks arrive, the slowest in %.2f of its route's time\n", arrived, count, slowest);
    return arrived == count;
}

// Needs the map to be open, as the new bake works on the scene that is loaded.
bool BakesWhatWasShipped(const std::string& map, const VisibilityGrid& shippedGrid)
{
    // The new graph is compressed first, so that it is compared in the form in which it was
    // shipped.
    const bool isGraphEqual = GraphFiles::TryLoadShipped(map) == CompressGraph(GenerateGraph(ObstaclesHash()));
    auto& grid = VisibilityGridGenerator::Generate();
    const bool isGridEqual = grid.Chunks == shippedGrid.Chunks && grid.CellsTypes == shippedGrid.CellsTypes;
    std::printf("  baked anew, the graph %s and the grid %s\n", isGraphEqual ? "is equal" : "DIFFERS",
                isGridEqual ? "is equal" : "DIFFERS");
    // Both results were worked out beforehand, so a difference in the graph doesn't hide one in
    // the grid.
    return isGraphEqual && isGridEqual;
}

bool TryMap(const std::string& map, bool isBaking)
{
    Staged::OpenMap(map);
    // Baking asks the collision scene about obstacles. If this count is the same after the graph
    // and the grid have been fetched, nothing was baked; so it must be read after the map is open
    // and before the provider is made.
    const auto queries = CollisionScene2D::Main().QueryCount();
    const BakedGraphProvider ground(map);
    auto grid = FindFirst<VisibilityGrid>();
    const bool isReady = grid && CollisionScene2D::Main().QueryCount() == queries;
    std::printf("%s: %s\n", map.c_str(), isReady ? "ready without a bake" : "NEEDS A BAKE");
    // A map that isn't ready stops here, which also keeps a missing grid from being dereferenced.
    return isReady && (isBaking ? BakesWhatWasShipped(map, *grid) : WalkEverywhere(ground, *grid));
}

}

int main(int count, char** arguments)
{
    std::vector<std::string> maps(arguments + 1, arguments + count);
    // Takes the option out wherever it stands, so that only names of maps remain.
    const bool isBaking = std::erase(maps, "--bake") > 0;
    if (maps.empty())
    {
        std::fputs("usage: map_walk [--bake] MAP...\n", stderr);
        return 2;
    }

    OwnFolders folders;
    // Counts the failures instead of stopping at the first, so every map gets its report.
    auto tryAll = [&] { return std::ranges::count_if(maps, [&](auto& map) { return !TryMap(map, isBaking); }) == 0; };
    return RunContentDemo(count, arguments, tryAll, DemoContent::Built);
}
