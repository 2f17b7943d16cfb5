// What fights cost in a full match: 30 fighters and 300 monsters among 100 standing shapes and 100 flying projectiles.

#include "battle/abilities/aiming/aim_systems.h"
#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/system_groups.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"
#include "tests/support/preload.h"
#include "tests/support/staged/battle.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <set>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using Component::Movement::DesiredVelocity;
using Component::ShapeData::RingSegmentShapeData;
using Component::Space::TransformComponent;
using Component::Stats::HumanPlayerId;
using Lib::Engine::CollisionScene2D;

namespace
{

constexpr int Fighters = 30, Monsters = 300, Areas = 100, Shots = 100;
// Has to equal the AutoAimRadius in Content. CountCandidates uses it to work out how many targets
// the aim search should look at.
constexpr float AimRadius = 8;
constexpr int Round = 50;
// A full circle in Round ticks, about 0.126 radians or 7.2 degrees per tick.
constexpr float Turn = 2 * std::numbers::pi_v<float> / Round;

template <class T>
T& Find(const char* name)
{
    // The result isn't checked, so the name has to be one of Content and the Preload of main has
    // to be alive.
    return *Preload::Resources().FindAtPath<T>(name);
}

// A battle whose movements repeat every Round ticks. The constructor fills it and lets it settle;
// after that Tick moves it on, while Seconds, QueriesOf and CountCandidates measure it as it
// stands.
class Match
{
public:
    explicit Match(int farAway) : _battle("1", Find<Configs::ScenarioConfig>("Scenario"), {})
    {
        _battle.Start();
        auto& config = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig;
        for (int i = 0; i < Fighters; ++i)
        {
            // The fighters come before Start is called, which takes the casters from _fighters.
            auto fighter = CreateHumanPlayerSubjectAtPosition(_entities, config, config.Stats,
                                                              _battle.Identities.AllocateIdentity(), Place(), i);
            Lib::Engine::Guid player;
            // One byte is enough to tell the players apart, as there are far fewer than 256.
            player.Digits[0] = static_cast<std::uint8_t>(i);
            _battle.Enter(player, fighter);
            _fighters.push_back(fighter.Entity);
        }
        for (int i = 0; i < Monsters; ++i)
            CreateActorAtPosition(_entities, _battle.Identities, Place(), 0, Find<Configs::Actor::ActorConfig>("Boar"));
        // Place gives -20 to 20, so these stand between 480 and 520 on both axes, out of reach of
        // everything in the middle.
        for (int i = 0; i < farAway; ++i)
            CreateDummyPlayerSubjectAtPosition(_entities, config, _battle.Identities.AllocateIdentity(),
                                               Place() + Vector2(500, 500));
        Start("Area", Areas);
        Start("Shot", Shots);
        // until the shots fly
        Tick(2);
        for (auto group : {_walkers, _shots})
            group.ForEach(
                [&](Entity entity, TransformComponent& transform) { _starts.emplace_back(entity, transform); });
        // Together with the two ticks above these make 100, exactly two rounds, so a measurement
        // starts at the beginning of a round. Memory that grows with the first contacts has been
        // allocated by then.
        Tick(98);
    }

    void Tick(int ticks)
    {
        for (int tick = 0; tick < ticks; ++tick)
        {
            // Everybody goes in circles, exactly the same each time, so that contacts repeat.
            float angle = Turn * float(_tick % Round);
            // Setting the places back removes whatever has added up in rounding and collisions, so
            // no round can drift into new contacts that need memory. In the very first tick the
            // list is still empty.
            if (_tick++ % Round == 0)
                for (auto& [entity, start] : _starts)
                    _entities.Set(entity, start);
            // The direction turns with the angle: (0, 1) at the start of a round and about (0, -1)
            // after 25 ticks.
            _walkers.ForEach([&](DesiredVelocity& velocity) { velocity.Value = {std::sin(angle), std::cos(angle)}; });
            _shots.ForEach([](TransformComponent& shot) { shot.SetLocalRotation(shot.LocalRotation() + Turn); });
            // A frame as long as the fixed step, so that each pass moves the battle on by one
            // tick.
            Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        }
    }

    // of the collision systems in one tick
    double Seconds()
    {
        // The group is updated by itself and nothing walks in between, so all 200 updates work on
        // the same places.
        auto& group = *_battle.World.FindSystem<System::CollisionSystemGroup>();
        double best = 1e9;
        for (int run = 0; run < 20; ++run)
        {
            auto start = ProcessorSeconds();
            for (int i = 0; i < 10; ++i)
                group.Update();
            best = std::min(best, (ProcessorSeconds() - start) / 10);
        }
        return best;
    }

    // Updates one system once and returns by how much the counter of the main collision scene has
    // risen. The system has to exist in the world, as the pointer isn't checked.
    template <class TSystem>
    double QueriesOf()
    {
        auto before = CollisionScene2D::Main().QueryCount();
        _battle.World.FindSystem<TSystem>()->Update();
        return double(CollisionScene2D::Main().QueryCount() - before);
    }

    // of all fighters
    int CountCandidates()
    {
        // Counts pairs, so a target near three fighters counts three times.
        int count = 0;
        ECS::Query living = _entities.MakeQuery().All<Component::Stats::TagAlive, TransformComponent>();
        for (auto fighter : _fighters)
        {
            auto place = _entities.Get<TransformComponent>(fighter).Position;
            living.ForEach([&](Entity target, TransformComponent& transform) {
                auto radius = _entities.Get<Component::ColliderRadius>(target).Value;
                // Measured to the edge of the target: a fighter with radius 0.5 at a distance of
                // 8.4 counts, as 7.9 is below 8, while a monster with radius 0.6 at 8.7 doesn't.
                count += target != fighter && glm::distance(place, transform.Position) - radius < AimRadius;
            });
        }
        return count;
    }

private:
    Vector2 Place()
    {
        std::uniform_real_distribution<float> coordinate(-20, 20);
        float x = coordinate(_random);
        return {x, coordinate(_random)};
    }

    void Start(const char* graph, int count)
    {
        for (int i = 0; i < count; ++i)
        {
            // The fighters take turns: of 100 effects the first ten cast four each and the other
            // twenty three each.
            auto caster = _fighters[std::size_t(i % Fighters)];
            auto effect = CreateEffect(
                _entities, _battle.Identities,
                {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(&Find<Configs::EffectConfig>(graph)),
                 .Caster = caster,
                 .Subject = _entities.Get<Component::Identity>(caster).CreateSubject(caster)});
            // Gives the effect a place of its own, so the effects of one caster don't all lie on
            // top of each other.
            _entities.Set(effect, TransformComponent(Place(), float(i)));
        }
    }

    // The fixed seed gives each Match the same places for its fighters and monsters, so two of
    // them can be compared.
    std::mt19937 _random{1};
    // Members are initialised in the order of their declaration. The reference and the queries
    // below are made from the battle, so it has to stay above them.
    Staged::Battle _battle;
    ECS::EntityManager& _entities = _battle.Entities;
    std::vector<Entity> _fighters;
    ECS::Query _walkers = _entities.MakeQuery().All<TransformComponent, DesiredVelocity, HumanPlayerId>();
    ECS::Query _shots = _entities.MakeQuery().All<TransformComponent, Component::ShapeData::ProjectileComponent>();
    // The places after the second tick, to which Tick returns at the start of each round.
    std::vector<std::pair<Entity, TransformComponent>> _starts;
    int _tick = 0;
};

// Asks for 10,000 radii from 1 to just under 5, the 2,500th step being 2, and counts the different
// addresses of the edges. The collection stays alive all the while, so the polygons it keeps can't
// share an address. A bar of 20 holds only if nearby radii share a polygon.
int PolygonsOfAGrowingRing()
{
    CollidersFabric areas;
    std::set<const void*> polygons;
    for (int test = 0; test < 10000; ++test)
    {
        float radius = 1 + 4 * float(test) / 10000;
        RingSegmentShapeData ring{.TriggeredBy = {}, .Angle = 360, .MinRadius = 1, .MaxRadius = radius};
        polygons.insert(areas.GetCollider(ring).Shape.Edges().data());
    }
    return int(polygons.size());
}

// Find uses the bare names, while the entries refer to each other as Preloaded/Bite or
// Preloaded/Area. The monsters bite with the same Area effect that Start places.
const std::map<std::string, std::string> Content{
    {"GameConfig.asset", R"({ "$type": "GameConfig", "GeneralConfig": { "AutoAimRadius": 8 }, "PlayerConfig": {
        "ColliderRadius": 0.5, "Stats": { "Base": { "HealthCap": 100, "Speed": 5 }, "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 100, "Speed": 5 } } } })"},
    {"Scenario.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    {"Boar.asset", R"({ "$type": "MonsterConfig", "ColliderRadius": 0.6, "Stats": { "HealthCap": 300 },
        "_strategy": "MobOneSkillStrategy", "MobOneSkillStrategy": { "SkillCard": "Preloaded/Bite" } })"},
    {"Bite.asset", R"({ "$type": "CardConfig", "_ability": ":Ability",
        "$nested": { "Ability": { "$type": "AbilityConfig", "_effect": "Preloaded/Area" } } })"},
    {"Area.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "area": { "$type": "CircleShapeNode", "Lifecycle": { "Duration": 1000 }, "Transform": { "FollowParent": "Nothing" },
          "Shape": { "CircleRadius": 2 } } },
        "Edges": [ "start.OnStart -> area.Start" ] })"},
    {"Shot.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "arrow": { "$type": "ProjectileNode", "Lifecycle": { "Duration": 1000 },
          "Transform": { "FollowParent": "Nothing" } },
        "flight": { "$type": "MoveNode", "Lifecycle": { "Duration": 1000 }, "Move": { "Speed": 20 } } },
        "Edges": [ "start.OnStart -> arrow.Start", "arrow.OnStart -> flight.Start", "arrow.Self -> flight.Target" ] })"}};

}

int main()
{
    // The types and components come first, because the content names them and is read by Preload.
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(Content);
    Lib::Engine::SetLayerNames({"Default", "ServerCharacters", "Force Fields", "Static Obstacles"});
    // nobody stands in another's way
    Lib::Engine::CollisionRules rules;
    // Layer 1 is ServerCharacters, the second name in the list above. The number has to follow if
    // that list changes.
    rules.Layers.Ignore(1, 1);
    CollisionScene2D::Main().SetRules(rules);

    auto match = std::make_unique<Match>(0);
    // Read after the constructor has run its 100 ticks, so building and settling aren't counted.
    // The 1,000 ticks are 20 full rounds.
    auto before = AllocationCount.load();
    match->Tick(1000);
    bool holds = PrintBar("duel: allocations of 1,000 ticks", double(AllocationCount - before), 0);
    // One query per area and two per projectile, 300 in all.
    holds &= PrintBar("duel: collision queries for 100 areas and 100 projectiles",
                      match->QueriesOf<System::CollisionSystemGroup>(), Areas + 2 * Shots);
    holds &= PrintBar("duel: sight rays per candidate of all fighters' aim searches",
                      match->QueriesOf<System::AddAimSystem>() / match->CountCandidates(), 1);

    // Taken while the first match still exists, as the comparison below needs it after the match
    // is gone.
    auto seconds = match->Seconds();
    // its colliders would lie among the others
    match.reset();
    // A thousand distant fighters may add at most half to the time. If each shape were tested
    // against everybody, the cost would grow with their number.
    holds &= PrintBar("duel: collision systems with 1,000 fighters more far away / without",
                      Match(1000).Seconds() / seconds, 1.5);
    holds &= PrintBar("duel: polygons of a ring that grows from 1 to 5", PolygonsOfAGrowingRing(), 20);
    return holds ? 0 : 1;
}
