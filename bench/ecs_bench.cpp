// The tick of a full match, modelled: what entities, queries and systems cost without the rules of the game.
//
// 230 systems, of which 190 find nothing; 30 fighters with 45 components, 300 monsters with 25, 200 pieces
// of loot with 10 and 300 short-lived nodes with 8. Each tick makes some 530 structural changes, 60
// creations and 60 destructions among them, visits about 7,000 entities and looks 16,000 components up.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/ecs/command_buffer_systems.h"
#include "engine/ecs/world.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <utility>
#include <vector>

using namespace Lib::Engine::ECS;

namespace
{

// The number only serves to make a separate type, so 80 components come from one template. Each
// holds 16 bytes.
template <int>
struct Data
{
    float X, Y, Z, W;
};
// Empty, so adding or removing one changes what an entity has without any data to store.
template <int>
struct Tag
{};

template <int... N>
void Register(std::integer_sequence<int, N...>)
{
    (RegisterComponent<Data<N>>("Data" + std::to_string(N)), ...);
    (RegisterComponent<Tag<N>>("Tag" + std::to_string(N)), ...);
}

// Takes a run of neighbouring components out of all 80; first and count together mustn't go beyond
// that.
template <int... N>
Archetype DataRange(int first, int count, std::integer_sequence<int, N...>)
{
    const ComponentType all[] = {ComponentTypeOf<Data<N>>()...};
    return Archetype(std::span(all).subspan(first, count));
}
using AllData = std::make_integer_sequence<int, 80>;

// Everybody has Data 0 to 4.
const int CommonCount = 5;
// The count includes the five common ones: With(5, 45) gives Data 0 to 44, and With(60, 8) gives
// Data 0 to 4 and 60 to 62.
Archetype With(int first, int count)
{
    auto types = DataRange(0, CommonCount, AllData());
    types.Add(DataRange(first, count - CommonCount, AllData()));
    return types;
}
Archetype Fighter() { return With(5, 45); }
Archetype Monster() { return With(5, 25); }
Archetype Loot() { return With(50, 10); }
Archetype Node() { return With(60, 8); }

// How many times as long the first takes.
template <class Run, class Other>
double Ratio(const Run& run, const Other& other)
{
    // Both are timed on the same machine in one go, so the ratio depends little on how fast it is.
    auto [time, otherTime] = FastestCalls(2000, 1, run, other);
    return time / otherTime;
}

// One that never finds an entity.
template <int N>
class Idle final : public System
{
    void OnCreate() override
    {
        // It asks for one of the tags 50 to 79, which no entity of the match has. Changes hands
        // out only the tags 1 and 20.
        _query = MakeQuery().template All<Data<N % 50>, Tag<50 + N % 30>>().template None<Tag<3>>();
    }
    void OnUpdate() override
    {
        _query.ForEach([](Data<N % 50>& data) { data.X += 1; });
    }

    Query _query;
};

// One that moves all entities with two common components and one of its own.
template <int N>
class Busy final : public System
{
    void OnCreate() override
    {
        // For N below 5 the third component is a common one too, so loot is visited as well. From
        // 25 on only fighters have it. The excluded tag is one of 0 to 3, and Changes puts tag 1
        // on and off, so what a quarter of these systems find keeps changing.
        _query = MakeQuery().template All<Data<0>, Data<1>, Data<N>>().template None<Tag<N % 4>>();
    }
    void OnUpdate() override
    {
        _query.ForEach([](Data<0>& place, const Data<1>& speed, Data<N>& own) {
            place.X += speed.X;
            own.Y += place.X;
        });
    }

    Query _query;
};

// Statuses, timers and sleepers: tags and data come and go. Effects live for five ticks.
class Changes final : public System
{
    void OnCreate() override
    {
        // Fighters have Data 24 as well, so this finds them along with the monsters, 330 in a
        // match.
        _monsters = MakeQuery().All<Data<24>>();
        for (int i = 0; i < 5; ++i)
            _effects.emplace_back();
    }

    void OnUpdate() override
    {
        auto& entities = EntityManager();
        int number = 0;
        // The loop adds and removes components, which changes what the query finds, so it goes
        // over a copy.
        _monsters.CopyTo(_found);
        for (auto monster : _found)
        {
            // A third of them takes its turn each tick: numbers 3, 6, 9 in tick 0, then 1, 4, 7 in
            // tick 1.
            if (++number % 3 != _tick % 3)
                continue;
            // Remove tells whether there was something to remove, so this switches the tag over
            // without asking first. The same goes for Data 70 below.
            if (!entities.Remove<Tag<1>>(monster))
                entities.Add<Tag<1>>(monster);
            if (!entities.Remove<Data<70>>(monster))
                entities.Add(monster, Data<70>{1, 2, 3, 4});
            // Recorded to be carried out later. The pair leaves nothing behind but costs two
            // structural changes.
            PostUpdateCommands().Add<Tag<20>>(monster);
            PostUpdateCommands().Remove<Tag<20>>(monster);
        }

        // The list that was filled five ticks ago; it's emptied and filled again for this tick. So
        // five lists of 60 are alive at a time, 300 nodes once the first five ticks are over.
        auto& oldest = _effects[_tick++ % 5];
        for (auto effect : oldest)
            entities.DestroyEntity(effect);
        oldest.clear();
        // Built once, so that putting the archetype together isn't part of the tick.
        static const auto node = Node();
        for (int i = 0; i < 60; ++i)
            oldest.push_back(PostUpdateCommands().CreateEntity(node));
    }

    Query _monsters;
    std::vector<Entity> _found;
    std::vector<std::vector<Entity>> _effects;
    int _tick = 0;
};

// Rules that follow handles from entity to entity.
class Lookups final : public System
{
    void OnCreate() override { _all = MakeQuery().All<Data<0>>(); }

    void OnUpdate() override
    {
        auto& entities = EntityManager();
        _all.CopyTo(_found);
        float sum = 0;
        for (int i = 0; i < 5333; ++i)
        {
            // Large steps jump about among the entities, so neighbours in memory are rarely looked
            // up one after the other. The list mustn't be empty, or this would divide by zero.
            auto entity = _found[i * 7919u % _found.size()];
            // Loot and nodes lack Data 10, so the look-up that fails is measured too. Get further
            // down needs no check, as every entity has Data 2. With three look-ups per pass, 5,333
            // passes make about 16,000.
            if (auto* data = entities.Find<Data<10>>(entity))
                sum += data->X;
            if (entities.Has<Tag<1>>(entity))
                sum += 1;
            sum += entities.Get<Data<2>>(entity).Y;
        }
        // Without a use of the sum the compiler could drop the look-ups.
        benchmark::DoNotOptimize(sum);
    }

    Query _all;
    std::vector<Entity> _found;
};

template <template <int> class S, int... N>
void AddSystems(World& world, std::integer_sequence<int, N...>)
{
    (world.AddSystem<S<N>>(), ...);
}

void FillMatch(World& world)
{
    auto& entities = world.EntityManager();
    for (auto& [types, count] : {std::pair(Fighter(), 30), std::pair(Monster(), 300), std::pair(Loot(), 200)})
        for (int i = 0; i < count; ++i)
            entities.CreateEntity(types);
}

void MeasureTick()
{
    World world("match");
    AddSystems<Idle>(world, std::make_integer_sequence<int, 190>());
    AddSystems<Busy>(world, std::make_integer_sequence<int, 38>());
    world.AddSystem<Changes>();
    world.AddSystem<Lookups>();
    world.SortSystems();
    FillMatch(world);

    // Lets the five lists of effects and the buffers reach their full size before allocations are
    // counted.
    for (int tick = 0; tick < 100; ++tick)
        world.UpdateSimulation();
    auto before = AllocationCount.load();
    for (int tick = 0; tick < 1000; ++tick)
        world.UpdateSimulation();
    PrintBar("ecs: allocations in 1,000 ticks", AllocationCount - before, 0);
    PrintBar("ecs: memory of a match's world", world.EntityManager().MemoryUse() / 1e6, 2, "MB");
    PrintBar("ecs: whole tick of a match", 1e6 * FastestCall(1000, 1, [&] { world.UpdateSimulation(); }), 120, "us");
}

void MeasureIdleSystems()
{
    World world("idle");
    AddSystems<Idle>(world, std::make_integer_sequence<int, 190>());
    FillMatch(world);
    auto& entities = world.EntityManager();
    // Brings the 530 entities of the match to 1,000, so the cost of systems that find nothing
    // shows up if it depends on the number of entities.
    for (int i = 0; i < 470; ++i)
        entities.CreateEntity(Loot());

    PrintBar("ecs: 190 idle systems", 1e6 * FastestCall(2000, 1, [&] { world.UpdateSimulation(); }), 1, "us");
}

template <int... N>
void NameTag(EntityManager& entities, std::integer_sequence<int, N...>)
{
    ((void)static_cast<Query>(entities.MakeQuery().All<Tag<70>, Data<N>>()), ...);
}

// Compares costs inside one world instead of measuring times, so these bars hold on fast and slow
// machines alike.
void MeasureChanges()
{
    World world("changes");
    AddSystems<Idle>(world, std::make_integer_sequence<int, 190>());
    AddSystems<Busy>(world, std::make_integer_sequence<int, 38>());
    FillMatch(world);
    auto& entities = world.EntityManager();
    // Makes 40 queries that name tag 70, each with another Data, so that a change of this tag
    // concerns many queries at once.
    NameTag(entities, std::make_integer_sequence<int, 40>());
    auto fighter = entities.CreateEntity(Fighter());

    // The argument only tells the type; the function returned adds and removes that component a
    // hundred times on the same fighter, which ends up as it began.
    auto change = [&]<class T>(T) {
        return [&] {
            for (int i = 0; i < 100; ++i)
            {
                entities.Add<T>(fighter);
                entities.Remove<T>(fighter);
            }
        };
    };
    // Tag 49 is named by no query here: the idle systems name tag 3 and those from 50 on, the busy
    // ones 0 to 3.
    PrintBar("ecs: a tag named by 40 queries / by none", Ratio(change(Tag<70>()), change(Tag<49>())), 10);

    // Asks for each Data of the given numbers on the same fighter, who has all 45 of them.
    auto has = [&]<int... N>(std::integer_sequence<int, N...>) {
        return [&] {
            for (int i = 0; i < 100; ++i)
                (benchmark::DoNotOptimize(entities.Has<Data<N>>(fighter)), ...);
        };
    };
    PrintBar("ecs: disable and enable a fighter / 45 x Has",
             Ratio(change(Disabled()), has(std::make_integer_sequence<int, 45>())), 3);

    auto layout = Node();
    // Both candidates destroy what they create and call ReuseEnded once per hundred, so they
    // differ only in how an entity gets its components.
    auto fromLayout = [&] {
        for (int i = 0; i < 100; ++i)
            entities.DestroyEntity(entities.CreateEntity(layout));
        entities.ReuseEnded();
    };
    auto addAll = [&]<int... N>(std::integer_sequence<int, N...>) {
        return [&] {
            for (int i = 0; i < 100; ++i)
            {
                // The entity starts empty and gets one component after the other. The numbers 5 to
                // 7 become 60 to 62, so it ends with the same components as Node.
                auto entity = entities.CreateEntity();
                (entities.Add < Data<N<5 ? N : N + 55>>(entity), ...);
                entities.DestroyEntity(entity);
            }
            entities.ReuseEnded();
        };
    };
    PrintBar("ecs: create with 8 components / with 8 adds",
             Ratio(fromLayout, addAll(std::make_integer_sequence<int, 8>())), 0.25);
}

void MeasurePass()
{
    EntityManager entities;
    const int count = 10'000;
    for (int i = 0; i < count; ++i)
        entities.CreateEntity(Archetype::Of<Data<0>, Data<1>, Data<2>>());
    Query query = entities.MakeQuery().All<Data<0>, Data<1>, Data<2>>();

    // The same data in plain arrays, as the least that such a pass can cost.
    std::vector<Data<0>> places(count);
    std::vector<Data<1>> speeds(count);
    std::vector<Data<2>> limits(count);
    // Each index is its own position, but the loop has to read it from memory, as code that
    // follows a list of entities would.
    std::vector<int> indexes(count);
    for (int i = 0; i < count; ++i)
        indexes[i] = i;

    auto pass = [&] {
        query.ForEach([](Data<0>& place, const Data<1>& speed, const Data<2>& limit) {
            place.X = std::min(place.X + speed.X, limit.X);
        });
    };
    auto plain = [&] {
        for (int index : indexes)
            places[index].X = std::min(places[index].X + speeds[index].X, limits[index].X);
        // Makes the compiler treat the written places as read, so it can't drop the loop.
        benchmark::ClobberMemory();
    };
    PrintBar("ecs: pass over 10,000 entities / plain loop", Ratio(pass, plain), 3);
}

}

int main()
{
    // Data and tags 0 to 79 are registered once, before the first world or archetype uses them.
    Register(AllData());
    MeasureTick();
    MeasureIdleSystems();
    MeasureChanges();
    MeasurePass();
}
