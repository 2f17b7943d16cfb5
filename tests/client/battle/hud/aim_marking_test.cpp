#include "battle/foundation/components/aiming_components.h"
#include "battle/match/spoilers/casting_spoiler_system.h"
#include "client/presentation/spoilers/spoiler_systems.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scenes.h"
#include "tests/client/battle/hud/hud_test.h"

namespace Hud
{

namespace Client = Mechanic::Battle::Impl::Client;
namespace Rules = Mechanic::Battle::Impl::Shared;

class AimMarking : public HudTest
{
protected:
    void Open()
    {
        OpenBattle();
        auto& entities = World->EntityManager();
        World->AddSystem<Client::System::UpdateTargetingSpoilerSystem>(
            Views, World->AddSystem<Rules::System::CastingSpoilerSystem>(), true);
        World->SortSystems();

        Player = entities.CreateEntity();
        entities.Add<TagMainPlayer>(Player);
        entities.Add<InRealWorld>(Player);
        entities.Add<Client::Component::TagClientSidePredicted>(AddView(1, {}));
    }

    ECS::Entity AddView(std::uint32_t identity, Vector3 place)
    {
        const auto view = World->EntityManager().CreateEntity();
        auto& node = MakeNode("Fighter");
        node.GetTransform().SetPosition(place);
        World->EntityManager().AddObject(view, *node.AddComponent<Client::IdentityProxy>());
        return Views[identity] = view;
    }

    template <class TMark>
    static Ref<TMark> Shown()
    {
        for (auto& root : ActiveScene()->Roots())
            if (auto mark = root->template FindComponentBelow<TMark>())
                return mark;
        return {};
    }

    Client::IdentityMap Views;
    ECS::Entity Player;
};

TEST_F(AimMarking, ShowsAfterAPauseAndGoesSoonAfterTheRelease)
{
    const struct
    {
        bool IsPressed, HasEnemy;
        double Seconds;
        bool IsShown;
    } steps[] = {
        {true, false, 0.5, false}, // nobody to aim at
        {true, true, 0.1, false},  {true, true, 0.1, true}, {false, true, 0.05, true}, {false, true, 0.1, false},
    };

    Open();
    auto& entities = World->EntityManager();
    bool isPressed = false;
    for (auto& step : steps)
    {
        if (step.HasEnemy)
            entities.Add(Player, Rules::Component::Aiming::AutoAimRequest{});
        if (std::exchange(isPressed, step.IsPressed) != step.IsPressed)
            Input::Queue({.Kind = isPressed ? InputKind::KeyDown : InputKind::KeyUp, .Key = Key::Space});
        RunSeconds(step.Seconds);

        EXPECT_EQ(bool(Shown<Client::SectorSpoiler>()), step.IsShown) << &step - steps;
    }
}

// He may walk another way. What falls on a place falls on the enemy, or at the player's feet.
TEST_F(AimMarking, LiesWhereTheServerWillHit)
{
    Open();
    auto& entities = World->EntityManager();
    entities.Add(Player, Rules::Component::Aiming::AutoAimRequest{});
    AddView(2, {1, 0, 0});

    Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::E});
    RunSeconds(0.3);
    EXPECT_EQ(Shown<Client::CircleSpoiler>()->GetTransform().Position(), Vector3(0));

    entities.Add(Player, Rules::Component::Aiming::PrimaryAutoAim{{}, 2, {}});
    Run();
    EXPECT_LT(glm::distance(Shown<Client::CircleSpoiler>()->GetTransform().Position(), Vector3(1, 0, 0)), 0.01f);

    Input::Queue({.Kind = InputKind::KeyUp, .Key = Key::E});
    Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::Space});
    RunSeconds(0.3);
    EXPECT_GT(Shown<Client::SectorSpoiler>()->GetTransform().Forward().x, 0.99f);
}

}
