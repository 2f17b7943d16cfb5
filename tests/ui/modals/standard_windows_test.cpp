#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "tests/ui/ui_test.h"
#include "ui/i_ui_host.h"
#include "ui/modals/debug_connect_modal_view.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/modals/message_views.h"
#include "ui/modals/modal_view.h"
#include "ui/navigation/go_back_event_trigger.h"
#include "ui/notifications/megacrate_update_notification_view.h"

namespace Lib::Engine::UI::ModalWindows
{

namespace
{

using NotFound = SimpleModalView::ServerNotFoundSetting;

struct Host final : IUiHost
{
    bool IsReady = true;
    int Questions = 0;

    bool CanHideLoading() const override { return IsReady; }

    std::shared_ptr<IModalSetting> MakeConfirmation(std::string, std::string, Delegate<void()>) override
    {
        ++Questions;
        return std::make_shared<NotFound>();
    }

    bool IsInMeta() const override { return false; }
    void JoinBattle(const std::string&, std::uint32_t, const std::string&) override {}
    void SwitchToNewMeta(const std::string&, std::uint32_t) override {}
    void OpenTutorial() override {}
    void Launch() override {}
};

struct Load final : Lib::Scene::ISceneLoadProgress
{
    bool IsAllowed = false;

    bool IsDone() const override { return IsAllowed; }
    float Progress() const override { return 0; }
    void AllowSceneActivation() override { IsAllowed = true; }
};

struct StandardWindows : UiTest
{
    StandardWindows() { AddTypes(); }

    SceneNode& Begin(const std::string& members = R"("name": "Node")", const std::string& loading = "")
    {
        const std::string button = R"({ "name": "Ok", "Button": {}, "Image": { "hits": true } })";
        return StartWith(members,
                         {{"UI/Modals/SimpleModalView.blueprint", R"({ "rect": {}, "CanvasGroup": {}, "TextLabel": {},
                  "SimpleModalView": { "_canvasGroup": "@", "_text": "@", "_exitButtons": ["@Ok"] },
                  "children": [)" + button + "] }"},
                          {"UI/Modals/Static.blueprint", R"({ "rect": {}, "CanvasGroup": {},
                  "AnimatedShowing": { "_animation": { "$type": "FadingAnimation" } },
                  "ModalView": { "_animatedShowing": "@", "_exitButtons": ["@Ok"] }, "children": [)" +
                                                             button + "] }"},
                          {"UI/Modals/LoadingScreenView.blueprint", R"({ "Canvas": {}, "CanvasGroup": {}, "Slider": {},
                  "Image": { "hits": true }, "LoadingScreenView": { )" + loading +
                                                                        R"( "_canvas": "@", "_canvasAlpha": "@",
                  "_progressBar": "@", "_oldVersionPopup": "@Old", "_updateButton": "@Old", "_notice": "@Old",
                  "_noticeText": "@Old", "_retryButton": "@Old" }, "children": [{ "name": "Old", "rect": {}, "TextLabel": {},
                  "active": false, "AnimatedShowing": { "_animation": { "$type": "ImmediateToggleAnimation" } } }] })"},
                          {"UI/NonBlockingNotifications/MegacrateUpdateNotificationView.blueprint", R"({ "rect": {},
                  "CanvasGroup": {}, "TextLabel": {},
                  "MegacrateUpdateNotificationView": { "_canvasGroup": "@", "_progressText": "@" } })"}});
    }

    static SceneNode& Views() { return ModalManager::Instance().ViewParent(); }
    static Button& Ok() { return Part<Button>(Views(), "Ok"); }
    static float Alpha() { return Views().FindComponentBelow<CanvasGroup>()->Alpha(); }
    static bool IsAnyOpen() { return ModalManager::Instance().HasAnySettingShownOrInQueue(); }
    static void PressBack() { Navigation::GoBackEventTrigger::Instance().TriggerGoBack(); }

    Host Application;
};

}

TEST_F(StandardWindows, AFadeEndsWithItsWindow)
{
    Begin();
    for (double secondsOpen : {1.0, 3.0, 1.0, 3.0})
    {
        ShowModal<NotFound>();
        Pass(secondsOpen);
        EXPECT_NEAR(Alpha(), std::min(secondsOpen / 2, 1.0), 0.01);
        EXPECT_EQ(Ok().OnClick().Count(), secondsOpen > 2);
        Ok().Click();
        Pass(0.5);
        EXPECT_TRUE(IsAnyOpen());
        PressBack();
        EXPECT_FALSE(IsAnyOpen());
    }

    ShowModal<NotFound>();
    Pass(3);
    Ok().Click();
    Pass(1.9);
    EXPECT_TRUE(IsAnyOpen());
    Pass(0.2);
    EXPECT_FALSE(IsAnyOpen());
}

TEST_F(StandardWindows, AWindowOfAFileComesAlikeEachTime)
{
    auto& opener = Part<ShowModalBehaviour>(Begin(R"("ShowModalBehaviour": { "_hideAll": true,
        "_modalSetting": { "$type": "StaticModalSetting", "_blueprintName": "Static" } })"));
    for (int showing = 0; showing < 2; ++showing)
    {
        ShowModal<NotFound>();
        opener.ShowModal();
        EXPECT_EQ(Alpha(), 0);
        Pass(0.3);
        EXPECT_EQ(Alpha(), 1);
        Ok().Click();
        EXPECT_FALSE(IsAnyOpen());
        Pass(0.3);
        EXPECT_EQ(Views().ChildCount(), 2);
    }
}

TEST_F(StandardWindows, AQuitQuestionThatWasNeverSeenIsAskedAgain)
{
    Begin(R"("QuitOnGoBack": {})");
    PopupRestricter none({});
    PressBack();
    PressBack();
    EXPECT_EQ(Application.Questions, 1);

    none.Dispose();
    Pass(0.1);
    PressBack();
    EXPECT_TRUE(IsAnyOpen());
}

TEST_F(StandardWindows, TheLoadingScreenWaitsForLoadHostAndVersion)
{
    using enum LoadingScreenView::OldVersionStates;
    Begin();
    auto load = std::make_shared<Load>();
    LoadingScreenView::Show(load);
    LoadingScreenView::SetOldVersionState(Wait);
    Pass(0.4);
    EXPECT_FALSE(load->IsAllowed);
    Pass(2);
    EXPECT_TRUE(load->IsAllowed && LoadingScreenView::IsShown());

    LoadingScreenView::SetOldVersionState(Success);
    Application.IsReady = false;
    Pass(20);
    Application.IsReady = true;
    Pass(0.4);
    EXPECT_TRUE(LoadingScreenView::IsShown());
    Pass(0.2);
    EXPECT_FALSE(LoadingScreenView::IsShown());

    // a fresh view knows the version too
    Begin(R"("name": "Node")", R"("_enableVirtualLoading": true,)");
    LoadingScreenView::Show(load = std::make_shared<Load>());
    Pass(4.9);
    EXPECT_FALSE(load->IsAllowed);
    Pass(0.8);
    EXPECT_FALSE(LoadingScreenView::IsShown());
}

TEST_F(StandardWindows, ALoadingScreenTakesThePlaceOfTheOneBeforeIt)
{
    Begin();
    const auto look = [] {
        LoadingScreenView::Show(std::make_shared<Load>());
        auto& node = FindFirst<LoadingScreenView>()->Node();
        return std::pair(node.FindComponent<CanvasGroup>()->Alpha(), node.FindComponent<Slider>()->Value());
    };
    LoadingScreenView::GoOnFrom(0.5f);
    EXPECT_EQ(look(), std::pair(0.99f, 0.5f));
    EXPECT_EQ(look(), std::pair(0.99f, 0.5f));

    LoadingScreenView::SetOldVersionState(LoadingScreenView::OldVersionStates::Success);
    Pass(1);
    ASSERT_FALSE(LoadingScreenView::IsShown());
    EXPECT_EQ(look(), std::pair(0.0f, 0.0f)); // it fades in over a screen that shows something else
}

TEST_F(StandardWindows, NoticesWaitForWindowsAndOutliveAFailure)
{
    using namespace NonBlockingNotifications;
    auto& node = Begin(R"("NonBlockingNotificationManager": { "_topPoint": "@Top", "_bottomPoint": "@" },
                          "children": [{ "name": "Top" }])");
    auto shown = [&] {
        auto label = node.FindComponentBelow<TextLabel>();
        return label ? label->Node().Parent()->Name() + " " + label->Caption() : "";
    };
    const auto window = ShowModal<NotFound>();
    for (int count = 0; int position : {7, 0, 1})
        NonBlockingNotificationManager::Instance()->AddForShowing(
            std::make_shared<MegacrateUpdateNotificationView::Setting>(NotificationPosition(position), ++count, 5));

    Pass(1);
    EXPECT_EQ(shown(), "");
    window->Hide();
    Pass(1);
    EXPECT_TRUE(TakeLog().contains("unknown position"));
    window->Show();
    Pass(1);
    EXPECT_EQ(shown(), "Top 2/5");
    Pass(2);
    EXPECT_EQ(shown(), "");
    window->Hide();
    Pass(1);
    EXPECT_EQ(shown(), "Node 3/5");
}

TEST(DeveloperWindow, TakesOnlyNumericAddresses)
{
    for (auto* valid : {"127.0.0.1:5555", " 0.0.0.0:1 ", "255.255.255.255:65535"})
        EXPECT_TRUE(DebugConnectModalView::IsValidAddress(valid)) << valid;
    for (auto* invalid : {"", "1.2.3.4", "1.2.3.4:", "1.2.3.4:0", "1.2.3.4:65536", "1.2.3.4:5:6", "1.2.3:5",
                          "1.2.3.4.5:6", "1.2.3.256:5", "1.2..4:5", "1.2.3.-4:5", "1.2. 3.4:5", "localhost:5"})
        EXPECT_FALSE(DebugConnectModalView::IsValidAddress(invalid)) << invalid;
}

}
