/*
 * Checks what happens to nodes when scenes are activated, unloaded or all destroyed, and which
 * nodes outlive that. The fixture builds scenes of named roots that note their callbacks, and adds
 * the loading and unloading of scenes to the same event list, so that one comparison covers the
 * order of both. A scene that was built but not yet activated takes no part in anything.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/scene/scene_search.h"
#include "tests/support/recorded_log.h"

namespace Lib::Engine
{

namespace
{

// One behaviour per process, found by its class.
class Conductor : public Recorder
{
public:
    static inline Ref<Conductor> Instance;

    static void Describe(TypeBuilder<Conductor>& type) { type.Define<Recorder>({}); }

private:
    void OnCreated() override
    {
        Recorder::OnCreated();
        Instance = this;
    }

    void OnDestroyed() override
    {
        Recorder::OnDestroyed();
        // Clears the reference whoever holds it. If a new Conductor were created before the old
        // one is destroyed, its entry would be lost here.
        Instance = nullptr;
    }
};

class SceneChangeTest : public SceneTest
{
protected:
    SceneChangeTest()
    {
        Types().Add<Conductor>();
        Types().Seal();
        SceneLoaded().Add([](SceneInstance& scene) { events.push_back(scene.Name() + " loaded"); });
        SceneUnloaded().Add([](SceneInstance& scene) { events.push_back(scene.Name() + " unloaded"); });
    }

    ~SceneChangeTest() override
    {
        // The handlers are global: left in place, they would note everything twice in the next
        // test. This runs before the base destructor destroys the scenes, so that teardown notes
        // no unloading.
        SceneLoaded().RemoveAll();
        SceneUnloaded().RemoveAll();
    }

    // a scene with one root per name
    template <class T = Recorder>
    static std::shared_ptr<SceneInstance> Scene(const char* address, SceneMode mode,
                                                std::initializer_list<const char*> names)
    {
        std::vector<std::unique_ptr<SceneNode>> roots;
        for (auto* name : names)
            roots.emplace_back(std::make_unique<SceneNode>(name))->AddComponent<T>();
        return MakeScene(address, mode, std::move(roots));
    }
};

}

TEST_F(SceneChangeTest, RemovesTheOldScenesBeforeTheNewOneBegins)
{
    auto first = Scene<Conductor>("Scenes/First", SceneMode::Single, {"OldConductor", "Kept"});
    ActivateSceneNow(first);
    ActivateSceneNow(Scene("Scenes/Hud", SceneMode::Additive, {"Hud"}));
    // Takes the root out of its scene: from here on it belongs to none and is found only by
    // search.
    KeepAcrossScenes(*first->Roots()[1]);
    EXPECT_EQ(ActiveScene(), first.get());
    EXPECT_FALSE(FindNode("Kept")->Scene());
    TakeEvents();

    auto waiting = Scene("Scenes/Later", SceneMode::Additive, {"Later"});
    auto second = Scene<Conductor>("Scenes/Second", SceneMode::Single, {"NewConductor"});
    Ref<SceneNode> oldNode = FindNode("OldConductor");
    EXPECT_FALSE(FindNode("Later"));
    EXPECT_EQ(TakeEvents(), Events()) << "waiting scenes sleep";

    ActivateSceneNow(second);
    // A single scene removes the additive one as well, in the order of loading. A scene counts as
    // unloaded after its nodes are destroyed, and as loaded after its own are enabled.
    EXPECT_EQ(TakeEvents(), (Events{"OldConductor disabled", "OldConductor destroyed", "First unloaded", "Hud disabled",
                                    "Hud destroyed", "Hud unloaded", "NewConductor created", "NewConductor enabled",
                                    "Second loaded"}));
    // The reference turned null by itself when its node was destroyed.
    EXPECT_FALSE(oldNode);
    EXPECT_EQ(Conductor::Instance->Name(), "NewConductor");
    EXPECT_EQ(ActiveScene(), second.get());
    EXPECT_FALSE(IsSceneLoaded("First"));
    EXPECT_TRUE(IsSceneLoaded("Second"));
    EXPECT_TRUE(FindNode("Kept"));

    // An additive scene leaves the active one alone, but takes its place once that is unloaded.
    // New nodes without a parent then go there.
    ActivateSceneNow(waiting);
    UnloadSceneNow(*second);
    EXPECT_EQ(ActiveScene(), waiting.get());
    EXPECT_EQ(MakeNode("New").Scene(), waiting.get());
}

TEST_F(SceneChangeTest, FindsNodesInOrderOfScenesAndKeptOnesLast)
{
    ActivateSceneNow(Scene("Scenes/A", SceneMode::Single, {"Kept", "A1", "Off", "A2"}));
    ActivateSceneNow(Scene("Scenes/B", SceneMode::Additive, {"B1"}));
    KeepAcrossScenes(*FindNode("Kept"));
    FindNode("Off")->SetActive(false);
    FindNode("A1")->FindComponent<Recorder>()->SetEnabled(false);

    auto names = [](bool withInactive) {
        std::vector<Recorder*> found;
        FindAll(found, withInactive);
        Events result;
        for (auto* recorder : found)
            result.push_back(recorder->Name());
        return result;
    };
    // Kept was the first root of A and still comes last. A1 is found although its behaviour is
    // disabled: only the node being off hides it, as with Off.
    EXPECT_EQ(names(false), (Events{"A1", "A2", "B1", "Kept"}));
    EXPECT_EQ(names(true), (Events{"A1", "Off", "A2", "B1", "Kept"}));
}

TEST_F(SceneChangeTest, KeepsOnlyRoots)
{
    ActivateSceneNow(Scene("Scenes/A", SceneMode::Single, {"Root"}));
    auto& child = MakeNode("Child", FindNode("Root").Get());
    RecordedLog log;
    KeepAcrossScenes(child);
    EXPECT_EQ(log.Lines(), (Events{"Warning: Only a root node of a scene can be kept across scenes, "
                                   "Child (SceneNode) is none."}));
    // Keeping the root carries the child along, so asking for the child again adds no second
    // warning.
    KeepAcrossScenes(child.Root());
    KeepAcrossScenes(child);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(SceneChangeTest, EndsScenesFirstThenKeptNodesInOrder)
{
    ActivateSceneNow(Scene("Scenes/A", SceneMode::Single, {"ServerApp", "Main", "Other"}));
    KeepAcrossScenes(*FindNode("Main"));
    KeepAcrossScenes(*FindNode("ServerApp"));
    TakeEvents();
    DestroyAllScenes();
    // Kept nodes end in the order in which they were kept, so Main goes before ServerApp although
    // it came later in the scene.
    EXPECT_EQ(TakeEvents(), (Events{"Other disabled", "Other destroyed", "A unloaded", "Main disabled",
                                    "Main destroyed", "ServerApp disabled", "ServerApp destroyed"}));
}

}
