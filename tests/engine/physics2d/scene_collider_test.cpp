#include "engine/assets/asset_store.h"
#include "engine/physics2d/register_types.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine/physics2d/scene_collider3d.h"
#include "engine/scene/layers.h"
#include "tests/engine/scene/recorder.h"

using namespace Lib::Engine;

namespace
{

class SceneColliders : public SceneTest
{
protected:
    SceneColliders()
    {
        static const bool isRegistered = [] {
            RegisterPhysicsTypes(Types());
            Types().Seal();
            return true;
        }();
        (void)isRegistered;
    }

    ~SceneColliders() override { Physics.AutoSync = true; }

    static SceneCollider2D& AddWall(SceneNode& node, Vector2 size)
    {
        auto collider = node.AddComponent<SceneCollider2D>();
        collider->SetBox(size);
        return *collider;
    }

    bool IsAt(Vector2 place, std::int32_t mask = -1) { return Physics.OverlapsAny(place, 0.1f, mask); }

    CollisionScene2D& Physics = CollisionScene2D::Main();
};

}

TEST_F(SceneColliders, FollowTheirNodesAtOnce)
{
    SceneNode& parent = MakeNode("Town");
    SceneNode& node = MakeNode("Wall", &parent);
    SceneCollider2D& wall = AddWall(node, {8, 2});
    EXPECT_TRUE(IsAt({3.9f, 0}));

    parent.GetTransform().SetPosition({100, 50, 7});
    EXPECT_FALSE(IsAt({3.9f, 0}));
    EXPECT_TRUE(IsAt({103.9f, 50}));

    parent.GetTransform().SetLocalEuler({0, 0, 30});
    EXPECT_TRUE(IsAt({103.4f, 51.9f})) << "counter-clockwise";
    EXPECT_FALSE(IsAt({103.4f, 48.1f}));

    parent.GetTransform().SetLocalEuler({0, 0, 270});
    auto hit = Physics.CastCircle({90, 52}, 0.5f, {1, 0}, 20, -1);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->Normal, Vector2(-1, 0)) << "right angles are exact";
    EXPECT_EQ(hit->Distance, 8.5f);
    EXPECT_EQ(hit->Collider, wall.Collider());
    EXPECT_EQ(hit->Collider->Node(), &node);

    parent.GetTransform().SetLocalScale({3, 1, 1});
    EXPECT_TRUE(IsAt({100, 61.9f}));
    parent.GetTransform().SetLocalScale({1, 1, 1});
    EXPECT_FALSE(IsAt({100, 61.9f}));

    node.SetLayer(5);
    EXPECT_TRUE(IsAt({100, 50}, 1 << 5));
    EXPECT_FALSE(IsAt({100, 50}, ~(1 << 5)));

    wall.SetTrigger(true);
    EXPECT_FALSE(IsAt({100, 50}));
    wall.SetTrigger(false);
    wall.SetEnabled(false);
    EXPECT_FALSE(IsAt({100, 50}));
    wall.SetEnabled(true);
    parent.SetActive(false);
    EXPECT_FALSE(IsAt({100, 50}));
    parent.SetActive(true);
    EXPECT_TRUE(IsAt({100, 50}));

    std::size_t count = Physics.Count();
    Destroy(parent);
    EXPECT_FALSE(IsAt({100, 50})) << "before the node's end";
    RunFrame(0);
    EXPECT_EQ(Physics.Count(), count - 1);
}

TEST_F(SceneColliders, WaitForSyncWhenAsked)
{
    SceneCollider2D& wall = AddWall(MakeNode("Wall"), {2, 2});
    EXPECT_TRUE(IsAt({0, 0}));

    Physics.AutoSync = false;
    wall.GetTransform().SetPosition({10, 0, 0});
    EXPECT_TRUE(IsAt({0, 0}));
    Physics.SyncTransforms();
    EXPECT_TRUE(IsAt({10, 0}));

    wall.SetPosition({20, 0});
    EXPECT_TRUE(IsAt({20, 0}));
    EXPECT_EQ(wall.GetTransform().Position(), Vector3(20, 0, 0));
}

TEST_F(SceneColliders, GetTheirNumbersInTheOrderOfTheScene)
{
    std::vector<std::unique_ptr<SceneNode>> roots;
    std::vector<SceneCollider2D*> colliders;
    for (int i = 0; i < 3; i++)
    {
        auto& root = *roots.emplace_back(std::make_unique<SceneNode>("Root"));
        auto& child = root.AddChild(std::make_unique<SceneNode>("Child"));
        for (auto* node : {&root, &child})
            colliders.push_back(static_cast<SceneCollider2D*>(&node->PutComponent(TypeOf<SceneCollider2D>())));
    }
    roots[1]->SetActive(false);
    auto* inactive = roots[1].get();
    ActivateSceneNow(MakeScene("Scenes/Level", SceneMode::Single, std::move(roots)));
    inactive->SetActive(true);

    // all in the same place
    Collider2D* found[8];
    ASSERT_EQ(Physics.Overlap(Shape2D::Circle(1), {}, -1, found), 6);
    for (std::size_t i = 0; i < colliders.size(); i++)
        EXPECT_EQ(found[i], colliders[i]->Collider()) << i;
}

TEST_F(SceneColliders, HashKnowsTheLevel)
{
    EXPECT_EQ(HashSceneColliders(-1), 0);
    SceneNode& node = MakeNode("Wall");
    SceneCollider2D& wall = AddWall(node, {2, 2});
    std::int32_t first = HashSceneColliders(-1);

    // computed by hand from the numbers of a 2 x 2 box and the unit matrix
    std::uint32_t box = 0, level = 0;
    auto add = [](std::uint32_t& hash, std::uint32_t value) { hash = (hash + 239017) * 1000000007 + value; };
    for (std::uint32_t value : {0x40000000u, 0x40000000u, 0u, 0u})
        add(box, value);
    add(level, box);
    for (std::uint32_t i = 0; i < 16; i++)
        add(level, i % 5 == 0 ? 0x3f800000 : 0);
    EXPECT_EQ(first, std::int32_t(level));

    wall.SetTrigger(true);
    EXPECT_EQ(HashSceneColliders(-1), first) << "triggers count like others";
    Physics.Destroy(Physics.Create(Shape2D::Circle(1), {}, 0));
    EXPECT_EQ(HashSceneColliders(~1), 0) << "other layers";
    node.GetTransform().SetLocalPosition({0, 1e-6f, 0});
    EXPECT_NE(HashSceneColliders(-1), first) << "the smallest move";
}

TEST_F(SceneColliders, FootprintsLieOnTheGround)
{
    SceneNode& node = MakeNode("House");
    node.GetTransform().SetPosition({10, 5, 20});
    node.GetTransform().SetEuler({0, 90, 0});
    auto house = node.AddComponent<SceneCollider3D>();
    house->Size = {2, 3, 8};

    auto covers = [&](Vector2 place) {
        CollisionScene2D ground;
        auto [shape, pose] = Footprint(*house);
        return ground.Create(shape, pose, 0).Node() == nullptr && ground.OverlapsAny(place, 0, 1);
    };
    EXPECT_TRUE(covers({13.9f, 20})) << "its length lies along x now";
    EXPECT_FALSE(covers({10, 23.9f}));

    house->Centre = {0, 0, 4};
    EXPECT_TRUE(covers({17.9f, 20})) << "forward is to the right";

    house->Centre = {0, 0, 0};
    house->Form = ColliderForm3D::Sphere;
    house->Radius = 1;
    node.GetTransform().SetLocalScale({1, 3, 1});
    EXPECT_TRUE(covers({12.9f, 20})) << "a sphere stays round";
    EXPECT_FALSE(covers({13.1f, 20}));

    house->Form = ColliderForm3D::Capsule;
    EXPECT_FALSE(covers({11.1f, 20})) << "a capsule only gets longer";
}

TEST_F(SceneColliders, TapsPickTheNearestCapsule)
{
    auto addFigure = [](const char* name, Vector3 position) -> SceneNode& {
        SceneNode& node = MakeNode(name);
        node.GetTransform().SetPosition(position);
        auto figure = node.AddComponent<SceneCollider3D>();
        figure->Form = ColliderForm3D::Capsule;
        figure->Radius = 0.5f;
        figure->Height = 2;
        return node;
    };
    SceneNode& front = addFigure("Front", {0, 0, 5});
    SceneNode& back = addFigure("Back", {0.6f, 0, 9});
    back.SetLayer(3);

    auto pick = [](Vector3 origin, Vector3 direction, std::int32_t mask = -1) {
        auto node = PickCapsule(origin, direction, mask);
        return node ? node->Name() : "";
    };
    EXPECT_EQ(pick({0, 0, 0}, {0, 0, 0.01f}), "Front");
    EXPECT_EQ(pick({0, 0, 0}, {0, 0, 1}, 1 << 3), "");
    EXPECT_EQ(pick({0.55f, 0, 0}, {0, 0, 1}), "Back") << "passes the first one";
    EXPECT_EQ(pick({0, 0.99f, 0}, {0, 0, 1}), "Front") << "its top";
    EXPECT_EQ(pick({0.4f, 0.99f, 0}, {0, 0, 1}), "") << "beside its round top";
    EXPECT_EQ(pick({0, 9, 5}, {0, -1, 0}), "Front") << "from above";
    EXPECT_EQ(pick({0, 0, 0}, {0, 0, -1}), "") << "behind";
    front.SetActive(false);
    EXPECT_EQ(pick({0.2f, 0, 0}, {0, 0, 1}), "Back");
}

// A fighter that collides with other fighters is stuck in his own collider, and one that collides with force fields
// can't walk through his team's.
TEST_F(SceneColliders, FightersOnlyCollideWithObstacles)
{
    DiskFolder content("content");
    auto report = [](const ContentFault& fault) { ADD_FAILURE() << fault.Text(); };
    AssetStore store(content, ListContent(content, report), report);
    auto* project = store.Load<ProjectSettings>("Project");
    ASSERT_TRUE(project);

    SetLayerNames(project->Layers);
    LayerMatrix layers = ResolveCollisionRules(*project).Layers;
    EXPECT_EQ(std::uint32_t(layers.MaskOf(LayerNumber("ServerCharacters"))),
              LayerMask({"Static Obstacles", "See Through Static Obstacles", "Shot Through Static Obstacles"}));
    EXPECT_TRUE(layers.Collides(0, 0));
    SetLayerNames({"Default"});
}
