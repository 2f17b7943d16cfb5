#include "engine/describe/type_builder.h"
#include "engine/device/screen.h"
#include "engine/ui/canvas/canvas.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "tests/engine_support/support_test.h"
#include "tests/support/recorded_log.h"

namespace Lib::Engine::Pooling
{

namespace
{

// Notes what the pool asks of it, beside its callbacks.
class Pooled : public Recorder, public IStateReset, public ITearDown
{
public:
    std::function<void()> OnTearDown, OnEnd;

    void ResetState() override { Note("reset"); }

    void TearDown() override
    {
        Note("tear-down");
        if (OnTearDown)
            OnTearDown();
    }

    static void Describe(TypeBuilder<Pooled>& type) { type.Define<Recorder>({}); }

private:
    void OnDestroyed() override
    {
        Note("destroyed");
        if (OnEnd)
            OnEnd();
    }
};

class ObjectPoolTest : public SupportTest
{
protected:
    ObjectPoolTest()
    {
        Types().Add<Pooled>();
        Types().Seal();
        ActivateSceneNow(MakeScene("Scenes/Test", SceneMode::Single));
        for (auto* blueprint : {&Spark, &Trail})
            blueprint->PutComponent(TypeOf<Pooled>());
    }

    ~ObjectPoolTest() override { ApplicationState::IsQuitting = false; }

    static ObjectPool& PoolOf(const SceneNode& blueprint) { return ObjectPoolManager::Instance().GetPool(&blueprint); }

    // "total/available"
    static std::string Count(const SceneNode& blueprint)
    {
        auto& pool = PoolOf(blueprint);
        return std::to_string(pool.NumTotal()) + "/" + std::to_string(pool.NumAvailable());
    }

    SceneNode Spark{"Spark"}, Trail{"Trail"};
};

}

TEST_F(ObjectPoolTest, AnObjectIsUsedAgain)
{
    auto& parent = MakeNode("Parent");
    auto& first = ObjectPool::Take(&Spark, &parent);
    EXPECT_EQ(TakeEvents(), (Events{"Spark created", "Spark enabled", "Spark 0 disabled", "Spark 0 enabled"}));
    EXPECT_EQ(first.Parent().Get(), &parent);

    auto& second = ObjectPool::Take(&Spark, nullptr);
    EXPECT_EQ(second.Name(), "Spark 1");
    first.GetTransform().SetLocalScale({2, 2, 2});
    first.GetTransform().SetLocalPosition({3, 3, 3});
    TakeEvents();

    ObjectPool::ReturnOrDestroy(first);
    EXPECT_EQ(TakeEvents(), (Events{"Spark 0 tear-down", "Spark 0 disabled"}));
    EXPECT_FALSE(first.Parent());
    ObjectPool::ReturnOrDestroy(second);
    EXPECT_EQ(Count(Spark), "2/2");
    TakeEvents();

    // the one that waits longest, as it was made
    EXPECT_EQ(&ObjectPool::Take(&Spark, &parent), &first);
    EXPECT_EQ(TakeEvents(), (Events{"Spark 0 reset", "Spark 0 enabled"}));
    EXPECT_EQ(first.GetTransform().LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(first.GetTransform().LocalPosition(), Vector3(0, 0, 0));

    // a place in the world leaves the scale alone
    first.GetTransform().SetLocalScale({2, 2, 2});
    ObjectPool::ReturnOrDestroy(first);
    ObjectPool::ReturnOrDestroy(ObjectPool::Take(&Spark, nullptr));
    parent.GetTransform().SetPosition({10, 0, 0});
    EXPECT_EQ(&ObjectPool::Take(&Spark, {1, 2, 3}, {1, 0, 0, 0}, &parent), &first);
    EXPECT_EQ(first.GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(first.GetTransform().LocalScale(), Vector3(2, 2, 2));
}

// It is made without a parent, where a canvas fits itself to the screen.
TEST_F(ObjectPoolTest, ACanvasHasItsSizeInEachUse)
{
    Screen::Width = 3840;
    Screen::Height = 2160;
    Trail.AddComponent<Canvas>();
    auto& parent = MakeNode("Parent").AddComponent<Canvas>()->Node();
    for (int use = 0; use < 2; ++use)
    {
        auto& trail = ObjectPool::Take(&Trail, &parent);
        EXPECT_EQ(trail.GetTransform().LocalScale(), Vector3(1, 1, 1)) << use;
        ObjectPool::ReturnOrDestroy(trail);
    }
    Screen::Width = Screen::Height = 0;
}

// Where that is differs between its parent, the template's, and none at all.
TEST_F(ObjectPoolTest, ARectangleHangsOnTheSameEdgeInEachUse)
{
    auto& parent = MakeNode("Parent").AddComponent<Canvas>()->Node();
    auto& child = *MakeNode("Child", &parent).AddComponent<RectTransform>();
    auto& root = static_cast<RectTransform&>(Trail.PutComponent(TypeOf<RectTransform>()));
    for (auto* blueprint : {&root, &child})
    {
        blueprint->SetAnchors({1, 1}, {1, 1});
        blueprint->SetAnchoredPosition({-30, -20});
        for (int use = 0; use < 2; ++use)
        {
            auto& taken = ObjectPool::Take(&blueprint->Node(), &parent);
            EXPECT_EQ(FindRect(taken)->AnchoredPosition(), Vector2(-30, -20)) << taken.Name() << ", " << use;
            ObjectPool::ReturnOrDestroy(taken);
        }
    }
}

TEST_F(ObjectPoolTest, NestedObjectsGoToTheirOwnPools)
{
    auto& spark = ObjectPool::Take(&Spark, nullptr);
    auto& inner = ObjectPool::Take(&Trail, &spark);
    auto& gone = ObjectPool::Take(&Trail, &spark);
    auto& returned = ObjectPool::Take(&Trail, &spark);
    TakeEvents();

    // a tear-down may end others whose turn would come later
    spark.FindComponent<Pooled>()->OnTearDown = [&] {
        DestroyNow(gone);
        ObjectPool::ReturnOrDestroy(returned);
    };
    ObjectPool::ReturnOrDestroy(spark);
    EXPECT_EQ(TakeEvents(), (Events{"Spark 0 tear-down", "Trail 1 disabled", "Trail 1 destroyed", "Trail 2 tear-down",
                                    "Trail 2 disabled", "Trail 0 tear-down", "Spark 0 disabled", "Trail 0 disabled"}));
    EXPECT_EQ(Count(Spark), "1/1");
    EXPECT_EQ(Count(Trail), "2/2");
    EXPECT_FALSE(inner.Parent());
}

TEST_F(ObjectPoolTest, NestedObjectsGoBackFromAnyDepth)
{
    for (int round = 0; round < 3; ++round)
    {
        auto& panel = ObjectPool::Take(&Spark, nullptr);
        auto& row = ObjectPool::Take(&Trail, &panel);
        auto& icon = ObjectPool::Take(&Trail, &row);
        ObjectPool::ReturnOrDestroy(panel);
        EXPECT_FALSE(icon.Parent());
    }
    EXPECT_EQ(Count(Trail), "2/2");
}

TEST_F(ObjectPoolTest, TheDeadAreSkipped)
{
    PoolOf(Spark).GrowPoolTo(2);
    auto& first = ObjectPool::Take(&Spark, nullptr);
    auto& second = ObjectPool::Take(&Spark, nullptr);
    DestroyNow(first);
    EXPECT_EQ(Count(Spark), "1/0");

    ObjectPool::ReturnOrDestroy(second);
    DestroyNow(second);
    EXPECT_EQ(ObjectPool::Take(&Spark, nullptr).Name(), "Spark 2");
    EXPECT_EQ(Count(Spark), "1/0");
}

TEST_F(ObjectPoolTest, ChildrenCanBeGivenBackWhileTheirParentDies)
{
    auto& parent = MakeNode("Parent");
    std::vector<SceneNode*> children;
    for (int i = 0; i < 3; ++i)
        children.push_back(&ObjectPool::Take(&Spark, &parent));
    parent.AddComponent<Pooled>()->OnEnd = [&] {
        for (auto* child : children)
            ObjectPool::ReturnOrDestroy(*child);
    };
    DestroyNow(parent);
    EXPECT_EQ(PoolOf(Spark).NumTotal(), PoolOf(Spark).NumAvailable());
    EXPECT_TRUE(ObjectPool::Take(&Spark, nullptr).IsActiveInHierarchy());
}

TEST_F(ObjectPoolTest, AnUnloadedSceneTakesItsObjectsAlong)
{
    auto& kept = ObjectPool::Take(&Spark, nullptr);
    KeepAcrossScenes(kept);
    ObjectPool::Take(&Spark, nullptr);
    ObjectPool::ReturnOrDestroy(ObjectPool::Take(&Spark, nullptr));
    ObjectPool::ReturnOrDestroy(ObjectPool::Take(&Trail, nullptr));
    EXPECT_EQ(Count(Spark), "3/1");

    ActivateSceneNow(MakeScene("Scenes/Next", SceneMode::Single));
    EXPECT_EQ(Count(Spark), "1/0");

    // an empty pool is forgotten, so numbers begin again
    EXPECT_EQ(ObjectPool::Take(&Trail, nullptr).Name(), "Trail 0");
}

TEST_F(ObjectPoolTest, ObjectsOutliveAForgottenPool)
{
    auto& first = ObjectPool::Take(&Spark, nullptr);
    auto& second = ObjectPool::Take(&Spark, nullptr);
    ObjectPoolManager::Instance().ClearAllPools();
    ObjectPool::ReturnOrDestroy(first);
    ObjectPool::ReturnOrDestroy(second);
    EXPECT_FALSE(first.IsActive());
    EXPECT_EQ(Count(Spark), "0/0");
}

TEST_F(ObjectPoolTest, ADelayedReturnCountsForOneTake)
{
    RecordedLog log;
    auto& spark = ObjectPool::Take(&Spark, nullptr);
    ObjectPool::ReturnOrDestroy(spark, 0.15f);
    ObjectPool::ReturnOrDestroy(spark, 0.05f);
    EXPECT_EQ(log.Lines(), (Events{"Error: [ObjectPool]: Attempt to call ReturnOrDestroy with delay on Spark 0 who is "
                                   "already waiting for delayed ReturnOrDestroy."}));

    ObjectPool::ReturnOrDestroy(spark);
    ObjectPool::Take(&Spark, nullptr);
    ObjectPool::ReturnOrDestroy(spark, 0.25f);
    RunFrame(0.1);
    RunFrame(0.1);
    EXPECT_TRUE(spark.IsActive());
    RunFrame(0.1);
    EXPECT_FALSE(spark.IsActive());
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(ObjectPoolTest, ASecondReturnIsAnErrorAndTheEndOfTheProgramNone)
{
    RecordedLog log;
    auto& parent = MakeNode("Parent");
    auto& spark = ObjectPool::Take(&Spark, &parent);
    ApplicationState::IsQuitting = true;
    ObjectPool::ReturnOrDestroyChildren(parent);
    EXPECT_TRUE(spark.IsActive());

    ApplicationState::IsQuitting = false;
    ObjectPool::ReturnOrDestroy(spark);
    ObjectPool::ReturnOrDestroy(spark);
    EXPECT_EQ(log.Lines(), (Events{"Error: [ObjectPool]: Attempt to return object Spark 0 to pool that is already in "
                                   "the pool."}));
    EXPECT_EQ(Count(Spark), "1/1");
    EXPECT_THROW(ObjectPool::Take(static_cast<SceneNode*>(nullptr), nullptr), ArgumentNullError);
}

}
