/*
 * Turns 3D colliders into flat twins and checks that they cover the same ground, seen from above
 * with x and z as the two axes. MakeRock builds a node with both components, the test sets the
 * collider's form and size, and Create2DTwin makes the twin, which is then probed in the shared 2D
 * space. The second test covers a form without a flat counterpart.
 */
#include "battle/abilities/contacts/zarvik_collider.h"

#include "engine/base/error.h"
#include "engine/scene/scenes.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared
{

using namespace Lib::Engine;

namespace
{

struct Rock
{
    ZarvikCollider* Binding;
    SceneCollider3D* Collider;
};

Rock MakeRock(Vector3 euler, Vector3 scale)
{
    auto& node = MakeNode("Rock");
    node.SetLayer(3);
    node.GetTransform().SetPosition({10, 5, 20});
    node.GetTransform().SetEuler(euler);
    node.GetTransform().SetLocalScale(scale);
    return {node.AddComponent<ZarvikCollider>().Get(), node.AddComponent<SceneCollider3D>().Get()};
}

}

TEST(ZarvikColliders, GetFlatTwinsThatCoverTheSameGround)
{
    Preload::AddTypes<>();
    struct
    {
        const char* What;
        ColliderForm3D Form;
        // Scale multiplies Size {2, 1, 2} or Radius 1. The box around (10, 20) becomes 6 by 2, so
        // its x runs from 7 to 13. The sphere takes its largest scale, 3; the capsule gets radius
        // 2 whatever its height.
        Vector3 Euler, Scale;
        // a place inside near the edge, and one beyond it
        Vector2 Inside, Outside;
        // A leaning rock still gets its twin, but one line is logged.
        bool IsWarned;
    } cases[] = {
        // 6 wide and 2 deep
        {"box", ColliderForm3D::Box, {0, 0, 0}, {3, 9, 1}, {12.9f, 20.9f}, {13.1f, 20}, false},
        {"turned clockwise", ColliderForm3D::Box, {0, 30, 0}, {3, 9, 1}, {12.5f, 18.5f}, {12.5f, 21.5f}, false},
        {"leaning", ColliderForm3D::Box, {5, 30, 0}, {3, 9, 1}, {12.5f, 18.5f}, {12.5f, 21.5f}, true},
        {"sphere as wide as high", ColliderForm3D::Sphere, {0, 0, 0}, {1, 3, 1}, {12.9f, 20}, {12.9f, 22.9f}, false},
        {"capsule", ColliderForm3D::Capsule, {0, 0, 0}, {2, 9, 2}, {11.9f, 20}, {12.1f, 20}, false},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        Preload preload({});
        RecordedLog log;
        auto rock = MakeRock(c.Euler, c.Scale);
        rock.Collider->Form = c.Form;
        rock.Collider->Size = {2, 1, 2};
        rock.Collider->Radius = 1;

        auto& container = MakeNode("Twins");
        std::vector<SceneCollider3D*> replaced;
        auto& twin = rock.Binding->Create2DTwin(container, replaced);
        EXPECT_EQ(twin.Name(), "Rock twin");
        EXPECT_EQ(replaced, std::vector{rock.Collider});
        auto& space = CollisionScene2D::Main();
        EXPECT_TRUE(space.OverlapsAny(c.Inside, 0, 1 << 3));
        // Outside, no layer at all may answer, while the probe inside asks for the rock's layer 3
        // only.
        EXPECT_FALSE(space.OverlapsAny(c.Outside, 0, -1));
        EXPECT_EQ(log.Lines().size(), c.IsWarned ? 1u : 0u);
        EXPECT_TRUE(rock.Binding->HasValidRotation());
        // The space is shared, so twins left over would answer the next case's probes.
        DestroyAllScenes();
    }
}

TEST(ZarvikColliders, ReportWhatCannotBeFlat)
{
    Preload::AddTypes<>();
    Preload preload({});
    RecordedLog log;
    auto rock = MakeRock({0, 0, 0}, {1, 1, 1});
    rock.Binding->Validate();
    EXPECT_EQ(log.Lines().size(), 0u);

    // No supported form has this number. Validate only logs that, whereas Create2DTwin throws.
    rock.Collider->Form = ColliderForm3D(7);
    rock.Binding->Validate();
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_NE(log.Lines()[0].find("7 collider is not supported in ZarvikCollider!"), std::string::npos);
    std::vector<SceneCollider3D*> replaced;
    EXPECT_THROW(rock.Binding->Create2DTwin(MakeNode("Twins"), replaced), ArgumentError);
    DestroyAllScenes();
}

}
