/*
 * Checks that two worlds share one frame loop without disturbing each other, and which entities
 * count as enemies. A small system in each of three groups writes its turns into one shared
 * string, which is cleared before a frame and compared whole after it. A world is filled and
 * sorted before it joins the loop.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "battle/foundation/world/world_extensions.h"
#include "engine/loop/frame_loop.h"

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using Mechanic::Battle::Impl::Shared::Component::Teams::TeamId;

namespace
{

std::string trace;

// Notes each turn as "name:group delta", in which worlds are named by one letter.
template <class Group>
class Noted final : public System
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<Group>().Always(); }

protected:
    void OnUpdate() override
    {
        // The first letter of the group's type name: I, S or P.
        auto group = Schedule().Group().Type.Name().substr(0, 1);
        trace += World().Name() + group + std::to_string(std::lround(Time().Delta * 1000)) + " ";
        if (Leaves)
            RemoveWorldFromPlayerLoop(World());
    }

public:
    bool Leaves = false;
};

void Build(World& world)
{
    CreateEntityNull(world);
    CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Noted<InitializationSystemGroup>>();
    world.AddSystem<Noted<SimulationSystemGroup>>();
    world.AddSystem<Noted<PresentationSystemGroup>>();
    SortAllSystemAndAddTime(world);
    AddWorldToPlayerLoop(world);
}

std::string Frame(double duration)
{
    trace.clear();
    RunFrame(duration);
    return trace;
}

}

TEST(BattleWorlds, RunSideBySideInTheFrameLoop)
{
    Mechanic::Battle::RegisterBattleComponents();
    ResetLoop();
    RunFrame(0);
    World a("a"), b("b");
    Build(a);
    Build(b);

    EXPECT_EQ(Frame(0.01), "aI10 bI10 bP10 aP10 ");
    // The first two frames come to 200 ms, in which three steps of 66 fit; 2 ms are carried over.
    EXPECT_EQ(Frame(0.19), "aI190 bI190 aS66 bS66 aS66 bS66 aS66 bS66 bP190 aP190 ");

    // the rest of the frame still calls a
    a.FindSystem<Noted<SimulationSystemGroup>>()->Leaves = true;
    // It writes its turn before it leaves, so one step of a is seen, and b alone has the second
    // step and the presentation.
    EXPECT_EQ(Frame(0.132), "aI132 bI132 aS66 bS66 bS66 bP132 ");
    EXPECT_EQ(Frame(0.066), "bI66 bS66 bP66 ");
    a.Dispose();
    EXPECT_EQ(Frame(0.066), "bI66 bS66 bP66 ");
    ResetLoop();
}

TEST(BattleWorlds, TellEnemiesByTheirTeams)
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("teams");
    auto& entities = world.EntityManager();
    auto member = [&](int team) {
        auto entity = entities.CreateEntity();
        entities.Add(entity, TeamId{team});
        return entity;
    };
    auto third = member(3), alsoThird = member(3), fourth = member(4), none = entities.CreateEntity();

    EXPECT_FALSE(IsEnemies(entities, third, alsoThird));
    EXPECT_TRUE(IsEnemies(entities, third, fourth));
    // An entity without a team is an enemy of one that has a team, and even of itself.
    EXPECT_TRUE(IsEnemies(entities, none, third));
    EXPECT_TRUE(IsEnemies(entities, none, none));
}
