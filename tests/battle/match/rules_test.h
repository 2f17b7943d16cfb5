#pragma once

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/actor_info.h"
#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/baked_graph.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/loot/dropped_item.h"
#include "config/forward.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/base/function_ref.h"
#include "engine/base/random.h"
#include "engine/ecs/component_types.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/game_content_test.h"
#include "tests/support/staged/match_world.h"
#include "tests/support/ticked_wall_clock.h"

#include <cmath>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Staged::Testing
{

using namespace Impl::Shared;
using namespace Impl::Shared::Component::Stats;
using Component::Space::TransformComponent;
using Impl::Server::ActorInfo;
using Lib::Engine::Clock;
using Lib::Engine::Format;
using Lines = std::vector<std::string>;

inline const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// until a countdown of so many seconds is over
inline int TicksOf(double seconds) { return int(std::ceil(seconds / Clock::FixedStep())); }

template <class T>
T& ConfigAt(const std::string& path)
{
    return Lib::Engine::Deref(Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<T>("Config/" + path));
}

// Writes down what telemetry learns. Fighters are called by their numbers.
class Telemetry final : public Impl::Server::NoBattleStatistics
{
public:
    Lines Take() { return std::exchange(_lines, {}); }

private:
    static std::string NameOf(const ActorInfo& actor)
    {
        for (int number = 0; number < 10; ++number)
            if (actor.ActorId == IdOfPlayer(number).ToString())
                return std::to_string(number);
        return actor.ActorType.empty() ? "nobody" : actor.ActorType;
    }

    void NoteFall(std::string_view fall, const ActorInfo& actor, std::span<const LootId> loot, const ActorInfo& killer)
    {
        _lines.push_back(Format("{0} {1} by {2}", NameOf(actor), fall, NameOf(killer)));
        for (auto item : loot)
            _lines.back() += ", " + item.Resource()->ItemConfig->Name();
    }

    void ActorDied(Vector2, const ActorInfo& actor, std::span<const LootId> loot, const ActorInfo& killer,
                   const Configs::EffectConfig*, bool, std::string_view) override
    {
        NoteFall("dies", actor, loot, killer);
    }
    void ActorKnockedDown(Vector2, const ActorInfo& actor, std::span<const LootId> loot, const ActorInfo& killer,
                          const Configs::EffectConfig*, bool, std::string_view) override
    {
        NoteFall("falls", actor, loot, killer);
    }
    void RaiseAttemptFinished(Vector2, const ActorInfo& actor, const ActorInfo& raiser, bool isSuccessful,
                              float) override
    {
        _lines.push_back(Format("{0} {1} {2}", NameOf(raiser), isSuccessful ? "raises" : "leaves", NameOf(actor)));
    }
    void LootCollected(const ActorInfo& actor, LootId loot, bool isAutoLooted, const ActorInfo& origin) override
    {
        _lines.push_back(Format("{0} {1} {2} of {3}", NameOf(actor), isAutoLooted ? "finds" : "takes",
                                loot.Resource()->ItemConfig->Name(), NameOf(origin)));
    }
    void ActorCaptureChanged(Impl::Server::CaptureSubType step, Impl::Server::CaptureReason reason, Vector2, float,
                             const ActorInfo& target, const ActorInfo& source) override
    {
        _lines.push_back(
            Format("{0} and {1}: step {2}, reason {3}", NameOf(source), NameOf(target), int(step), int(reason)));
    }

    Lines _lines;
};

// A match by the game's rules on open ground around the map's middle. Nobody moves by himself.
class RulesTest : public GameContentTest
{
protected:
    static constexpr Vector2 Middle{600, 600};

    // Ends the match before, if any. Its humans are numbered from 0 and wait for their fighters.
    void Begin(int humans, int squadCapacity = 1,
               Lib::Engine::FunctionRef<void(ECS::World&, const Lib::Engine::Pathfinding::BakedGraphProvider&)>
                   addSystems = {})
    {
        _world.reset();
        Lib::Engine::Random::Reseed(1);
        _parameters = AssignBattle("default", 0, humans, squadCapacity);
        _world.emplace(*_parameters, Ground{_graph}, _telemetry);
        if (addSystems)
            addSystems(_world->World, _graph);
        _world->Start();
        Lib::Engine::RunFrame(0);
        _telemetry.Take();
    }

    MatchWorld& World() { return *_world; }
    ECS::EntityManager& Entities() { return _world->Entities; }
    Lines Reports() { return _telemetry.Take(); }

    // before the match begins
    static Configs::ScenarioConfig& Scenario() { return ConfigAt<Configs::ScenarioConfig>("Scenarios/Default"); }

    // in the real world, and without the shield of a newcomer
    Entity AddFighter(int number, Vector2 place = Middle)
    {
        auto fighter = _world->Deploy(number, place);
        Entities().Remove<InAstralWorld>(fighter);
        Entities().Add<InRealWorld>(fighter);
        Entities().Add<TagInitializedMaterialPlayer>(fighter);
        return fighter;
    }

    Entity AddActor(const std::string& name, Vector2 place = Middle)
    {
        auto actor = CreateActorAtPosition(Entities(), _world->Identities, place, 0,
                                           ConfigAt<Configs::Actor::ActorConfig>("Actors/" + name));
        Entities().Remove<ECS::Disabled>(actor);
        // its first tick fills its health
        Run();
        return actor;
    }

    void Run(int ticks = 1)
    {
        for (int i = 0; i < ticks; ++i)
            Lib::Engine::RunFrame(Clock::FixedStep());
    }

    // the ticks that it took; more than the most where it never held
    int RunUntil(Lib::Engine::FunctionRef<bool()> holds, int most = 1000)
    {
        int ticks = 0;
        for (; ticks <= most && !holds(); ++ticks)
            Run();
        return ticks;
    }

    void Put(Entity entity, Vector2 place) { Entities().Get<TransformComponent>(entity).SetLocalPosition(place); }
    std::int32_t& HealthOf(Entity actor) { return Entities().Get<Health>(actor).Value; }
    std::uint32_t IdOf(Entity entity) { return Entities().Get<Component::Identity>(entity).Value; }

    // It falls in the next tick.
    void Strike(Entity victim, Entity killer)
    {
        HealthOf(victim) = 0;
        Entities().Set(victim, LastActingOnMe{killer, {}, {}, float(Clock::Now())});
    }

private:
    static Lib::Engine::Pathfinding::BakedGraph OpenGround()
    {
        Lib::Engine::Pathfinding::BakedGraph graph({1300, 1300});
        for (int x = 1100; x < 1300; ++x)
            for (int y = 1100; y < 1300; ++y)
                graph.SetTraversability(x, y, true);
        return graph;
    }

    TickedWallClock _clock;
    Lib::Engine::Pathfinding::BakedGraphProvider _graph{OpenGround()};
    Telemetry _telemetry;
    std::unique_ptr<Model::BattleParameters> _parameters;
    std::optional<MatchWorld> _world;
};

}
