#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/identity/identity.h"
#include "client/battle/hud/tutorial/tutorial_messages.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "tests/client/battle/hud/hud_test.h"

namespace Hud
{

using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Mechanic::Battle::Impl::Shared::Component::Identity;
using Mechanic::Battle::Impl::Shared::Component::Spectation::Spectator;
using Mechanic::Battle::Tutorial::BattleTutorialManager;

namespace
{

class ShownControls : public HudTest
{
protected:
    ShownControls() : HudTest({{"Lesson.blueprint", Lesson}}) {}

    std::string Shown() const
    {
        static constexpr std::pair<const char*, const char*> parts[] = {
            {"stick", "StickArea"},       {"attack", "Attack/Control"},     {"skill", "Skill1/Control"},
            {"dash", "Maneuver/Control"}, {"potion", "Consumable/Control"}, {"items", "Item1"},
            {"exit", "AstralExit"},       {"down", "Spectator/Down"},       {"watch", "Spectator/Watching"},
            {"walk-hand", "WalkHand"},    {"tap-hand", "TapHand"},          {"aim-hand", "AimHand"}};

        std::string shown;
        for (auto [name, path] : parts)
            if (Find(path).IsActiveInHierarchy())
                shown += std::string(name) + " ";
        return shown;
    }

    void OpenTutorial()
    {
        OpenEmptyBattle();
        Script = &Make("Lesson");
        ShowHud();
        Receive(TagMainPlayer{}, InRealWorld{});
    }

    static BattleTutorialManager& Manager() { return BattleTutorialManager::Instance(); }
    static void FinishStage() { Manager().FinishStage(Manager().CurrentStage().Value()); }

    static std::string Stage()
    {
        auto* stage = Manager().CurrentStage().Value();
        return stage ? stage->StageUID : "none";
    }

    Ref<SceneNode> Script;

private:
    static constexpr auto Lesson = R"({ "children": [
        { "use": "Battle/Hud/Tutorial/Messages" },
        { "name": "Script", "BattleTutorialManager": { "_tutorialText": "@Hint", "_stages": [
          { "$type": "ShowBannerStage", "StageUID": "first", "_localizationId": "welcome", "Banner": "@Banner",
            "VisibleHUDElements": "None" },
          { "$type": "ShowBannerStage", "StageUID": "second", "_localizationId": "farewell", "Banner": "@Banner",
            "VisibleHUDElements": "None", "AutoCloseTimeSeconds": 2 },
          { "$type": "GoToPointStage", "StageUID": "walk", "_localizationId": "first_steps", "DelayAfterTheStage": 1,
            "VisibleHUDElements": "Joystick", "Animation": "Joystick" },
          { "$type": "GoToPointStage", "StageUID": "tap", "_localizationId": "boar",
            "VisibleHUDElements": "AttackButton|Inventory", "Animation": "AttackTap" },
          { "$type": "GoToPointStage", "StageUID": "all", "_localizationId": "duel", "Animation": "AttackAim",
            "AllowedAimingModes": "ManualTargeting" }] } }] })";
};

}

TEST_F(ShownControls, FollowTheStateOfTheOwnFighter)
{
    const auto fighting = "stick attack skill dash potion items ";
    const struct
    {
        std::function<void()> Change;
        const char* Shown;
        bool HasKeys;
    } steps[] = {
        {[&] { Receive(TagMainPlayer{}, InAstralWorld{7.6f}); }, "stick items exit ", true},
        {[&] { Receive(TagMainPlayer{}, InAstralWorld{}, ExitingAstralWorld{}); }, "stick items ", true},
        {[&] { Receive(TagMainPlayer{}, InRealWorld{}); }, fighting, true},
        {[&] { Receive(TagMainPlayer{}); }, fighting, true},
        {[&] { Receive(InAstralWorld{}); }, fighting, true}, // somebody else
        {[&] { Receive(TagMainPlayer{}, Identity{1}, InRealWorld{}, Spectator{1}); }, "down ", false},
        {[&] { Receive(TagMainPlayer{}, Identity{1}, InRealWorld{}, Spectator{2}); }, "watch ", false},
        {[&] { Receive(TagMainPlayer{}, InRealWorld{}); }, fighting, true},
        {[&] { Receive(TagMainPlayer{}, InRealWorld{}, TagDead{}), RunSeconds(0.3); }, "items ", true},
    };

    // the fighter isn't known yet
    OpenEmptyBattle();
    ShowHud();
    EXPECT_EQ(Shown(), "stick items ");

    // the first state comes before the scene
    OpenEmptyBattle();
    steps[0].Change();
    ShowHud();

    for (auto& step : steps)
    {
        step.Change();
        EXPECT_EQ(Shown(), step.Shown) << &step - steps;
        EXPECT_EQ(Get<PcInputController>("Controls").Enabled, step.HasKeys) << &step - steps;
        if (&step == steps)
        {
            EXPECT_EQ(Get<TextLabel>("AstralExit/Seconds").Caption(), "8");
        }
    }
}

TEST_F(ShownControls, AClickOnTheExitIsRepeatedUntilTheExitBegins)
{
    const auto isTold = [&] {
        Run();
        return std::ranges::count(Commands->TakeCommandsSnapshot().FiredAbilities, AbilityActionEnum::ExitAstralWorld,
                                  &InputCollector::AbilityEvent::AbilityAction) > 0;
    };
    OpenEmptyBattle();
    ShowHud();
    Receive(TagMainPlayer{}, InAstralWorld{});
    EXPECT_FALSE(isTold());

    for (auto kind : {InputKind::TouchBegan, InputKind::TouchEnded})
        Input::Queue({.Kind = kind, .Position = CentreOf("AstralExit")}), Run();
    for (int command = 0; command < 3; ++command)
        EXPECT_TRUE(isTold()) << command;

    Receive(TagMainPlayer{}, InAstralWorld{}, ExitingAstralWorld{});
    isTold();
    EXPECT_FALSE(isTold());
}

// Its key dashes out of the blow, but not out of a stun.
TEST_F(ShownControls, TheDashStaysBrightWhileABlowIsHeld)
{
    OpenBattle();
    Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::Space});
    RunSeconds(0.3);
    EXPECT_LT(Get<Image>("Skill1/Icon").FadeColor().R, 1);
    EXPECT_EQ(Get<Image>("Maneuver/Icon").FadeColor().R, 1);

    Get<AbilityButton>("Maneuver").CanCast = false;
    RunSeconds(0.3);
    EXPECT_LT(Get<Image>("Maneuver/Icon").FadeColor().R, 1);
}

TEST_F(ShownControls, AKnockDownDropsWhatIsHeld)
{
    OpenBattle();
    Input::Queue({.Kind = InputKind::TouchBegan, .Position = CentreOf("Skill1")});
    Run();
    Receive(TagMainPlayer{}, InRealWorld{}, TagKnockedDown{});
    Commands->TakeCommandsSnapshot();

    Input::Queue({.Kind = InputKind::TouchEnded, .Position = CentreOf("Skill1")});
    Run(2);
    EXPECT_TRUE(Commands->TakeCommandsSnapshot().FiredAbilities.empty());
    EXPECT_EQ(Get<AbilityButton>("Skill1").Charges(), 1u);
    EXPECT_TRUE(Get<JoystickButton>("Attack/Control").TakesInput());
}

TEST_F(ShownControls, OnlyAFingerIsShownWhereToCancel)
{
    OpenBattle();
    const auto isShown = [&](InputEvent began, InputEvent ended) {
        Input::Queue(began), Run(2);
        const bool isOn = Find("CancelZone/Cancel").IsActiveInHierarchy();
        Input::Queue(ended), Run(2);
        return isOn;
    };
    EXPECT_FALSE(isShown({.Kind = InputKind::KeyDown, .Key = Key::Q}, {.Kind = InputKind::KeyUp, .Key = Key::Q}));
    EXPECT_TRUE(isShown({.Kind = InputKind::TouchBegan, .Position = CentreOf("Attack")},
                        {.Kind = InputKind::TouchEnded, .Position = CentreOf("Attack")}));
}

TEST_F(ShownControls, FollowTheStagesOfTheTutorial)
{
    auto closeBanner = [&] { Script->FindComponentBelow<TutorialBanner>(true)->Close(); };
    auto tapAttack = [&] {
        Input::Queue({.Kind = InputKind::KeyDown, .Key = Key::Space});
        Input::Queue({.Kind = InputKind::KeyUp, .Key = Key::Space});
    };
    auto clickAttack = [&] {
        for (auto kind : {InputKind::MouseDown, InputKind::MouseUp})
            Input::Queue({.Kind = kind, .Finger = 1, .Position = CentreOf("Attack")});
    };
    const struct
    {
        std::function<void()> Change;
        const char *Stage, *Shown, *Words; // the first of banner or hint
    } steps[] = {
        {[] {}, "first", "", "Welcome"},
        {closeBanner, "second", "", "Victory!"}, // the same banner follows at once
        {[] { RunSeconds(2); }, "walk", "stick walk-hand ", "Walk"},
        {closeBanner, "walk", "stick walk-hand ", "Walk"},
        {FinishStage, "none", "stick ", ""},
        {[] { RunSeconds(1); }, "tap", "attack items tap-hand ", "A"},
        {tapAttack, "tap", "attack items ", "A"},
        {FinishStage, "all", "stick attack skill dash potion items aim-hand ", "Another"},
        {clickAttack, "all", "stick attack skill dash potion items ", "Another"}, // without a touch screen it taps
    };

    OpenTutorial();
    for (auto& step : steps)
    {
        step.Change();
        RunSeconds(0.6);

        std::string words;
        for (auto* name : {"Words", "Text"})
            if (auto label = Find(*Script, name).FindComponent<TextLabel>(); label->IsOn())
                words += label->Caption().substr(0, label->Caption().find(' '));

        EXPECT_EQ(Stage(), step.Stage) << &step - steps;
        EXPECT_EQ(Shown(), step.Shown) << &step - steps;
        EXPECT_EQ(words, step.Words) << &step - steps;
    }
}

}
