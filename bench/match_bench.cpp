// Checks what it costs a server to play a whole match, to tell all its players what they may know, to create actors and
// to roll their loot.

#include "allocations.h"
#include "bar.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/replication/send_snapshot_system.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/consumable_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "config/stats/player_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/structural_changes.h"
#include "engine/ecs/world.h"
#include "tests/battle/foundation/replication/participants.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"
#include "whole_match_bars.h"

#include <algorithm>
#include <deque>
#include <random>
#include <utility>

using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Lib::Engine::Guid;
using Lib::Engine::Vector2;
using Lib::Engine::Resources::ResourceId;
using Mechanic::Battle::IPlayerBattleHandler;
using Mechanic::Battle::Impl::Shared::System::SendSnapshotSystem;
using Mechanic::Battle::Impl::Shared::System::SpatialBucketSystem;

namespace
{

// Plays the bars of a whole match first, then builds two worlds of its own with 30 fighters each
// and times the system that sends snapshots, for all players and for one at a time. The second
// world differs by 5,000 disabled monsters, which shows what sleepers cost. Receivers merely count
// packets, so the figures are those of the sender. The last bars need no match: they create actors
// and roll loot from a small set of preloaded assets.
constexpr int TeamSize = 3;

// Counts packets and throws them away.
class Counting final : public Serialization::Tests::PacketReceiver
{
public:
    std::size_t Packets = 0;

    void HandleNewSchemas(Payload) override { ++Packets; }
    void HandleSnapshot(Payload, std::int32_t) override { ++Packets; }
    void HandleImportantEvents(Payload) override { ++Packets; }
    void HandleReliableEvents(Payload, std::int32_t) override { ++Packets; }
};

// 30 fighters in teams of three, 200 monsters and 150 loot items, all within 200 units. Nobody moves.
class Match
{
public:
    explicit Match(int sleeping)
    {
        CreateServerStaticData(_entities, {{{1200, 1200}, 15, 40, 0}}, {});
        _sender = &_world.AddSystem<SendSnapshotSystem>(_participants, false, false);
        _world.SortSystems();

        Configs::PlayerConfig config;
        for (int i = 0; i < 30; ++i)
        {
            // Numbers 0 to 2 are team 0 and 27 to 29 are team 9.
            auto fighter = CreateHumanPlayerSubjectAtPosition(_entities, config, config.Stats, NextIdentity(),
                                                              RandomPlace(), i / TeamSize);
            _entities.Add<Stats::InRealWorld>(fighter.Entity);
            Guid id;
            // One digit is enough to tell 30 ids apart.
            id.Digits[0] = static_cast<std::uint8_t>(i);
            _participants.Subjects.Add(id, fighter);
            _participants.Handlers.Add(id, &_receivers.emplace_back());
        }

        auto monster = Archetype::Of<Component::Identity, Space::TransformComponent, Actor::ActorIdComponent,
                                     Mob::AttackRadius, Stats::Health, Stats::TagAlive>();
        // A copy that differs by the Disabled component alone, so the sleepers are otherwise the
        // same monsters.
        auto asleep = monster;
        asleep.Add(ComponentTypeOf<Disabled>());
        Add(200, monster);
        Add(150, Archetype::Of<Component::Identity, Space::TransformComponent, Loot::LootComponent>());
        // Comes last on purpose of the comparison: both matches draw from the same seed, so
        // everything before the sleepers lies at the same places in each.
        Add(sleeping, asleep);

        // Some ticks pass before anything is measured, so that the first sight of all these
        // entities isn't part of the figures.
        for (int tick = 0; tick < 5; ++tick)
            _world.UpdateSimulation();
    }

    std::size_t Packets() const
    {
        std::size_t packets = 0;
        for (auto& receiver : _receivers)
            packets += receiver.Packets;
        return packets;
    }

    double AllocationsPerPacket()
    {
        auto packets = Packets();
        auto before = AllocationCount.load();
        // Updates the sender alone, so that other systems of the world add nothing. 300 packets
        // with 150 allocations would give 0.5. At least one packet must go out, as their number is
        // the divisor.
        for (int tick = 0; tick < 10; ++tick)
            _sender->Update();
        return static_cast<double>(AllocationCount - before) / static_cast<double>(Packets() - packets);
    }

    // of one tick's snapshots, in seconds
    double Time(int ticks = 20)
    {
        auto start = ProcessorSeconds();
        for (int tick = 0; tick < ticks; ++tick)
            _sender->Update();
        return (ProcessorSeconds() - start) / ticks;
    }

    // The same while only one player is connected: the mean of all players, as some see more than others.
    double TimeAlone()
    {
        double sum = 0;
        ForEachAlone([&] {
            double best = 1e9;
            // The best of 25 runs is kept for each player, so that a disturbance of the machine
            // falls out. The mean is then taken over the players, not over the runs.
            for (int run = 0; run < 25; ++run)
                best = std::min(best, Time(50));
            sum += best;
        });
        return sum / static_cast<double>(_participants.Handlers.Count());
    }

    // the most that any player's turn takes when nobody leaves his view
    struct Work
    {
        std::uint64_t Searches = 0;
        std::uint64_t StructuralChanges = 0;
    };
    Work MostWorkInATurn()
    {
        // The system must be part of the world, as the pointer isn't checked.
        auto& buckets = *_world.FindSystem<SpatialBucketSystem>();
        Work most;
        ForEachAlone([&] {
            auto searches = buckets.SearchCount();
            // This is the global counter, not the field of Work. It is read before and after a
            // single update, so the difference is one turn's.
            auto changes = StructuralChanges;
            _sender->Update();
            // The two maxima are kept apart and may come from different players.
            most.Searches = std::max(most.Searches, buckets.SearchCount() - searches);
            most.StructuralChanges = std::max(most.StructuralChanges, StructuralChanges - changes);
        });
        return most;
    }

private:
    // while only one player is connected, each in turn
    template <class Measure>
    void ForEachAlone(const Measure& measure)
    {
        // A copy, since the loop replaces the participants' own map while it runs. The original is
        // put back at the end, so that later measurements meet all the players again.
        auto everybody = _participants.Handlers;
        for (auto& [id, receiver] : everybody)
        {
            _participants.Handlers = {{id, receiver}};
            measure();
        }
        _participants.Handlers = std::move(everybody);
    }

    // Counts up first, so the identities begin at 1.
    Component::Identity NextIdentity() { return Component::Identity(++_identityCount); }

    Vector2 RandomPlace()
    {
        std::uniform_real_distribution<float> coordinate(500, 700);
        auto x = coordinate(_random);
        return {x, coordinate(_random)};
    }

    void Add(int count, const Archetype& types)
    {
        // The types must include Identity and TransformComponent, which are set here. The other
        // components keep the values they were created with.
        for (int i = 0; i < count; ++i)
        {
            auto entity = _entities.CreateEntity(types);
            _entities.Set(entity, NextIdentity());
            _entities.Set(entity, Space::TransformComponent(RandomPlace(), 0));
        }
    }

    std::mt19937 _random{1};
    std::uint32_t _identityCount = 0;
    // A deque, because the handlers hold pointers to its elements, and emplace_back on a deque
    // leaves those where they are. A vector would move them as it grows.
    std::deque<Counting> _receivers;
    Serialization::Tests::Participants _participants;
    // Stands after the receivers and the participants, so that it is destroyed before them while
    // its sender still refers to them. The reference below is taken from it and must follow it.
    World _world{"match"};
    EntityManager& _entities = _world.EntityManager();
    SendSnapshotSystem* _sender;
};

// Counts how often it is asked for its types.
class CountingActor final : public Configs::Actor::ActorConfig
{
public:
    // Mutable, because the method that counts is const and the config is shared by all the actors
    // made from it.
    mutable int TypeLists = 0;

    std::string GetActorNameKeyForRegExp() const override { return {}; }
    static void Describe(Lib::Engine::TypeBuilder<CountingActor>& type) { type.Define<ActorConfig>({}); }

protected:
    Archetype GetSpecificActorComponentTypes() const override
    {
        ++TypeLists;
        return {};
    }
    void InitSpecificActorComponents(EntityManager&, Entity) const override {}
};

int TypeListsOf1000Actors()
{
    EntityManager entities;
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
    auto& actor = *Preload::Resources().FindAtPath<CountingActor>("Actor");
    for (int i = 0; i < 1000; ++i)
        CreateActorAtPosition(entities, identities, {}, 0, actor);
    // The count lies in the config itself. 1 means that the list was made for the first actor and
    // used again for the other 999.
    return actor.TypeLists;
}

// Of 10,000 deaths, each of a monster and a fighter, after the first 100.
std::size_t AllocationsOfDrops()
{
    EntityManager entities;
    auto fighter = entities.CreateEntity(GetPlayerArchetype());
    auto* potion = Preload::Resources().FindAtPath<Configs::ConsumableConfig>("Potion");
    Inventory::ConsumableSlot potions({}, ResourceId<Configs::ConsumableConfig>::GetId(potion), 0);
    // More than the 10,100 rounds: even if each took one, 9,900 would be left, so the fighter has
    // potions to the end.
    potions.Count = 20000;
    entities.Get<Buffer<Inventory::ConsumableSlot>>(fighter).Add(potions);
    auto& table = *Preload::Resources().FindAtPath<Configs::LootDropTable>("Boar");
    auto& fighterTable = *Preload::Resources().FindAtPath<Configs::PlayerLootDropTable>("Fighter");

    std::vector<Configs::DropWithLevel<Configs::LootConfig>> drop;
    // the largest drop is so rare that the first 100 may lack it
    drop.reserve(5);
    std::size_t before = 0;
    for (int i = 0; i < 10100; ++i)
    {
        // Read before the round of number 100, so rounds 100 to 10,099 count, which are 10,000.
        if (i == 100)
            before = AllocationCount;
        // Keeps the capacity, so that the list needs no new memory in each round.
        drop.clear();
        table.CalculateDrop(0);
        table.GetDropWithLevel(drop);
        fighterTable.RollPlayerDrop(entities, fighter, 0, drop);
    }
    return AllocationCount - before;
}

// The assets by file name. The fighter's table refers to the boar's, that one to the common table,
// and both of these to the loot that is nested in the potion, which points back to the potion. A
// path that is renamed here must change in these references and in the lookups above.
const std::map<std::string, std::string> content{
    {"Actor.asset", R"({ "$type": "CountingActor" })"},
    {"Potion.asset", R"({ "$type": "ConsumableConfig", "_abLootConfig": ":Loot",
        "$nested": { "Loot": { "$type": "LootConfig", "_itemConfig": "Preloaded/Potion" } } })"},
    {"Common.asset", R"({ "$type": "LootDropTable",
        "_groups": [[{ "Weight": 1, "Item": "Preloaded/Potion:Loot" }, { "Weight": 1 }]] })"},
    {"Boar.asset", R"({ "$type": "LootDropTable", "_alwaysDrops": [{ "Item": "Preloaded/Common" }],
        "_groups": [[{ "Weight": 1, "Item": "Preloaded/Potion:Loot" }, { "Weight": 1 }]] })"},
    {"Fighter.asset", R"({ "$type": "PlayerLootDropTable", "AdditionalLoot": "Preloaded/Boar",
        "DropGroups": [{ "HeadWeight": 1, "EmptyWeight": 1, "ConsumableWeight": 1 }] })"},
};

}

int main(int count, char** arguments)
{
    // The results are joined with &=, which evaluates both sides, so a bar that fails doesn't keep
    // the later ones from being printed.
    bool holds = Mechanic::Battle::Staged::Bars::PrintWholeMatchBars(count, arguments);

    Match match(0), sleepy(5000);
    holds &= PrintBar("allocations per packet of a tick", match.AllocationsPerPacket(), 1);

    auto work = match.MostWorkInATurn();
    // The bar is 12 + 3 = 15 searches.
    holds &= PrintBar("bucket searches in a player's turn, for a team of three", double(work.Searches), 12 + TeamSize);
    holds &= PrintBar("structural changes in a player's turn", double(work.StructuralChanges), 2);

    // in turns, so that both meet the same machine
    double time = 1e9, sleepyTime = 1e9;
    for (int run = 0; run < 300; ++run)
    {
        // The fastest of 300 measurements, each itself the mean of 20 ticks.
        time = std::min(time, match.Time());
        sleepyTime = std::min(sleepyTime, sleepy.Time());
    }
    std::printf("snapshots of a tick: %.0f us\n", time * 1e6);
    // Costs that grow in step with the players would give 30, so the bar leaves a tenth for what
    // they add together.
    holds &= PrintBar("snapshots for 30 players against one", time / match.TimeAlone(), 33, "times");
    holds &= PrintBar("snapshots with 5000 more sleeping monsters", sleepyTime / time, 1.05, "times");

    // The type must be known before the preload below reads Actor.asset, which names it.
    Lib::Engine::Types().Add<CountingActor>();
    Lib::Engine::Types().Seal();
    Preload preload(content);
    holds &= PrintBar("type lists made for 1,000 actors of one config", TypeListsOf1000Actors(), 1);
    holds &= PrintBar("allocations in 10,000 drops, after the first 100", double(AllocationsOfDrops()), 0);
    return holds ? 0 : 1;
}
