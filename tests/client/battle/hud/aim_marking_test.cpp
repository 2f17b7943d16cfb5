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

using AimMarking = HudTest;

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

    OpenBattle();
    auto& entities = World->EntityManager();
    World->AddSystem<Client::System::UpdateTargetingSpoilerSystem>(
        World->AddSystem<Rules::System::CastingSpoilerSystem>(), true);
    World->SortSystems();

    const auto player = entities.CreateEntity(), view = entities.CreateEntity();
    entities.Add<TagMainPlayer>(player);
    entities.Add<InRealWorld>(player);
    entities.Add<Client::Component::TagClientSidePredicted>(view);
    entities.AddObject(view, *MakeNode("Fighter").AddComponent<Client::IdentityProxy>());

    bool isPressed = false;
    for (auto& step : steps)
    {
        if (step.HasEnemy)
            entities.Add(player, Rules::Component::Aiming::AutoAimRequest{});
        if (std::exchange(isPressed, step.IsPressed) != step.IsPressed)
            Input::Queue({.Kind = isPressed ? InputKind::KeyDown : InputKind::KeyUp, .Key = Key::Space});
        RunSeconds(step.Seconds);

        const bool isShown = std::ranges::any_of(ActiveScene()->Roots(), [](auto& root) {
            return bool(root->template FindComponentBelow<Client::SectorSpoiler>());
        });
        EXPECT_EQ(isShown, step.IsShown) << &step - steps;
    }
}

}
