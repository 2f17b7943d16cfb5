/*
 * Checks in which tick each consequence of a strike shows, from the release of a button to the
 * death of the target. A duel puts two fighters into an arena, connects a client to it and has one
 * of them begin a cast. Each tick then runs one fixed step and becomes a line of text: first what
 * a witness saw during the frame, then what has become true by its end, then what the client got.
 * The test compares these lines in turn, so a system that runs earlier or later shows as words
 * that have moved.
 */
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/factory/create_fighter.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/ecs/buffer.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/layers.h"
#include "tests/support/arena.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Impl::Shared::Component;
using Events::Payload::ActorAttackedEvent;
using Events::Payload::DamageEvent;
using Events::Payload::DeathEvent;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

namespace
{

// Reads the events that one player's client gets.
class EventReader final : public ECS::Serialization::Tests::PacketReceiver
{
public:
    // Reads whatever packets are waiting and keeps their records until Forget, so that a second
    // question in the same tick still finds what the first one read.
    template <class T>
    bool HasGot()
    {
        // The exchange leaves an empty list behind, so no packet is read twice. Schemas go first,
        // before the snapshots that arrived with them.
        for (auto& schemas : std::exchange(Schemas, {}))
            _client.ReadSchemas(schemas);
        for (auto& snapshot : std::exchange(Snapshots, {}))
            for (auto record : _client.Read(snapshot))
                _records.push_back(record);
        return std::ranges::any_of(_records, [&](Entity record) { return _client.Entities.Has<T>(record); });
    }

    // Tick calls this before its frame. Otherwise a hit from an earlier tick could be told again,
    // as what was sent isn't compared with the tick before.
    void Forget() { _records.clear(); }

private:
    ECS::Serialization::Tests::Client _client{ReplicatedBattleTypes()};
    std::vector<Entity> _records;
};

// One strike has to be enough: the damage of 99 exceeds the cap of 40, and the circle's radius of
// 2 reaches the enemy at a distance of 1. Code below finds "Card" and "Strike" by name.
const std::map<std::string, std::string> Content{
    {"GameConfig.asset", R"({ "$type": "GameConfig", "PlayerConfig": { "ColliderRadius": 0.5,
        "Stats": { "Base": { "HealthCap": 40, "Vulnerability": 1 }, "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 40, "Vulnerability": 1 } } } })"},
    {"Scenario.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    {"Stun.asset", R"({ "$type": "StunStatusConfig" })"},
    {"Strike.asset", R"({ "$type": "AbilityConfig", "InteractiveCasting": true, "CastingDuration": 1,
        "_isInterruptedByAttack": true, "_effect": "Preloaded/Blow" })"},
    {"Blow.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "area": { "$type": "CircleShapeNode", "Lifecycle": { "Duration": 0.2 }, "Shape": { "CircleRadius": 2 } },
        "hit": { "$type": "InstantDamage", "Amount": 99, "StatMultiplier": 0 },
        "stun": { "$type": "ApplyStatus", "ParametrizedStatusConfig": "Preloaded/Stun",
          "IndependentDuration": 1 } },
        "Edges": [ "start.OnStart -> area.Start", "area.OneShot -> hit.Invoke", "area.OneShot -> stun.While" ] })"},
    {"Card.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Strike" })"},
};

// A fighter strikes an enemy who is about to do the same.
class Duel
{
public:
    // Two frames settle the arena, and a third lets the enemy start his cast, so that the strike
    // has something to interrupt. The fighter's release is only put into his input here: the first
    // Tick runs it.
    Duel()
    {
        _arena.Battle.Connect({}, _client);
        Lib::Engine::RunFrame(0);
        Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        _arena.Input(_enemy).FiredAbilities = {{AbilityActionEnum::Skill1, {}, AbilityActionEventEnum::Pressed}};
        Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        _arena.Input(_enemy).FiredAbilities.clear();
        _arena.Input(_fighter).FiredAbilities = {{AbilityActionEnum::Skill1, {}, AbilityActionEventEnum::Released}};
        // Set after the frames above, so they aren't witnessed. The callback keeps `this`, so a
        // Duel must stay where it was made.
        _arena.SetWitness([this] { Witness(); });
        _before = Observe();
    }

    // what is new, in the order in which it is looked at
    std::string Tick()
    {
        // Must come before the frame, during which Witness already adds to the text.
        _news.clear();
        _client.Forget();
        Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
        // The release counts for one tick only. Left in place, it would be given again in each of
        // the following ones.
        _arena.Input(_fighter).FiredAbilities.clear();

        auto now = Observe();
        // Tells only what turns from false to true. "effect ended" also holds before the first
        // effect, but _before has it by then, so it is told only after an effect has come and
        // gone.
        for (std::size_t i = 0; i < now.size(); ++i)
            if (now[i].second && !_before[i].second)
                Tell(now[i].first);
        _before = now;
        if (_client.HasGot<DamageEvent>())
            Tell("hit sent");
        if (_client.HasGot<DeathEvent>())
            Tell("death sent");
        return _news;
    }

private:
    using Facts = std::vector<std::pair<std::string, bool>>;

    // Runs while the members are being initialised, so it may use only _count and _arena, which
    // are declared above the two fighters.
    Entity AddFighter(Vector2 place)
    {
        auto& config = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig;
        auto number = ++_count;
        auto fighter = CreateHumanPlayerSubjectAtPosition(_arena.Entities, config, config.Stats,
                                                          _arena.Battle.Identities.AllocateIdentity(), place, number);
        // Every card is the same one, so the skill button leads to Strike whichever card it stands
        // for.
        for (int i = 0; i < Inventory::Card::ALL_CARDS_COUNT; ++i)
            _arena.Entities.Get<ECS::Buffer<Inventory::Card>>(fighter.Entity)
                .Add({ResourceId<Configs::CardConfig>::GetId(
                    Preload::Resources().FindAtPath<Configs::CardConfig>("Card"))});
        Staged::Guid player;
        // The last digit is 0 for the fighter and 1 for the enemy, which keeps the two players
        // apart.
        player.Digits.back() = static_cast<std::uint8_t>(number - 1);
        _arena.Battle.Enter(player, fighter);
        return fighter.Entity;
    }

    void Tell(const std::string& what) { _news += (_news.empty() ? "" : ", ") + what; }

    // what systems see during the tick
    void Witness()
    {
        // These are told whenever they are there, not just when they are new. That's why "shape
        // tested" stands in four of the expected lines but "shape on" in one. Their order is that
        // of the checks here, not of events within the tick.
        if (!_shapes.IsEmpty())
            Tell("shape tested");
        if (!_hits.IsEmpty())
            Tell("hit seen");
        if (!_attacks.IsEmpty())
            Tell("attack seen");
        if (!_deaths.IsEmpty())
            Tell("death seen");
    }

    // at the end of a tick
    Facts Observe()
    {
        auto& entities = _arena.Entities;
        auto& may = entities.Get<Movement::ActionPermissions>(_enemy);
        auto strike = ResourceId<Configs::AbilityConfig>::GetId(
            Preload::Resources().FindAtPath<Configs::AbilityConfig>("Strike"));
        auto& cooldowns = *_arena.Battle.World.FindSystem<System::CooldownSystem>();
        // Tick compares these by index with the last tick's, so each call must give the same facts
        // in the same order, which is also their order in the text.
        return {
            {"charge taken", !cooldowns.HasUnusedCooldownCharges(_fighter, strike)},
            {"effect made", _arena.EffectCount() > 0},
            {"shape on", !_shapes.IsEmpty()},
            {"no health", entities.Get<Stats::Health>(_enemy).Value == 0},
            {"stunned", entities.Has<Motion::Status::StunStatus>(_enemy)},
            {"may do nothing", !may.AllowWalk && !may.AllowManualRotate && !may.AllowRegularCast &&
                                   !may.AllowInstantConsumableCast && !may.AllowUpdateCast},
            {"cast ended", !entities.Has<Casting::CastingComponent>(_enemy)},
            {"dead", !entities.Has<Stats::TagAlive>(_enemy)},
            {"effect ended", _arena.EffectCount() == 0},
        };
    }

    int _count = 0;
    Arena _arena{"1"};
    Entity _fighter = AddFighter({0, 0});
    Entity _enemy = AddFighter({1, 0});
    ECS::Query _shapes = _arena.Entities.MakeQuery().All<ShapeData::CircleShapeData>();
    ECS::Query _hits = _arena.Entities.MakeQuery().All<DamageEvent>();
    ECS::Query _attacks = _arena.Entities.MakeQuery().All<ActorAttackedEvent>();
    ECS::Query _deaths = _arena.Entities.MakeQuery().All<DeathEvent>();
    EventReader _client;
    Facts _before;
    std::string _news;
};

}

// The types, components, content and layer names have to be there before the Duel, whose members
// already look up configs. The Preload is declared first and so outlives it.
TEST(RunOrder, LeadsFromTheButtonToTheDeath)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(Content);
    Lib::Engine::SetLayerNames({"Default", "ServerCharacters", "Force Fields", "Static Obstacles"});

    Duel duel;
    // Each stage shows a tick after its cause: the shape is made in the first tick and takes the
    // health in the second, the hit is seen and the enemy dies in the third, and the death is seen
    // in the fourth. The client gets both events in the ticks in which the witness sees them.
    for (auto* expected : {
             "charge taken, effect made, shape on",
             "shape tested, no health, stunned, may do nothing",
             "shape tested, hit seen, attack seen, cast ended, dead, hit sent",
             "shape tested, death seen, death sent",
             "shape tested",
             "effect ended",
         })
        EXPECT_EQ(duel.Tick(), expected);
}

}
