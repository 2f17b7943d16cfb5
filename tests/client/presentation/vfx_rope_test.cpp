/*
 * Checks how a rope is laid between two views when the server names them by identity. The fixture
 * keeps one received entity that stands for the server's data, while Show and ShowActor enter
 * views in the identity map where the system looks for the ends. Each case overwrites the received
 * component, updates the presentation and reads the transform of the rope's line child.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/identity/identity.h"
#include "client/presentation/ropes/vfx_rope_proxy.h"
#include "client/presentation/ropes/vfx_rope_system.h"
#include "engine/assets/catalogue.h"
#include "engine/ecs/world.h"
#include "engine/scene/start_content.h"
#include "engine/scene/transform.h"
#include "register_all_types.h"
#include "tests/engine/scene/recorder.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Client
{

using Lib::Engine::Ref;
using Lib::Engine::SceneNode;
using Lib::Engine::Vector3;
using Shared::Component::Identity;
using Shared::Component::Effect::VfxRopeComponent;

namespace
{

// The server tells of rope 1, whose ends it names.
class VfxRope : public Lib::Engine::SceneTest
{
protected:
    VfxRope()
    {
        // The types are registered before the content starts, because the blueprint names
        // VfxRopeProxy by its type.
        RegisterBattleComponents();
        RegisterAllTypes(Lib::Engine::Types());
        Lib::Engine::StartContent(
            {{"Rope.blueprint", R"({ "components": [ { "$type": "VfxRopeProxy", "_rope": "@Line" } ],
            "children": [ { "name": "Line", "scale": [2, 2, 2] } ] })"}});
        world.AddSystem<System::VfxRopeSystem>(identities);
        world.SortSystems();
        received =
            entities.CreateEntity(ECS::Archetype::Of<Component::TagDataFromServer, Identity, VfxRopeComponent>());
        entities.Set(received, Identity(1));
    }

    ~VfxRope() override
    {
        // The scenes go while the world and the identity map still exist, since members are
        // destroyed after this body, and the content stops last.
        Lib::Engine::DestroyAllScenes();
        Lib::Engine::RunFrame(0);
        Lib::Engine::StopContent();
    }

    template <class T>
    void Show(std::uint32_t identity, T& view)
    {
        // A second view under the same number would replace the first in the map.
        identities[identity] = entities.CreateEntity();
        entities.AddObject(identities[identity], view);
    }

    void ShowActor(std::uint32_t identity, Vector3 position)
    {
        auto& actor = Lib::Engine::MakeNode("Actor");
        actor.GetTransform().SetPosition(position);
        Show(identity, *actor.AddComponent<IdentityProxy>());
    }

    ECS::World world{"client"};
    // Refers into the world, so it has to be declared after it.
    ECS::EntityManager& entities = world.EntityManager();
    IdentityMap identities;
    Entity received;
};

}

TEST_F(VfxRope, LiesBetweenTheEndsThatTheServerNames)
{
    auto& rope = Lib::Engine::Instantiate(*Lib::Engine::Catalogue::Load<VfxRopeProxy>("Rope").WaitForCompletion());
    auto& line = rope.Node().Children()[0]->GetTransform();
    Show(1, rope);
    ShowActor(2, {1, 5, 0});
    ShowActor(3, {1, 1, 4});

    // The line lies at the target and points to the owner: from (1, 1, 4) to (1, 5, 0) is towards
    // negative z, heading 180, and with the ends swapped it is 0. The length is 4, not the
    // straight distance of about 5.66. The order matters, since the third case shows that an
    // unknown target leaves the rope as the second laid it.
    struct
    {
        std::uint32_t Owner, Target;
        Vector3 End;
        float Length, Heading;
    } cases[] = {
        {2, 9, {0, 0, 0}, 0, 0}, // 9 is not shown yet
        {2, 3, {1, 1, 4}, 4, 180},
        {2, 9, {1, 1, 4}, 4, 180},
        {3, 2, {1, 5, 0}, 4, 0},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        entities.Set(received, VfxRopeComponent{c.Owner, c.Target});
        world.UpdatePresentation();
        EXPECT_EQ(line.Position(), c.End);
        // Length goes into z alone; x and y keep the 2 from the blueprint.
        EXPECT_EQ(line.LocalScale(), Vector3(2, 2, c.Length));
        EXPECT_NEAR(line.Euler().y, c.Heading, 1e-3f);
    }

    // back in its pool it forgets them
    rope.Node().SetActive(false);
    rope.Node().SetActive(true);
    // Without the received entity nothing names the ends again, so a length of 0 shows that
    // switching off cleared the old ones.
    entities.DestroyEntity(received);
    world.UpdatePresentation();
    EXPECT_EQ(line.LocalScale().z, 0);
}

}
