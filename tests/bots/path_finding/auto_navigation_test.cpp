/*
 * Sends one fighter through a yard with a wall and a block and checks where he gets to and how
 * often a route is searched. The walls are baked into a graph, which the navigation system inside
 * the arena uses. The rows form one long walk, so a row's start depends on the rows before it, and
 * changing one may upset those after it. A second test drives the plain path-following strategy
 * without a world.
 */
#include "bots/path_finding/auto_navigation_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/graph_bake.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/clock.h"
#include "tests/support/arena.h"
#include "tests/support/level_test.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Lib::Engine::Pathfinding;
using Component::Space::TransformComponent;
using Server::Component::NavigationTarget;

// 40 by 40 units with a wall in the middle, open at its upper end, and a great block in a corner
class Navigation : public LevelTest
{
protected:
    Navigation()
    {
        // Centre and size: the wall covers x from 19 to 21 and y from 0 to 24, the block 26 to 40
        // both ways. Both must stand before the graph is made from them.
        AddWall({20, 12}, {2, 24});
        AddWall({33, 33}, {14, 14});
        Ground.emplace(GenerateGraph(0, {80, 80}));
        Yard.emplace("navigation", 1, [&](Staged::Battle& battle) {
            Navigator = &battle.World.AddSystem<AutoNavigationSystem<SingleProbeSmoothingStrategy>>(*Ground);
        });
        Fighter = Yard->AddFighter(*Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass, {});
        Lib::Engine::RunFrame(0);
    }

    Vector2& Place() { return Yard->Entities.Get<TransformComponent>(Fighter).Position; }

    // The navigation system is built on the graph, so Ground is declared before Yard and outlives
    // it.
    std::optional<BakedGraphProvider> Ground;
    std::optional<Duels::Arena> Yard;
    AAutoNavigationSystem* Navigator = nullptr;
    Entity Fighter;
};

// Each row goes on where the one before ended. He runs a third of a unit in a tick.
TEST_F(Navigation, LeadsAFighterToHisTarget)
{
    // A new search is due when the target is half a unit from where the last search put it: 10.49
    // is too little, 10.5 enough, though that last move was just 0.01. The target (36, 36) lies 10
    // inside the block, far beyond the 4.75 that the tries reach in one tick, so he stays where he
    // is.
    const struct
    {
        const char* What;
        std::optional<Vector2> PutAt;
        Vector2 Target;
        int Ticks, Searches;
        // where he is then, give or take
        Vector2 Place;
        float Within;
    } steps[] = {
        {"no target", {{10, 5}}, {0, 0}, 3, 0, {10, 5}, 0},
        {"he gets a direction", {}, {10, 15}, 1, 1, {10, 5}, 0},
        {"and moves in the next tick", {}, {10, 15}, 1, 0, {10, 5.33f}, 0.01f},
        {"the target moves a little", {}, {10.49f, 15}, 1, 0, {10, 5.66f}, 0.01f},
        {"and more", {}, {10.5f, 15}, 1, 1, {10, 6}, 0.1f},
        {"he arrives and stands", {}, {10.5f, 15}, 60, 0, {10.5f, 15}, WAYPOINT_RADIUS},
        {"a short free way needs no search", {}, {10, 10}, 20, 0, {10, 10}, WAYPOINT_RADIUS},
        {"and back", {}, {10.5f, 15}, 20, 0, {10.5f, 15}, WAYPOINT_RADIUS},
        // the route is 30 long, 91 ticks
        {"round the wall, cutting corners", {}, {30, 15}, 88, 1, {30, 15}, 1},
        {"pushed behind the wall he loses the route", {{10, 15}}, {30, 15}, 1, 0, {10, 15}, 0.4f},
        {"and finds a new one", {}, {30, 15}, 100, 1, {30, 15}, WAYPOINT_RADIUS},
        {"leaning against the wall", {{21.5f, 10}}, {30, 10}, 40, 1, {30, 10}, WAYPOINT_RADIUS},
        // tries reach 4.75 in the first tick, and nothing is free so near
        {"a target deep in the block", {}, {36, 36}, 1, 1, {30, 10}, 1},
        {"a free one after it", {}, {30, 20}, 3, 3, {30, 10}, 2},
        {"the tries go on from there, 5 away", {{10, 15}}, {19.2f, 15}, 1, 1, {10, 15}, 0.4f},
        {"a target in the wall is moved just out of it", {}, {19.2f, 10}, 90, 1, {19.2f, 10}, 3},
        {"a target at the wall's edge", {{5, 10}}, {18.6f, 10}, 1, 1, {5, 10}, 0.4f},
        {"it comes out, by less than a new route takes", {}, {18.4f, 10}, 60, 1, {18.4f, 10}, WAYPOINT_RADIUS},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(step.What);
        // Rows without a place leave him where the last one ended, so routes begun there carry on.
        if (step.PutAt)
            Yard->Entities.Set(Fighter, TransformComponent(*step.PutAt, 0));
        Yard->Entities.Add(Fighter, NavigationTarget{step.Target});
        auto searches = Navigator->SearchCount();
        // One fixed step per frame makes a frame exactly one tick.
        for (int tick = 0; tick < step.Ticks; tick++)
            Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        // The counter runs on through the whole walk, so a row looks at the difference.
        EXPECT_EQ(Navigator->SearchCount() - searches, std::uint64_t(step.Searches));
        EXPECT_LE(glm::distance(Place(), step.Place), step.Within) << Place().x << ", " << Place().y;
    }
}

TEST(NoSmoothing, VisitsEveryPoint)
{
    const Vector2 route[] = {{0, 0}, {4, 0}, {4, 4}};
    NoSmoothingStrategy strategy;
    // With a radius of 0.5 a point counts as reached at exactly that distance. From (1, 0) he
    // heads for (4, 0) and not straight for the end; at (4, 0.5) that point is done and the way
    // leads up; at (4, 3.5) the last one is reached and there is no direction left.
    strategy.Init(0.5f, route);
    EXPECT_EQ(strategy.TryGetMoveDirection({1, 0}, {4, 4}), Vector2(1, 0));
    EXPECT_EQ(strategy.TryGetMoveDirection({4, 0.5f}, {4, 4}), Vector2(0, 1));
    EXPECT_EQ(strategy.TryGetMoveDirection({4, 3.5f}, {4, 4}), std::nullopt);
}

}
