/*
 * Checks in which order components hear that they are created, enabled, started, disabled and
 * destroyed when a whole tree is copied at once. The helper classes disturb the batch from inside
 * OnCreated, by switching nodes or by throwing, and write to the shared events through Note. The
 * test builds a template, copies it, then runs frames and switches nodes, comparing the events
 * after each step.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

namespace Lib::Engine
{

namespace
{

// Switches its node off as soon as it is created.
class Sleeper : public Recorder
{
public:
    static void Describe(TypeBuilder<Sleeper>& type) { type.Define<Recorder>({}); }

private:
    // Being off before the enabling begins, it is neither enabled nor started, yet it is still
    // told of its destruction.
    void OnCreated() override
    {
        Note("created, goes to sleep");
        Node().SetActive(false);
    }
};

// Runs before the others of its batch and changes which of two nodes is on.
class Switcher : public Recorder
{
public:
    // As described fields they are turned to the nodes of the copy when the template is copied, so
    // the switcher never touches the template.
    Ref<SceneNode> On, Off;

    static void Describe(TypeBuilder<Switcher>& type)
    {
        type.Define<Recorder>({FIELD(On), FIELD(Off)});
        type.OrderNumber(-1);
    }

private:
    void OnCreated() override
    {
        Note("created, switches");
        // The node is created within this call, which is why "Hidden created" stands between the
        // two notes of the switcher.
        On->SetActive(true);
        // This node has not had its turn yet, so it hears nothing at all until it is switched on
        // later.
        Off->SetActive(false);
        Note("switched");
    }
};

class Thrower : public Recorder
{
public:
    static void Describe(TypeBuilder<Thrower>& type) { type.Define<Recorder>({}); }

private:
    void OnCreated() override
    {
        Note("created, throws");
        // The exception ends this one call only; the component is still enabled, started and
        // destroyed like the others.
        throw Error("on purpose");
    }
};

class LifeCycleTest : public SceneTest
{
protected:
    LifeCycleTest()
    {
        Types().Add<Sleeper>();
        Types().Add<Switcher>();
        Types().Add<Thrower>();
        Types().Seal();
    }
};

template <class T>
SceneNode& Add(SceneNode& parent, const char* name, bool isActive = true)
{
    auto& node = MakeNode(name, &parent);
    // Done before the component is added, so a component on a node that is to be off never sees it
    // on.
    node.SetActive(isActive);
    node.AddComponent<T>();
    return node;
}

}

TEST_F(LifeCycleTest, CallsOneBatchInOrder)
{
    SceneNode blueprint("Root");
    blueprint.AddComponent<Recorder>();
    auto& child = Add<Recorder>(blueprint, "Child");
    Add<Recorder>(child, "Grandchild");
    auto& hidden = Add<Recorder>(blueprint, "Hidden", false);
    auto& shown = Add<Recorder>(blueprint, "Shown");
    Add<Sleeper>(blueprint, "Sleeper");
    Add<Thrower>(blueprint, "Thrower");
    auto switcher = Add<Switcher>(blueprint, "Switcher").FindComponent<Switcher>();
    switcher->On = &hidden;
    switcher->Off = &shown;
    EXPECT_EQ(TakeEvents(), Events()) << "templates get no callbacks";

    auto& copy = Instantiate(blueprint);
    // The whole batch is created before any of it is enabled, parents before children. Hidden was
    // created early but is enabled at its place in the tree.
    EXPECT_EQ(TakeEvents(), (Events{
                                "Switcher created, switches",
                                "Hidden created",
                                "Switcher switched",
                                "Root created",
                                "Child created",
                                "Grandchild created",
                                "Sleeper created, goes to sleep",
                                "Thrower created, throws",
                                "Switcher enabled",
                                "Root enabled",
                                "Child enabled",
                                "Grandchild enabled",
                                "Hidden enabled",
                                "Thrower enabled",
                            }));

    RunFrame(0.01);
    EXPECT_EQ(TakeEvents(), (Events{"Switcher started", "Root started", "Child started", "Grandchild started",
                                    "Hidden started", "Thrower started"}));

    // Child 0 is Child and child 2 is Shown. Going off and on again repeats neither creation nor
    // start, while Shown is created now because it is on for the first time.
    copy.Child(0).SetActive(false);
    copy.Child(0).SetActive(true);
    copy.Child(2).SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"Child disabled", "Grandchild disabled", "Child enabled", "Grandchild enabled",
                                    "Shown created", "Shown enabled"}));

    Ref<SceneNode> root = &copy;
    Ref<SceneNode> last = &copy.Child(2);
    Destroy(copy);
    EXPECT_TRUE(last) << "alive until the end of the frame";
    RunFrame(0.01);
    EXPECT_FALSE(root || last);
    // Shown still gets its start in the frame that destroys it. All disabling comes before the
    // first destruction, and Sleeper, which was never enabled, appears among the destroyed only.
    EXPECT_EQ(TakeEvents(), (Events{"Shown started", "Switcher disabled", "Root disabled", "Child disabled",
                                    "Grandchild disabled", "Hidden disabled", "Shown disabled", "Thrower disabled",
                                    "Switcher destroyed", "Root destroyed", "Child destroyed", "Grandchild destroyed",
                                    "Hidden destroyed", "Shown destroyed", "Sleeper destroyed", "Thrower destroyed"}));
}

}
