/*
 * Checks how components behave once they sit on a node: the companions they bring, messages sent
 * by name, calls to all of a kind, and the life of their fibers. The recorders note what happens
 * to them in a shared list of events. TakeEvents returns that list and empties it, so a test also
 * calls it after setting up, to drop the events it does not care about.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/loop/application.h"
#include "engine/scene/behaviour_calls.h"
#include "tests/support/recorded_log.h"

namespace Lib::Engine
{

namespace
{

class Motor : public Recorder
{
public:
    static void Describe(TypeBuilder<Motor>& type)
    {
        type.Define<Recorder>({});
        type.OnePerNode();
    }
};

class Wheels : public Component
{
public:
    static void Describe(TypeBuilder<Wheels>& type) { type.Define<Component>({}); }
};

class Car : public Recorder
{
public:
    void Drive(int distance)
    {
        if (distance < 0)
            throw Error("backwards");
        events.push_back("drives " + std::to_string(distance));
    }

    static void Describe(TypeBuilder<Car>& type)
    {
        type.Define<Recorder>({});
        type.Needs<Motor, Wheels>();
        type.Operations({OPERATION(Drive)});
    }
};

// Says when its fiber ends.
class Runner : public Recorder
{
public:
    static void Describe(TypeBuilder<Runner>& type) { type.Define<Recorder>({}); }

private:
    struct Note
    {
        // Run has no end of its own, so this is reached when the fiber is ended from outside and
        // its locals are destroyed.
        ~Note() { events.push_back("fiber ended"); }
    };

    Fiber Run()
    {
        Note note;
        while (true)
            co_await NextFrame();
    }

    void OnEnabled() override
    {
        // The fiber goes on while the component is off, so switching the component on again must
        // not start a second one.
        if (!_fiber.IsRunning())
            _fiber = StartFiber(*this, Run());
    }

    FiberHandle _fiber;
};

class BehaviourTest : public SceneTest
{
protected:
    BehaviourTest()
    {
        Types().Add<Motor>();
        Types().Add<Wheels>();
        Types().Add<Car>();
        Types().Add<Runner>();
        Types().Seal();
    }
};

}

TEST_F(BehaviourTest, BringsItsCompanions)
{
    auto& node = MakeNode("Node");
    auto car = node.AddComponent<Car>();
    // Two of each, from Motor and Car; Wheels is no Recorder and leaves no note.
    EXPECT_EQ(TakeEvents(), (Events{"Node created", "Node created", "Node enabled", "Node enabled"}));
    std::vector<Component*> components;
    node.FindComponents(components);
    ASSERT_EQ(components.size(), 4u);
    EXPECT_TRUE(dynamic_cast<Motor*>(components[1]) && dynamic_cast<Wheels*>(components[2]));
    EXPECT_EQ(components[3], car.Get());

    RecordedLog log;
    EXPECT_FALSE(node.AddComponent<Motor>());
    EXPECT_TRUE(node.AddComponent<Car>());
    // One line and not two: the second Car makes do with the Motor that is there and does not try
    // to add another.
    EXPECT_EQ(log.Lines(), (Events{"Error: Node (SceneNode) has a Motor already, a second one is not added."}));
}

TEST_F(BehaviourTest, HearsMessagesByName)
{
    auto& node = MakeNode("Node");
    node.AddComponent<Car>();
    TakeEvents();
    RecordedLog log;
    node.SendMessage("Drive", Value::Of(5));
    node.SendMessage("Drive", Value::Of(-5));
    node.SendMessage("Fly");
    EXPECT_EQ(TakeEvents(), (Events{"drives 5"}));
    // The exception from Drive(-5) is logged and goes no further than SendMessage, so the test can
    // send the next message.
    EXPECT_EQ(log.Lines(), (Events{"Exception: backwards in Node (Car)",
                                   "Error: No component of Node (SceneNode) has the operation Fly."}));
}

TEST_F(BehaviourTest, IsCalledByOthersWhileOn)
{
    auto& node = MakeNode("Node");
    node.AddComponent<Motor>()->SetEnabled(false);
    auto car = node.AddComponent<Car>();
    node.AddComponent<Car>();
    TakeEvents();
    CallBehaviours<Recorder>(node, [&](Recorder& recorder) {
        events.push_back(recorder.Text());
        if (&recorder == car.Get())
            DestroyNow(recorder);
    });
    // The Motor is off and is passed over. The first Car is destroyed during its own call, and the
    // second still gets its turn.
    EXPECT_EQ(TakeEvents(), (Events{"Node (Car)", "Node disabled", "Node destroyed", "Node (Car)"}));
}

TEST_F(BehaviourTest, EndsItsFibersWithTheNodeOnly)
{
    auto& node = MakeNode("Node");
    auto runner = node.AddComponent<Runner>();
    TakeEvents();
    runner->SetEnabled(false);
    runner->SetEnabled(true);
    EXPECT_EQ(TakeEvents(), (Events{"Node disabled"}));
    node.SetActive(false);
    EXPECT_EQ(TakeEvents(), (Events{"Node disabled", "fiber ended"}));
    // The old fiber has ended, so OnEnabled starts a new one, which then ends between the
    // disabling and the destruction of the component.
    node.SetActive(true);
    DestroyNow(*runner);
    EXPECT_EQ(TakeEvents(), (Events{"Node disabled", "fiber ended", "Node destroyed"}));
}

}
