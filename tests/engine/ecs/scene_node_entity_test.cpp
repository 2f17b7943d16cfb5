/*
 * Checks how a scene node and an entity are tied together: on each activation the node's
 * SceneNodeEntity gets a fresh entity in the default world, which carries the node's own
 * components, and on deactivation that entity ends. The fixture registers the types, makes its
 * world the default and keeps a query for fighters. The tests then switch nodes on and off, or end
 * the entity, the world or the node first, and compare what both sides report.
 */
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"

#include "engine/base/error.h"
#include "engine/ecs/register_types.h"
#include "engine/ecs/world.h"
#include "tests/engine/scene/recorder.h"

namespace Lib::Engine::ECS::Tests
{

class View : public SceneBehaviour
{
public:
    int Identity = 0;
    // of its node, as it found it when it was enabled
    Entity Seen = Entity::Null;

    static void Describe(TypeBuilder<View>& type) { type.Define<SceneBehaviour>({}); }

private:
    // Reads the link while the node is being enabled, so a filled Seen proves that the entity was
    // there before the views were told. Without a link Seen stays Null.
    void OnEnabled() override
    {
        if (auto link = Node().FindComponent<SceneNodeEntity>())
            Seen = link->Entity();
    }
};

class FighterView final : public View
{
public:
    static void Describe(TypeBuilder<FighterView>& type) { type.Define<View>({}); }
};

struct TagShown
{};

class SceneNodeEntityTest : public SceneTest
{
protected:
    SceneNodeEntityTest()
    {
        // The types go in before Seal. The world and the query's manager are members, so they are
        // ready when this body runs.
        RegisterEcsTypes(Types());
        Types().Add<View>();
        Types().Add<FighterView>();
        Types().Seal();
        RegisterComponent<View>("View");
        RegisterComponent<FighterView>("FighterView");
        RegisterComponent<Transform>("Transform");
        RegisterComponent<TagShown>("TagShown");
        World::SetDefault(&world);
        fighters = entities.MakeQuery().All<FighterView, Transform>();
    }
    // Runs before the members are destroyed, so the default never points to a world that is gone.
    ~SceneNodeEntityTest() override { World::SetDefault(nullptr); }

    // a node of a pool: off, with a child that has a view of its own
    SceneNode& MakeFighter()
    {
        auto& node = MakeNode("Fighter");
        // Off before the components are added, so nothing is enabled until a test activates the
        // node.
        node.SetActive(false);
        node.AddComponent<FighterView>();
        node.AddComponent<SceneNodeEntity>();
        MakeNode("Child", &node).AddComponent<View>();
        return node;
    }

    // The node must have a SceneNodeEntity; the result is Null while it has no entity.
    static Entity EntityOf(const SceneNode& node) { return node.FindComponent<SceneNodeEntity>()->Entity(); }

    World world{"client"};
    // Refers into world, so it has to be declared after it.
    EntityManager& entities = world.EntityManager();
    Query fighters;
};

TEST_F(SceneNodeEntityTest, EachActivationGivesANewEntity)
{
    // Not the default world, so it must still be empty at the end.
    World server("server");
    auto& node = MakeFighter();
    EXPECT_EQ(EntityOf(node), Entity::Null);

    node.SetActive(true);
    auto first = EntityOf(node);
    EXPECT_EQ(fighters.Single(), first);
    EXPECT_EQ(node.FindComponent<View>()->Seen, first);
    // Addresses are compared here: the entity refers to the node's own components and holds no
    // copies.
    EXPECT_EQ(&entities.Get<FighterView>(first), node.FindComponent<FighterView>().Get());
    EXPECT_EQ(&entities.Get<Transform>(first), &node.GetTransform());
    EXPECT_FALSE(entities.Has<View>(first)); // the exact class only
    entities.Add<TagShown>(first);

    node.SetActive(false);
    EXPECT_FALSE(entities.Exists(first));
    EXPECT_EQ(EntityOf(node), Entity::Null);

    node.SetActive(true);
    EXPECT_TRUE(entities.Exists(EntityOf(node)));
    // The tag went to the first entity, so its absence shows that this one is new and not the old
    // one revived.
    EXPECT_FALSE(entities.Has<TagShown>(EntityOf(node)));

    DestroyNow(node);
    EXPECT_EQ(entities.EntityCount(), 0);
    EXPECT_EQ(server.EntityManager().EntityCount(), 0);
}

TEST_F(SceneNodeEntityTest, EitherMayEndFirst)
{
    auto& node = MakeFighter();
    node.SetActive(true);
    entities.DestroyEntity(EntityOf(node));
    // Made after the node's entity has ended; switching the node off must not destroy this one
    // instead.
    auto other = entities.CreateEntity();
    node.SetActive(false);
    EXPECT_TRUE(entities.Exists(other));

    node.SetActive(true);
    // The disposed world was the default, so the next activation finds no world and the node stays
    // without an entity.
    world.Dispose();
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_EQ(EntityOf(node), Entity::Null);

    auto brief = std::make_unique<World>("brief");
    World::SetDefault(brief.get());
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_NE(EntityOf(node), Entity::Null);
    // The world ends while the node is active, and the deactivation after it must cope with that.
    brief.reset();
    node.SetActive(false);
}

TEST_F(SceneNodeEntityTest, PassesSkipObjectsThatEnded)
{
    auto& near = MakeNode("Near");
    auto& far = MakeNode("Far");
    auto entity = entities.CreateEntity(Archetype::Of<TagShown>());
    auto another = entities.CreateEntity(Archetype::Of<TagShown>());
    entities.AddObject(entity, *near.AddComponent<View>());
    entities.AddObject(another, *far.AddComponent<View>());
    // Ends the object behind the first entity's View. Find then gives null, Get throws, and the
    // query passes over that entity, leaving only the other.
    DestroyNow(near);

    EXPECT_EQ(entities.Find<View>(entity), nullptr);
    EXPECT_THROW(entities.Get<View>(entity), InvalidOperationError);
    std::vector<Entity> seen;
    Query views = entities.MakeQuery().All<View, TagShown>();
    views.ForEach([&](Entity found, View&) { seen.push_back(found); });
    EXPECT_EQ(seen, std::vector{another});

    // Takes the view off the entity only; the node keeps its component.
    entities.Remove<View>(another);
    EXPECT_TRUE(far.FindComponent<View>());
}

}
