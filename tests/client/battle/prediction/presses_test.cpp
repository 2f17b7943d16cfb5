#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "engine/device/screen.h"
#include "engine/ecs/buffer.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_search.h"
#include "tests/client/battle/prediction/rehearsal_test.h"
#include "tests/support/rehearsal/named_configs.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;
using App::Client::Battle::AbilityActionEnum;
using App::Client::Battle::Views::JoystickAbilityButton;

// From a finger on the game's own controls to the server's world.
using Presses = RehearsalTest;

TEST_F(Presses, CountOnceWhateverTheFramesAndTheLine)
{
    const struct
    {
        const char* What;
        double FrameSeconds, StallSeconds; // the line stands still from the press on
    } lines[] = {
        {"a good one", FrameTime, 0},
        {"a slow phone", 0.2, 0},
        {"a line with stalls", FrameTime, 0.25},
    };
    const struct
    {
        const char* What;
        int FramesHeld;
        Vector2 Drag;
    } ways[] = {{"a tap within a frame", 0, {0, 0}}, {"a tap", 2, {0, 0}}, {"an aimed one", 2, {0, 90}}};

    Screen::Width = 1280, Screen::Height = 720;
    Enter();
    Run(60);
    std::vector<JoystickAbilityButton*> buttons;
    FindAll(buttons);
    ASSERT_EQ(buttons.size(), 5u);
    auto& entities = World().EntityManager();
    const ECS::Query executed =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::TagDataFromServer>();
    const ECS::Query predicted =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::ClientSideOnly>();

    for (auto& line : lines)
        for (auto& way : ways)
            for (auto* button : buttons)
            {
                SCOPED_TRACE(std::string(line.What) + ", " + way.What + ", button " +
                             std::to_string(int(button->GetAbilityActionType())));
                int executions = 0, predictions = 0;
                double stall = line.StallSeconds;
                const auto run = [&](int frames) {
                    for (; frames-- > 0; stall -= line.FrameSeconds)
                    {
                        Stage->Server.Line->DelaySeconds = std::max(stall, 0.0);
                        RunFrame(line.FrameSeconds);
                        executions += executed.Count();
                        predictions += predicted.Count();
                    }
                };

                const auto corners = RectOf(*button->Control).WorldCorners();
                const auto place = Vector2(corners[0] + corners[2]) / 2.0f;
                Input::Queue({.Kind = InputKind::TouchBegan, .Finger = 1, .Position = place});
                run(way.FramesHeld);
                Input::Queue({.Kind = InputKind::TouchMoved, .Finger = 1, .Position = place + way.Drag});
                run(way.FramesHeld);
                Input::Queue({.Kind = InputKind::TouchEnded, .Finger = 1, .Position = place + way.Drag});
                run(60);
                EXPECT_EQ(executions, 1);
                EXPECT_EQ(predictions, button->Ability->InteractiveCasting ? 1 : 0);

                // until it can be used again
                for (double seconds = 0; seconds < button->Ability->CooldownDuration(); seconds += 0.2)
                    RunFrame(0.2);
                Stage->Move(Rehearsal::Stage::Me, {0, 0});
                run(10);
            }
}

// While all skills are ready, their buttons say most of what the server is told.
TEST_F(Presses, ADashCountsInEachFrameOfATick)
{
    Enter();
    Run(60);
    auto& entities = World().EntityManager();
    const ECS::Query executed =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::TagDataFromServer>();
    int executions = 0;
    for (int moment = 0; moment < 8; ++moment)
    {
        Run(moment % 4);
        Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::LeftShift});
        for (int frame = 0; frame < 30; ++frame)
        {
            Run(1);
            executions += executed.Count();
        }
        Input::Queue({.Kind = InputKind::KeyUp, .Key = Key::LeftShift});
        for (double seconds = 0; seconds < 6; seconds += 0.2)
            RunFrame(0.2);
        Stage->Move(Rehearsal::Stage::Me, {0, 0});
    }
    EXPECT_EQ(executions, 8);
}

// Who aims at his enemy flees from him all the same, also out of a shot or a beam that keeps him from walking.
TEST_F(Presses, ADashOutOfABlowLeadsAwayAndTheBlowBeginsAnew)
{
    Screen::Width = 1280, Screen::Height = 720;
    Enter({.Player = {.Name = "Me", .Class = "Ranger"}});
    Stage->AddFighter("enemy", {.Name = "Enemy"}, {1.5f, 1.5f});
    Run(60);
    auto& entities = World().EntityManager();
    const ECS::Query executed =
        entities.MakeQuery().All<Events::Payload::AbilityExecutionEvent, Component::TagDataFromServer>();
    int executions = 0;
    const auto run = [&](int frames) {
        while (frames-- > 0)
        {
            Run(1);
            executions += executed.Count();
        }
    };

    std::vector<JoystickAbilityButton*> buttons;
    FindAll(buttons);
    auto& shot = **std::ranges::find(buttons, AbilityActionEnum::Skill1, &JoystickAbilityButton::GetAbilityActionType);
    const auto corners = RectOf(*shot.Control).WorldCorners();
    const auto middle = Vector2(corners[0] + corners[2]) / 2.0f, aim = middle + Vector2(80, 80);

    const auto flee = [&] {
        for (auto key : {Key::A, Key::LeftShift})
        {
            Input::Queue({.Kind = InputKind::KeyDown, .Key = key});
            run(12);
        }
        run(48);
        const auto place = Stage->PlaceOf(Rehearsal::Stage::Me);
        EXPECT_LT(place.x, -6);
        EXPECT_NEAR(place.y, 0, 0.01);
    };

    for (bool isAimed : {false, true})
    {
        SCOPED_TRACE(isAimed);
        Stage->Move(Rehearsal::Stage::Me, {0, 0});
        executions = 0;
        if (isAimed)
            Input::Queue({.Kind = InputKind::TouchBegan, .Finger = 1, .Position = middle});
        else
            Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::Space});
        run(2);
        if (isAimed)
            Input::Queue({.Kind = InputKind::TouchMoved, .Finger = 1, .Position = aim});
        run(10);
        flee();
        EXPECT_EQ(executions, 1);

        if (isAimed)
            Input::Queue({.Kind = InputKind::TouchEnded, .Finger = 1, .Position = aim});
        for (auto key : {Key::Space, Key::A, Key::LeftShift})
            Input::Queue({.Kind = InputKind::KeyUp, .Key = key});
        run(30);
        EXPECT_EQ(executions, 2);
    }

    // until he can dash again
    for (double seconds = 0; seconds < 10; seconds += 0.2)
        RunFrame(0.2);
    Stage->Move(Rehearsal::Stage::Me, {0, 0});
    Stage->Cast(Rehearsal::Stage::Me, "PathOfFire", {1.5f, 1.5f}, 0);
    run(12);
    flee();
}

// Who flees presses both at once.
TEST_F(Presses, APotionCountsBesideADash)
{
    using Shared::Component::Inventory::ConsumableSlot;
    Enter();
    const auto me = Stage->Find(Rehearsal::Stage::Me);
    const auto slot = [&]() -> ConsumableSlot& { return Stage->Entities().Get<ECS::Buffer<ConsumableSlot>>(me)[0]; };
    slot().ConfigId = ResourceId<Shared::Configs::ConsumableConfig>::GetId(
        &Rehearsal::ConfigNamed<Shared::Configs::ConsumableConfig>("HealthPotion"));
    slot().Count = 2;
    Stage->Battle().UpdateInventoryByPlayerEntity(me);
    Run(60);

    for (auto kind : {InputKind::KeyDown, InputKind::KeyUp})
        for (auto key : {Key::LeftShift, Key::Digit1})
            Input::Queue({.Kind = kind, .Key = key});
    Run(30);
    EXPECT_EQ(slot().Count, 1);
}

// The client has begun the cooldown at the release, but the server has seen him fall before.
TEST_F(Presses, AFallenFighterGetsBackWhatHeReleased)
{
    Enter({.SquadCapacity = 2});
    Stage->AddFighter("mate", {.Name = "Mate", .IsTeammate = true}, {20, 0});
    Run(60);
    std::vector<JoystickAbilityButton*> buttons;
    FindAll(buttons);
    const auto& skill =
        **std::ranges::find(buttons, AbilityActionEnum::Skill1, &JoystickAbilityButton::GetAbilityActionType);

    Stage->Server.Line->DelaySeconds = 0.1;
    Stage->Strike(Rehearsal::Stage::Me, std::nullopt);
    for (auto kind : {InputKind::KeyDown, InputKind::KeyUp})
        Input::Queue({.Kind = kind, .Key = Key::Q});
    Run(2);
    EXPECT_EQ(skill.Charges(), 0u);
    Run(60);
    EXPECT_EQ(skill.Charges(), 1u);
}

}
