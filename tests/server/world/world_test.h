/*
 * Sets up a level on which a test can run a whole server battle. The constructor prepares the
 * nodes and configs, Begin builds a referee and a world for one battle, Deploy brings a human's
 * fighter in, and Run moves the frame loop on; a test then reads Results or asks PlaceOf. Deploy
 * and PlaceOf go through World, so Begin must have been called first.
 */
#pragma once

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/ground/player_start_position_behaviour.h"
#include "config/bots/bot_preset.h"
#include "config/bots/bot_spawn_strategy.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "server/world/battle_world.h"
#include "tests/server/world/referee.h"
#include "tests/support/level_test.h"
#include "tests/support/staged/match_world.h"

namespace Mechanic::Battle::Staged
{

using Impl::Server::BattleWorld;
using Lib::Engine::Clock;

// A server's battle on open ground with three start positions, and without bots unless a test plans them. Those stand
// still.
class WorldTest : public LevelTest
{
protected:
    using Scenario = Impl::Shared::Configs::ScenarioConfig;

    WorldTest()
    {
        for (float x : {570, 600, 630})
            NodeAt({x, 600}).AddComponent<Impl::Shared::PlayerStartPositionBehaviour>();
        auto& scenario = ConfigAt<Scenario>("Scenarios/Default");
        scenario.BotSpawnStrategies.clear();
        scenario.SelectStartPositionsByType = false;
        // the ground has no routes
        for (auto* preset :
             Lib::Engine::Resources::ResourceProvider::Instance().Resources<Impl::Shared::Configs::BotPreset>())
            preset->GoalsGroups.clear();
        Lib::Engine::RunFrame(0);
    }

    template <class T>
    static T& ConfigAt(const std::string& path)
    {
        // Puts Config/ in front, so Scenarios/Default is looked up as Config/Scenarios/Default.
        // The result is a reference, which lets a test change what it found.
        return Lib::Engine::Deref(Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<T>("Config/" + path));
    }

    // Ends the battle before.
    void Begin(std::unique_ptr<Model::IBattleParams> parameters)
    {
        // The old world goes before the parameters and the referee it was built with are replaced.
        World.reset();
        // The same seed each time, so a battle's chances don't depend on the numbers drawn before
        // it.
        Lib::Engine::Random::Reseed(1);
        _parameters = std::move(parameters);
        World.emplace(*_parameters, Results.emplace(*_parameters), nullptr,
                      Impl::Server::BattleStaging{&_ground, &_statistics});
    }
    void Begin(int humans, int squadCapacity = 1) { Begin(AssignBattle("default", 0, humans, squadCapacity)); }

    // in the real world, and without the shield of a newcomer
    Entity Deploy(int human, std::int32_t startPosition = 1)
    {
        using namespace Impl::Shared::Component::Stats;
        // The fighter can be asked for only once it has been spawned. Its tags are then swapped by
        // hand, so it is in the real world as soon as this returns.
        World->SpawnPlayerAtStartPosition(IdOfPlayer(human), startPosition);
        auto fighter = World->GetPlayerSubject(IdOfPlayer(human)).Entity;
        World->Entities().Remove<InAstralWorld>(fighter);
        World->Entities().Add<InRealWorld>(fighter);
        World->Entities().Add<TagInitializedMaterialPlayer>(fighter);
        return fighter;
    }

    // at least one tick
    static void Run(double seconds = 0)
    {
        // Rounds up to whole ticks: time for 2.5 steps leaves 1.5, 0.5 and then -0.5, so three
        // frames run.
        do
            Lib::Engine::RunFrame(Clock::FixedStep());
        while ((seconds -= Clock::FixedStep()) > 0);
    }

    Vector2 PlaceOf(Entity entity)
    {
        return World->Entities().Get<Impl::Shared::Component::Space::TransformComponent>(entity).Position;
    }

private:
    static Lib::Engine::Pathfinding::BakedGraph OpenGround()
    {
        Lib::Engine::Pathfinding::BakedGraph graph({1400, 1400});
        for (int x = 1000; x < 1400; ++x)
            for (int y = 1000; y < 1400; ++y)
                graph.SetTraversability(x, y, true);
        return graph;
    }

    Lib::Engine::Pathfinding::BakedGraphProvider _ground{OpenGround()};
    Impl::Server::NoBattleStatistics _statistics;
    std::unique_ptr<Model::IBattleParams> _parameters;

protected:
    std::optional<Referee> Results;
    // Last of the members, so it is destroyed first, while the referee, parameters, ground and
    // statistics given to it still exist.
    std::optional<BattleWorld> World;
};

}
