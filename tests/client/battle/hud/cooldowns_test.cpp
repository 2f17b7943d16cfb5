#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "config/abilities/ability_config.h"
#include "config/classes/player_class_config.h"
#include "engine/base/random.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "tests/client/battle/hud/hud_test.h"
#include "tests/support/arena.h"

#include <sstream>

namespace Hud
{

using namespace Mechanic::Battle::Events::Payload;
using Configs::AbilityConfig;

using Cooldowns = HudTest;

TEST_F(Cooldowns, FollowTheServersEvents)
{
    const struct
    {
        std::uint32_t Count;
        float Duration, Factor;
        const char* Steps; // a number is seconds
        std::uint32_t Charges;
        float Shade; // 0: none is shown
    } cases[] = {
        {1, 4, 1, "start 1", 0, 0.75f},
        {1, 4, 1, "start 4.1", 1, 0},
        {1, 3.97f, 1, "start 3.98", 0, 0}, // the server's comes back with its next tick
        {1, 3.3f, 1, "start 3.32", 0, 0},  // the sum of 50 ticks is a little less
        {1, 4, 0.5f, "start 6", 0, 0.25f},
        {1, 4, 1, "start 1 start", 0, 0.75f},
        {1, 4, 1, "start 1 undo", 1, 0},
        {1, 4, 1, "start 1 undo start 1", 0, 0.75f},
        {1, 4, 1, "start 1 start undo", 0, 0.75f}, // the server has begun one that the player didn't know of
        {1, 4, 1, "start start 4.1 start undo", 1, 0},
        {1, 4, 1, "start 1 shorten", 0, 0.25f},
        {1, 4, 1, "start 3 shorten", 1, 0},
        {1, 4, 1, "shorten", 1, 0},
        {1, 4, 1, "start nonsense", 1, 0},
        {1, 4, 1, "other", 1, 0},
        {1, 4, 1, "start 1 loot", 0, 0.75f},
        {1, 4, 1, "start hide 2 show", 0, 0.5f},
        {1, 0, 1, "start", 1, 0},
        {2, 4, 1, "start 1 start 1", 0, 0.5f}, // the second use doesn't begin the first wait anew
        {2, 4, 1, "start start 5", 1, 0.75f},
        {2, 4, 1, "start start 8.2", 2, 0},
        {2, 4, 1, "start 1 start undo", 1, 0.75f},
        {1, 40, 1, "start away", 0, 0.5f}, // a player who is away waits too
        {2, 4, 1, "start start away", 2, 0},
    };

    auto& dash = ConfigNamed<AbilityConfig>("Roll");
    const auto id = IdOf<AbilityConfig>("Roll");
    const std::map<std::string, std::function<void()>> steps = {
        {"start",
         [&] {
             Receive(AbilityCooldownEvent{id});
             EXPECT_EQ(Get<CanvasGroup>("Maneuver/Control").Alpha(), 1); // no flash of what lies behind
         }},
        {"undo", [&] { Receive(AbilityCooldownUndoEvent{id}); }},
        {"shorten", [&] { Receive(AbilityCooldownChangedEvent{id, 2}); }},
        {"nonsense", [&] { Receive(AbilityCooldownChangedEvent{id, NAN}); }},
        {"other", [&] { Receive(AbilityCooldownEvent{IdOf<AbilityConfig>("FireBall")}); }},
        {"loot", [&] { Hand(Loadout()); }},
        {"away", [&] { RunFrame(20); }},
        {"hide", [&] { Find("Maneuver/Control").SetActive(false); }},
        {"show", [&] { Find("Maneuver/Control").SetActive(true); }},
    };

    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Steps);
        dash.SetCooldownDuration(c.Duration), dash.CooldownCount = c.Count, dash.CooldownRollbackFactor = c.Factor;
        OpenBattle();

        std::istringstream words(c.Steps);
        for (std::string word; words >> word;)
            steps.contains(word) ? steps.at(word)() : RunSeconds(std::stod(word));
        Run();

        auto& shade = Get<Image>("Maneuver/Cooldown");
        EXPECT_EQ(Get<AbilityButton>("Maneuver").Charges(), c.Charges);
        EXPECT_NEAR(shade.IsOn() ? shade.FillAmount() : 0, c.Shade, 0.02);
        EXPECT_EQ(Get<JoystickButton>("Maneuver/Control").TakesInput(), c.Charges > 0);
        EXPECT_EQ(Get<CanvasGroup>("Maneuver/Face").Alpha() == 1, c.Charges > 0);
        EXPECT_EQ(Find("Maneuver/Pip2").IsActive(), c.Count > 1);
    }
}

TEST_F(Cooldowns, ASkillTellsTheSecondsThatAreLeft)
{
    auto& strike = ConfigNamed<AbilityConfig>("StunStrike");
    strike.SetCooldownDuration(4), strike.CooldownRollbackFactor = 0.5f;
    OpenBattle();
    auto& seconds = Get<TextLabel>("Skill2/Seconds");
    EXPECT_FALSE(seconds.IsOn());

    for (int time = 0; time < 2; ++time)
    {
        Receive(AbilityCooldownEvent{IdOf<AbilityConfig>("StunStrike")});
        EXPECT_EQ(Get<CanvasGroup>("Skill2/Control").Alpha(), 1);
        EXPECT_TRUE(seconds.IsOn());
        EXPECT_EQ(seconds.Caption(), "8");
        RunSeconds(5.5);
        EXPECT_EQ(seconds.Caption(), "3");
        RunSeconds(3);
        EXPECT_FALSE(seconds.IsOn());
    }
}

TEST_F(Cooldowns, BlockAConsumableWhileItWaitsOrIsUsedUp)
{
    OpenBattle();
    auto& potion = *ConfigNamed<Configs::ConsumableConfig>("HealthPotion").AbilityConfig;
    auto& control = Get<Button>("Consumable/Control");
    ASSERT_TRUE(control.TakesInput());

    Receive(AbilityCooldownEvent{IdOf<AbilityConfig>("HealthPotion")});
    Hand(Loadout());
    EXPECT_FALSE(control.TakesInput());
    RunSeconds(potion.CooldownDuration() + 0.1);
    EXPECT_TRUE(control.TakesInput());

    auto usedUp = Loadout();
    usedUp.Consumables->front().Count = 0;
    Hand(usedUp);
    EXPECT_FALSE(control.TakesInput());
    EXPECT_EQ(Get<Image>("Consumable/Icon").GetColor().A, 0);
}

TEST_F(Cooldowns, AButtonWithoutACardIsEmptyAndBlocked)
{
    OpenBattle();
    auto twoCards = Loadout();
    twoCards.Cards->resize(2);
    Hand(twoCards);
    Run();

    for (auto [name, hasCard] : {std::pair("Skill2", true), {"Skill3", false}, {"Maneuver", false}})
    {
        EXPECT_EQ(Get<JoystickAbilityButton>(name).Control->TakesInput(), hasCard) << name;
        EXPECT_EQ(Find(Find(name), "Icon").FindComponent<Image>()->IsOn(), hasCard) << name;
    }
}

// Keys at random for two minutes. The line takes no time, and each frame is one tick.
TEST_F(Cooldowns, NeverDifferFromTheServersForMoreThanTwoTicks)
{
    using Mechanic::Battle::Impl::Client::Component::TagDataFromServer;
    using Mechanic::Battle::Impl::Shared::System::CooldownSystem;

    Mechanic::Battle::Duels::Arena server("cooldowns");
    const auto fighter = server.AddFighter(ConfigNamed<Configs::PlayerClassConfig>("Barbarian"), {600, 600});
    auto& cooldowns = *server.Battle.World.FindSystem<CooldownSystem>();

    OpenBattle();
    auto loadout = Loadout();
    loadout.EquippedItems = server.Entities.Get<EquippedItems>(fighter);
    auto& cards = server.Entities.Get<ECS::Buffer<Card>>(fighter);
    loadout.Cards->assign(cards.begin(), cards.end());
    Hand(loadout);

    auto& client = World->EntityManager();
    auto forward = [&]<class Event>() {
        ECS::Query(server.Entities.MakeQuery().All<Event>()).ForEach([&](Event& event) {
            const auto copy = client.CreateEntity();
            client.Add(copy, TagDataFromServer{});
            client.Add(copy, event);
        });
    };
    auto chargesOnServer = [&](const JoystickAbilityButton& button) {
        const float seconds = cooldowns.DecreaseAbilityCooldown(fighter, button.AbilityConfigId, 1000);
        cooldowns.DecreaseAbilityCooldown(fighter, button.AbilityConfigId, -seconds);
        return button.Ability->CooldownCount - std::uint32_t(std::ceil(seconds / button.Ability->CooldownDuration()));
    };

    struct
    {
        const char* Button;
        Lib::Engine::Key Key;
        int DifferingTicks = 0, WaitingTicks = 0;
    } keys[] = {{"Attack", Key::Space},
                {"Skill1", Key::Q},
                {"Skill2", Key::E},
                {"Skill3", Key::R},
                {"Maneuver", Key::LeftShift}};

    RandomStream chance(7);
    for (int tick = 0; tick * Clock::FixedStep() < 120; ++tick)
    {
        if (const auto key = keys[chance.Next(0, 5)].Key; chance.Next(0, Input::IsHeld(key) ? 1 : 6) == 0)
            Input::Queue({.Kind = Input::IsHeld(key) ? InputKind::KeyUp : InputKind::KeyDown, .Key = key});

        RunFrame(Clock::FixedStep());
        client.DestroyEntities(client.MakeQuery().All<TagDataFromServer>());
        forward.operator()<AbilityCooldownEvent>();
        forward.operator()<AbilityCooldownUndoEvent>();
        // what the next frame would take at its start
        Commands->Update();
        server.Input(fighter) = Commands->TakeCommandsSnapshot();

        for (auto& key : keys)
        {
            const auto& button = Get<JoystickAbilityButton>(key.Button);
            key.DifferingTicks = button.Charges() == chargesOnServer(button) ? 0 : key.DifferingTicks + 1;
            key.WaitingTicks += button.Charges() == 0;
            ASSERT_LE(key.DifferingTicks, 2) << key.Button << " in tick " << tick;
        }
    }
    for (auto& key : keys)
        EXPECT_GT(key.WaitingTicks, 0) << key.Button << " was never used";
}

}
