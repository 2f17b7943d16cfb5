/*
 * Checks how a World sorts its systems, picks those that run in an update, copes with ones that
 * throw, and ends them. Test systems note their turns in the shared trace, which the tests compare
 * with the expected order. The Noted classes take their schedule from a static function pointer,
 * which a test sets before it adds the system. What systems throw in their turns is read through
 * RecordedErrors, since the world logs it and goes on.
 */
#include "engine/ecs/world.h"

#include "engine/base/error.h"

#include "engine/ecs/command_buffer_systems.h"
#include "tests/engine/ecs/components.h"
#include "tests/engine/ecs/recording.h"

namespace Lib::Engine::ECS::Tests
{

using Names = std::vector<std::string>;

// Grows over several updates until the fixture, Order or a test clears it.
Names trace;

// A system that only notes its turns. Number tells its classes apart.
template <int Number>
class Noted : public System
{
public:
    // Each Number has its own Declaration, so a test can give each class different rules; null
    // means no rules.
    static void Declare(SystemSchedule& runs)
    {
        if (Declaration)
            Declaration(runs);
    }
    static inline void (*Declaration)(SystemSchedule&) = nullptr;

protected:
    void OnUpdate() override { trace.push_back(std::to_string(Number)); }
};

class WorldTest : public testing::Test
{
protected:
    WorldTest()
    {
        RegisterTestComponents();
        trace.clear();
    }
    ~WorldTest() override
    {
        // The pointers are static and outlive the test, so a rule left here would change the order
        // in the next one.
        Noted<1>::Declaration = Noted<2>::Declaration = Noted<3>::Declaration = Noted<4>::Declaration = nullptr;
    }

    // Returns the turns of one simulation update. The trace is kept afterwards, so a later update
    // adds to it.
    Names Order()
    {
        trace.clear();
        world.UpdateSimulation();
        return trace;
    }

    // Empty text means that the sort succeeded. Other kinds of errors are not caught and fail the
    // test.
    std::string SortError()
    {
        try
        {
            world.SortSystems();
            return "";
        }
        catch (const InvalidOperationError& error)
        {
            return error.Message();
        }
    }

    // Adds them as 1, 2, 3, 4, the order that stands where no rule changes it.
    void AddFour()
    {
        world.AddSystem<Noted<1>>();
        world.AddSystem<Noted<2>>();
        world.AddSystem<Noted<3>>();
        world.AddSystem<Noted<4>>();
    }

    World world{"test"};
};

// Never defined and never added: a rule may name a class that the world does not have.
class Absent;

TEST_F(WorldTest, PredecessorsArePlacedDirectlyAhead)
{
    Noted<2>::Declaration = [](SystemSchedule& runs) { runs.After<Noted<4>, Absent>(); };
    Noted<3>::Declaration = [](SystemSchedule& runs) { runs.First(); };
    AddFour();
    EXPECT_EQ(SortError(), "");
    // First moves 3 to the front and 1 keeps its place. Then 2 is due but waits for 4, so 4 is
    // placed just ahead of it: 3, 1, 4, 2. The rule about Absent has no effect.
    EXPECT_EQ(Order(), (Names{"3", "1", "4", "2"}));
}

TEST_F(WorldTest, ContradictionsAreRefused)
{
    Noted<1>::Declaration = [](SystemSchedule& runs) { runs.After<Noted<3>>(); };
    Noted<2>::Declaration = [](SystemSchedule& runs) { runs.Before<Noted<3>>().After<Noted<1>>(); };
    AddFour();
    // 1 waits for 3, 3 waits for 2 because 2 asked to be before it, and 2 waits for 1. The message
    // follows this circle until it is back at its start.
    EXPECT_EQ(SortError(), "These systems wait for each other: Noted<1>, Noted<3>, Noted<2>, and again Noted<1>.");

    World other("other");
    // Noted<2> keeps its rules from above, so here 1 and 2 wait for each other, and 1 asks to be
    // first besides.
    Noted<1>::Declaration = [](SystemSchedule& runs) { runs.First().After<Noted<2>>(); };
    other.AddSystem<Noted<1>>();
    other.AddSystem<Noted<2>>();
    EXPECT_THROW(other.SortSystems(), InvalidOperationError);
}

TEST_F(WorldTest, ARunOrderListsAllAndBreaksNothing)
{
    Noted<2>::Declaration = [](SystemSchedule& runs) { runs.After<Noted<1>>(); };
    AddFour();
    // Turns numbers into a list of system types: 4, 1, 3 gives Noted<4>, Noted<1>, Noted<3>.
    auto of = []<int... N>(std::integer_sequence<int, N...>) { return std::vector{SystemType::Of<Noted<N>>()...}; };

    world.SetRunOrder(of(std::integer_sequence<int, 4, 1, 3>()));
    EXPECT_EQ(SortError(), "Noted<2> is missing in the run order of SimulationSystemGroup.");
    // Complete now, but 2 stands ahead of 1 and so breaks its own After rule; a run order does not
    // override the rules.
    world.SetRunOrder(of(std::integer_sequence<int, 4, 2, 1, 3>()));
    EXPECT_EQ(SortError(), "The run order has Noted<2> ahead of Noted<1>, which must precede it.");
    // Noted<9> is not in the world and is passed over, while the other four keep the listed order.
    world.SetRunOrder(of(std::integer_sequence<int, 4, 1, 9, 2, 3>()));
    EXPECT_EQ(SortError(), "");
    EXPECT_EQ(Order(), (Names{"4", "1", "2", "3"}));
}

TEST_F(WorldTest, EachClassIsAddedOnce)
{
    world.AddSystem<Noted<1>>();
    try
    {
        world.AddSystem<Noted<1>>();
        FAIL();
    }
    catch (const InvalidOperationError& error)
    {
        EXPECT_EQ(error.Message(), "System Noted<1> was added twice!");
    }
    EXPECT_EQ(&world.ProvideSystem<SimulationSystemGroup>(), world.FindSystem<SimulationSystemGroup>());
}

// Its kind decides what it asks for in OnCreate, and that decides when it gets a turn. Always asks
// for nothing here; the test uses that value to choose AlwaysPicky.
class Picky : public System
{
public:
    enum Kind
    {
        NoQueries,
        OneQuery,
        Required,
        Always
    };
    explicit Picky(Kind kind) : _kind(kind) {}

protected:
    void OnCreate() override
    {
        // The conversion is called by name to complete the query, although the result is not kept;
        // having made it is enough to tie the system's turns to TagBoss.
        if (_kind == OneQuery || _kind == Required)
            MakeQuery().All<TagBoss>().operator Query();
        if (_kind == Required)
            RequireSingleton<Health>();
    }
    void OnStartRunning() override { trace.push_back("start"); }
    void OnUpdate() override { trace.push_back("update"); }

private:
    Kind _kind;
};

class AlwaysPicky final : public Picky
{
public:
    // Keeps the system running even when its query finds nothing.
    static void Declare(SystemSchedule& runs) { runs.Always(); }
    using Picky::Picky;
};

TEST_F(WorldTest, SystemsRunWhenTheyHaveWork)
{
    // "start" is noted on the first turn and after each rest. OneQuery runs only on turns 2 and 4,
    // where TagBoss exists, and rests on turn 3, so it starts twice. Required runs on turns 1 and
    // 2: the Health singleton alone decides, since turn 1 has no TagBoss and turn 4 has one but no
    // Health.
    const Names none, update{"update"}, start{"start", "update"};
    struct
    {
        Picky::Kind Kind;
        // with neither, with Health, with Health and TagBoss, with neither, with TagBoss
        Names Turns[5];
    } cases[] = {
        {Picky::NoQueries, {start, update, update, update, update}},
        {Picky::OneQuery, {none, none, start, none, start}},
        {Picky::Required, {none, start, update, none, none}},
        {Picky::Always, {start, update, update, update, update}},
    };
    for (auto& c : cases)
    {
        World own("own");
        if (c.Kind == Picky::Always)
            own.AddSystem<AlwaysPicky>(Picky::OneQuery);
        else
            own.AddSystem<Picky>(c.Kind);

        auto& entities = own.EntityManager();
        const Archetype types[] = {
            {}, Archetype::Of<Health>(), Archetype::Of<Health, TagBoss>(), {}, Archetype::Of<TagBoss>()};
        for (int turn = 0; turn < 5; ++turn)
        {
            // The entities are replaced on each turn while the system stays, so whether it ran on
            // the turn before still counts.
            entities.DestroyAllEntities();
            entities.CreateEntity(types[turn]);
            trace.clear();
            own.UpdateSimulation();
            EXPECT_EQ(trace, c.Turns[turn]) << "kind " << c.Kind << ", turn " << turn;
        }
    }
}

class Failing : public System
{
protected:
    void OnStartRunning() override
    {
        // Only the first start throws. The system then does not count as started, so the next
        // update calls this again, and it passes.
        if (Turn++ == 0)
            throw InvalidOperationError("start");
    }
    void OnUpdate() override
    {
        // Deferred before the throw, to show that such changes are still made.
        PostUpdateCommands().CreateEntity();
        throw InvalidOperationError("update");
    }

    int Turn = 0;
};

TEST_F(WorldTest, AFailingSystemIsLoggedAndTriedAgain)
{
    world.AddSystem<Failing>();
    world.AddSystem<Noted<1>>();
    auto errors = RecordedErrors::Start();
    world.UpdateSimulation();
    EXPECT_EQ(world.EntityManager().EntityCount(), 0);
    world.UpdateSimulation();
    world.UpdateSimulation();
    errors->Stop();
    // Update 1 fails in the start and makes no entity. Updates 2 and 3 each fail in OnUpdate after
    // deferring one, which gives two entities. Noted<1> has its turn in all three.
    EXPECT_EQ(errors->Texts, (Names{"Failing (test): start", "Failing (test): update", "Failing (test): update"}));
    EXPECT_EQ(world.EntityManager().EntityCount(), 2);
    EXPECT_EQ(trace, (Names{"1", "1", "1"}));
}

class Stopping : public System
{
protected:
    void OnUpdate() override
    {
        // A world refuses to be disposed of from within its own update; StopUpdates is the call
        // that works there. The change deferred after it is still made.
        EXPECT_THROW(World().Dispose(), InvalidOperationError);
        World().StopUpdates();
        PostUpdateCommands().CreateEntity();
    }
    void OnDestroy() override
    {
        // Systems end before the entities do, so the one made by the update is still counted.
        trace.push_back(std::to_string(EntityManager().EntityCount()) + " entities");
        PostUpdateCommands().CreateEntity();
        throw InvalidOperationError("end");
    }
};

// Would note "2" if it got a turn. It is added last and therefore ends first, while Stopping can
// still be found.
class Last : public Noted<2>
{
protected:
    void OnDestroy() override { trace.push_back(World().FindSystem<Stopping>() ? "first to end" : "too late"); }
};

TEST_F(WorldTest, StopsInTheMiddleAndEndsInReverseOrder)
{
    world.AddSystem<Noted<1>>();
    world.AddSystem<Stopping>();
    world.AddSystem<Last>();
    World::SetDefault(&world);
    World other("other");
    auto witness = other.EntityManager().CreateEntity();

    world.UpdateSimulation();
    world.UpdateSimulation();
    // Last has no turn after the stop, and the second update does nothing, so there is one "1" and
    // one entity.
    EXPECT_EQ(trace, Names{"1"});
    EXPECT_EQ(world.EntityManager().EntityCount(), 1);

    Query all = world.EntityManager().MakeQuery();
    auto errors = RecordedErrors::Start();
    world.Dispose();
    // The second call changes nothing: each end is noted once and the error is logged once.
    world.Dispose();
    errors->Stop();
    EXPECT_EQ(trace, (Names{"1", "first to end", "1 entities"}));
    EXPECT_EQ(errors->Texts, Names{"Stopping (test): end"});

    EXPECT_FALSE(world.IsCreated());
    EXPECT_EQ(World::Default(), nullptr);
    // A query may outlive its world and then finds nothing, whereas the entity manager throws.
    EXPECT_TRUE(all.IsEmpty());
    EXPECT_THROW(world.EntityManager().CreateEntity(), DisposedError);
    EXPECT_TRUE(other.EntityManager().Exists(witness));
    World::DisposeAll();
    EXPECT_FALSE(other.IsCreated());
}

// Others may defer changes through a system that rests.
TEST_F(WorldTest, ARestingSystemStillMakesDeferredChanges)
{
    auto& resting = world.AddSystem<Picky>(Picky::OneQuery);
    // The system rests, as there is no TagBoss, and the new entity does not wake it. Its buffer is
    // played in the update all the same, without a call of OnUpdate.
    resting.PostUpdateCommands().CreateEntity();
    EXPECT_EQ(world.EntityManager().EntityCount(), 0);
    world.UpdateSimulation();
    EXPECT_EQ(world.EntityManager().EntityCount(), 1);
    EXPECT_EQ(trace, Names());
}

class ReplayGroup final : public SystemGroup
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<SimulationSystemGroup>(); }
};

class Replayed final : public System
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<ReplayGroup>(); }

protected:
    void OnUpdate() override
    {
        // The count shows whether the entity deferred by the run before has been made by now.
        trace.push_back("replayed " + std::to_string(EntityManager().EntityCount()));
        PostUpdateCommands().CreateEntity();
    }
};

class Replaying final : public System
{
protected:
    void OnUpdate() override
    {
        // Two runs from here and one at the group's own turn make three. The counts 0, 1, 2 show
        // that deferred changes are made within each run. Adding Replayed brings its group into
        // the world, so FindSystem has a result.
        for (int i = 0; i < 2; ++i)
            World().FindSystem<ReplayGroup>()->Update();
    }
};

TEST_F(WorldTest, AGroupRunsCompletelyWhoeverUpdatesIt)
{
    world.AddSystem<Replaying>();
    world.AddSystem<Replayed>();
    world.SortSystems();
    EXPECT_EQ(Order(), (Names{"replayed 0", "replayed 1", "replayed 2"}));
}

TEST_F(WorldTest, TheDefaultGroupTakesSystemsWithoutOne)
{
    // The default is shared by all worlds, so it is put back at once. It counts when a system is
    // added: Noted<1> stays in the initialization group after the change back.
    auto before = SetDefaultComponentSystemGroup(GroupType::Of<InitializationSystemGroup>());
    world.AddSystem<Noted<1>>();
    SetDefaultComponentSystemGroup(before);
    world.AddSystem<Noted<2>>();
    EXPECT_EQ(Order(), Names{"2"});
    world.UpdateInitialization();
    EXPECT_EQ(trace, (Names{"2", "1"}));
}

TEST_F(WorldTest, SharedBuffersPlayAtTheirSystemsTurn)
{
    // Added in a mixed order on purpose; the sort must bring the begin system to the front and the
    // end system to the back, behind the late group.
    auto& end = world.AddSystem<EndSimulationCommandBufferSystem>();
    world.AddSystem<Noted<1>>();
    world.ProvideSystem<LateSimulationSystemGroup>();
    auto& begin = world.AddSystem<BeginSimulationCommandBufferSystem>();
    world.SortSystems();

    Names members;
    for (auto* member : world.FindSystem<SimulationSystemGroup>()->Members())
        members.push_back(member->Type().Name());
    EXPECT_EQ(members, (Names{"BeginSimulationCommandBufferSystem", "Noted<1>", "LateSimulationSystemGroup",
                              "EndSimulationCommandBufferSystem"}));

    auto entity = world.EntityManager().CreateEntity();
    auto& first = end.CreateCommandBuffer();
    auto& second = end.CreateCommandBuffer();
    second.Add(entity, Health{2});
    first.Add(entity, Health{1});
    begin.CreateCommandBuffer().Add(entity, Health{3});
    world.UpdateSimulation();
    // The begin system plays 3 first. At the end, first writes 1 and then second writes 2, because
    // buffers play in the order they were created and not in the order they were filled.
    EXPECT_EQ(world.EntityManager().Get<Health>(entity).Value, 2);
}

}
