#include "core/basis/process_services.h"
#include "engine_support/developer/auto_start_button.h"
#include "tests/engine_support/support_test.h"

namespace Lib::Engine
{

using AutoStartButtonTest = SupportTest;

TEST_F(AutoStartButtonTest, PressesStartAsOftenAsAsked)
{
    Basis::ProcessServices::Instance().GetBattleAutoStartAmount = [] { return 2; };
    int locked = 0, clicks = 0;
    auto add = [](const char* name, int& count) {
        auto& node = MakeNode(name);
        auto button = node.AddComponent<Button>();
        button->OnClick().Add([&count] { ++count; });
        MakeNode("Tag", &node).AddComponent<AutoStartButtonTag>();
        return button;
    };
    add("Locked", locked)->SetInteractable(false);
    add("OnALeavingScreen", locked)->Node().AddComponent<CanvasGroup>()->SetInteractable(false);
    add("Start", clicks);
    MakeNode("Clicker").AddComponent<AutoStartButtonClicker>();

    for (int i = 0; i < 100; ++i)
        RunFrame(0.01);
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(locked, 0);
    EXPECT_EQ(AutoStartButtonClicker::AutoStartClicksDone, 3);
    Basis::ProcessServices::Instance().GetBattleAutoStartAmount = nullptr;
}

}
