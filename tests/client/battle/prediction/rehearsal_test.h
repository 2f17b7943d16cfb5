#pragma once

#include "battle/match/ground/baked_graph.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "client/battle/facade/battle_facade.h"
#include "engine/ecs/world.h"
#include "tests/support/client_test.h"
#include "tests/support/rehearsal/stage.h"

// The whole client against the real server, on a simulated clock and a map of open ground.
class RehearsalTest : public ClientTest
{
protected:
    static constexpr double FrameTime = 1.0 / 60;

    explicit RehearsalTest(Changes changes = {}) : ClientTest(WithOpenMap(std::move(changes)))
    {
        StartClient({"-disableMeta"});
    }

    ~RehearsalTest() override
    {
        Stage.reset();
        for (auto& line : Log.Lines())
            EXPECT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ") || line.contains("no URI")) << line;
    }

    // from the menus
    void Enter(Rehearsal::Plan plan = {})
    {
        PlayUntil([] { return Rehearsal::Stage::ObstacleToOpening().empty(); });
        plan.Place = Rehearsal::Vector2(600, 600);
        plan.Ground = &_ground;
        Stage.emplace(plan);
        PlayUntil([&] { return Stage->Obstacle().empty(); });
    }

    static void Run(int frames)
    {
        while (frames-- > 0)
            Lib::Engine::RunFrame(FrameTime);
    }

    static App::Client::Battle::BattleFacade& Facade() { return *App::Client::Battle::BattleFacade::Find(); }
    static Lib::Engine::ECS::World& World() { return *Facade().BattleScope().World(); }

    std::optional<Rehearsal::Stage> Stage;

private:
    static Changes WithOpenMap(Changes changes)
    {
        changes["Scenes/BattleMap.scene"] =
            R"({ "roots": [{ "name": "Start", "position": [600, 0, 600], "PlayerStartPositionBehaviour": {} }] })";
        return changes;
    }

    static Lib::Engine::Pathfinding::BakedGraph OpenGround()
    {
        Lib::Engine::Pathfinding::BakedGraph graph({1400, 1400});
        for (int x = 1000; x < 1400; ++x)
            for (int y = 1000; y < 1400; ++y)
                graph.SetTraversability(x, y, true);
        return graph;
    }

    const Lib::Engine::Pathfinding::BakedGraphProvider _ground{OpenGround()};
};
