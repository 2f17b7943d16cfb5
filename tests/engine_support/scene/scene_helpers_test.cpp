#include "engine/describe/members.h"
#include "engine/describe/type_builder.h"
#include "engine_support/scene/engine_singleton.h"
#include "engine_support/scene/interface_object_ref.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"
#include "engine_support/scene/tags.h"
#include "engine_support/scene/transform_path.h"
#include "tests/engine/scene/recorder.h"

namespace Lib::Engine
{

namespace
{

class Lone final : public EngineSingleton<Lone>
{
public:
    static void Describe(TypeBuilder<Lone>& type) { type.Define<SceneBehaviour>({}); }
};

class MadeAtNeed final : public EngineSingleton<MadeAtNeed>
{
public:
    static bool AllowAutoCreate() { return true; }
    static void Describe(TypeBuilder<MadeAtNeed>& type) { type.Define<SceneBehaviour>({}); }
};

class SceneHelpersTest : public SceneTest
{
protected:
    SceneHelpersTest()
    {
        Types().Add<Lone>();
        Types().Add<MadeAtNeed>();
        Types().Add<TagObject>();
        Types().Add<TagBehaviour>();
        Types().Seal();
    }
};

// The node with what is named below it: "a(b,c(d))".
SceneNode& Build(const char*& text, SceneNode* parent = nullptr)
{
    auto& node = MakeNode(std::string(1, *text++), parent);
    if (*text == '(')
        do
            Build(++text, &node);
        while (*text == ',');
    if (*text == ')')
        ++text;
    return node;
}

SceneNode& Tree(const char* text) { return Build(text); }

}

TEST_F(SceneHelpersTest, AMissingSingletonIsAnErrorUnlessItMayBeMade)
{
    EXPECT_FALSE(Lone::InstanceExists());
    EXPECT_THROW(Lone::Instance(), Lone::NotFoundException);

    auto& made = MadeAtNeed::Instance();
    EXPECT_EQ(made.Name(), "MadeAtNeed");
    EXPECT_EQ(&MadeAtNeed::Instance(), &made);

    // nobody finds what is switched off, so a second one appears
    DestroyNow(made.Node());
    auto& sleeping = MakeNode("Sleeping");
    sleeping.SetActive(false);
    sleeping.AddComponent<MadeAtNeed>();
    EXPECT_FALSE(MadeAtNeed::InstanceExists());
    EXPECT_NE(&MadeAtNeed::Instance().Node(), &sleeping);
}

TEST_F(SceneHelpersTest, ADyingDuplicateClearsTheRegistrationButNotTheSingleton)
{
    auto first = MakeNode("First").AddComponent<Lone>();
    auto& duplicate = MakeNode("Duplicate");
    duplicate.AddComponent<Lone>();
    EXPECT_EQ(&Lone::Instance(), first.Get());

    DestroyNow(duplicate);
    EXPECT_FALSE(Lone::InstanceExists());
    EXPECT_EQ(&Lone::Instance(), first.Get());
}

TEST_F(SceneHelpersTest, APathLeadsToTheSamePlaceInAnotherTree)
{
    auto& tree = Tree("a(b,c(d,e))");
    auto& e = tree.Child(1).Child(1);
    TransformPath path(tree, e);

    EXPECT_EQ(path.Traverse(Tree("f(g,h(i,j))")).Name(), "j");
    EXPECT_THROW(path.Traverse(Tree("f(g,h(i))")), TransformPath::InapplicablePathForRoot);
    EXPECT_EQ(&TransformPath(tree, tree).Traverse(e), &e);
    EXPECT_THROW(TransformPath(tree.Child(0), e), InvalidOperationError);
    EXPECT_EQ(GetFullName(e), "a/c/e");
}

TEST_F(SceneHelpersTest, LayersReachNodesBelowRefusedOnes)
{
    auto& tree = Tree("a(b(c))");
    SetLayerRecursively(tree, 3, [](const SceneNode& node) { return node.Name() != "b"; });
    EXPECT_EQ(tree.Layer(), 3);
    EXPECT_EQ(tree.Child(0).Layer(), 0);
    EXPECT_EQ(tree.Child(0).Child(0).Layer(), 3);
}

TEST_F(SceneHelpersTest, LayersAreFoundOnceTheProjectNamesThem)
{
    SetLayerNames({"Default"});
    EXPECT_EQ(LayerHolder::BUSHES_LAYER, -1);
    EXPECT_EQ(LayerHolder::BUSHES_BUILDINGS_ROOF_AND_INSIDES_LAYER_MASK, 0u);

    SetLayerNames({"Default", "Bushes", "", "BuidingsInsides"});
    EXPECT_EQ(LayerHolder::BUSHES_LAYER, 1);
    EXPECT_EQ(LayerHolder::BUSHES_BUILDINGS_ROOF_AND_INSIDES_LAYER_MASK, 0b1010u);
    SetLayerNames({"Default"});
}

TEST_F(SceneHelpersTest, ASearchByTagKeepsItsResultUntilCleared)
{
    TagObject tag;
    struct Reference : FindByTagObjectRef<Recorder>
    {
        explicit Reference(TagObject& tag) { _tag = &tag; }
    } reference(tag);
    EXPECT_FALSE(reference.Value());

    auto& node = MakeNode("Tagged");
    auto recorder = node.AddComponent<Recorder>();
    std::vector<Ref<TagObject>> tags{&tag};
    auto behaviour = node.AddComponent<TagBehaviour>();
    FindMember(behaviour->Whole(), "_tags", Reach::NonPublic)->Set(tags);
    EXPECT_TRUE(HasTag(node, tag));
    EXPECT_FALSE(reference.Value());

    reference.Clear();
    EXPECT_EQ(reference.Value(), recorder);
}

TEST_F(SceneHelpersTest, AReferenceGivesOnlyWhatHasTheInterface)
{
    auto& node = MakeNode("Node");
    auto recorder = node.AddComponent<Recorder>();
    InterfaceObjectRef<FiberHost> reference;
    EXPECT_FALSE(reference.Value());
    reference.SetWeakValue(recorder);
    EXPECT_EQ(reference.Value().Get(), static_cast<FiberHost*>(recorder.Get()));
    reference.SetWeakValue(&node);
    EXPECT_FALSE(reference.Value());
}

}
