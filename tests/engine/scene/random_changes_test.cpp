/*
 * Runs scene behaviours whose callbacks create, destroy, toggle, reparent and keep randomly picked
 * nodes, and checks that the callbacks of one behaviour still come in a legal order. The test
 * points the static fields at a seeded random stream and a blueprint, puts ten copies into a scene
 * and runs 20 frames. From then on the callbacks drive the changes, and changes set off further
 * callbacks inside them. After all scenes are destroyed, no behaviour and no node may be left.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/base/random.h"
#include "engine/scene/scene_search.h"

namespace Lib::Engine
{

namespace
{

// Does something to any of the nodes inside each callback, and checks the order of its own callbacks.
class Meddler : public SceneBehaviour
{
public:
    static inline RandomStream* Chance = nullptr;
    static inline std::vector<Ref<SceneNode>> Nodes;
    static inline const SceneNode* Blueprint = nullptr;
    static inline int Depth = 0;
    static inline int Alive = 0; // created and not destroyed
    static inline int Calls = 0;

    static void Describe(TypeBuilder<Meddler>& type) { type.Define<SceneBehaviour>({}); }

    static void Meddle()
    {
        ++Calls;
        // Changes call back into this method, so Depth lets at most four of them nest. The call is
        // counted before this check.
        if (Depth > 3 || Nodes.empty())
            return;
        ++Depth;
        // Returns copies of the references, because a nested call may grow Nodes and move its
        // elements.
        auto pick = [] { return Nodes[static_cast<std::size_t>(Chance->Next(0, static_cast<int>(Nodes.size())))]; };
        auto node = pick(), other = pick();
        // The upper bound is exclusive, as the index above needs: 0 to 13 come up, and 13 changes
        // nothing.
        const auto action = Chance->Next(0, 14);
        if (action == 0 || !node)
        {
            if (Nodes.size() < 300)
                Nodes.push_back(&Instantiate(*Blueprint, other.Get()));
        }
        else if (action < 5)
            node->SetActive(Chance->Next(0, 3) != 0);
        else if (action == 5 && node->FindComponent<Meddler>())
            node->FindComponent<Meddler>()->SetEnabled(Chance->Next(0, 2) == 0);
        else if (action == 6 && Chance->Next(0, 4) == 0)
            DestroyNow(*node);
        else if (action == 7 && Chance->Next(0, 4) == 0)
            Destroy(*node);
        else if (action == 8)
            node->AddComponent<Meddler>();
        else if (action == 9 && node->FindComponent<Meddler>())
            DestroyNow(*node->FindComponent<Meddler>());
        else if (action == 10)
            node->SetParent(nullptr, false);
        else if (action == 11 && other && !IsBelow(other.Get(), node.Get()))
            node->SetParent(other.Get(), true);
        else if (action == 12 && !node->Parent())
            KeepAcrossScenes(*node);
        --Depth;
    }

private:
    // True for the node itself too. Keeps SetParent from closing a loop, which it answers with an
    // exception.
    static bool IsBelow(SceneNode* node, SceneNode* top)
    {
        while (node && node != top)
            node = node->Parent().Get();
        return node != nullptr;
    }

    // Takes the set of states the callback may follow. "cd" before "e" allows the first enabling
    // and a later one, but none after "x". The state changes before Meddle runs, since that may
    // bring the next callback to this same object.
    void Move(const char* from, const char* to)
    {
        EXPECT_NE(std::string_view(from).find(_state), std::string_view::npos) << _state << " to " << to;
        _state = *to;
    }

    // c: created, e: enabled, d: disabled, x: destroyed
    void OnCreated() override
    {
        Move("-", "c");
        ++Alive;
        Meddle();
    }
    void OnEnabled() override
    {
        Move("cd", "e");
        Meddle();
    }
    void OnStarted() override
    {
        EXPECT_EQ(_state, 'e');
        // The exchange returns the old value, so a second start of the same behaviour fails.
        EXPECT_FALSE(std::exchange(_isStarted, true));
        Meddle();
    }
    void OnUpdate() override
    {
        EXPECT_TRUE(_state == 'e' && _isStarted);
        Meddle();
    }
    void OnLateUpdate() override { EXPECT_TRUE(_state == 'e' && _isStarted); }
    void OnDisabled() override
    {
        Move("e", "d");
        Meddle();
    }
    void OnDestroyed() override
    {
        // An enabled behaviour has to be disabled first, so "e" is not accepted here.
        Move("cd", "x");
        --Alive;
        Meddle();
    }

    char _state = '-';
    bool _isStarted = false;
};

}

// Whatever callbacks do to each other's nodes: each behaviour gets its own ones in order and in pairs.
TEST_F(SceneTest, CallbacksMayDoAnything)
{
    Types().Add<Meddler>();
    Types().Seal();
    for (int seed = 0; seed < 100; ++seed)
    {
        RandomStream chance(seed);
        SceneNode blueprint("Node");
        blueprint.AddComponent<Meddler>();
        MakeNode("Child", &blueprint).AddComponent<Meddler>();
        Meddler::Chance = &chance;
        Meddler::Blueprint = &blueprint;
        Meddler::Nodes.clear();
        Meddler::Calls = 0;

        ActivateSceneNow(MakeScene("Scenes/Test", SceneMode::Single));
        for (int i = 0; i < 10; ++i)
            Meddler::Nodes.push_back(&Instantiate(blueprint));
        for (int frame = 0; frame < 20; ++frame)
            RunFrame(0.01);
        // Creating ten copies with two behaviours each makes 20 calls, so more than that shows
        // later callbacks ran as well.
        EXPECT_GT(Meddler::Calls, 20);

        DestroyAllScenes();
        RunFrame(0.01);
        // The blueprint still exists here, so this also shows that its own two behaviours never
        // got OnCreated.
        EXPECT_EQ(Meddler::Alive, 0) << "seed " << seed;
        // References to destroyed nodes compare equal to null; whatever stays in the list outlived
        // its scene.
        std::erase(Meddler::Nodes, nullptr);
        EXPECT_TRUE(Meddler::Nodes.empty());
        ASSERT_FALSE(HasFailure()) << "seed " << seed;
    }
}

}
