#include "app/views/ab_flag_switchers.h"
#include "app/views/confirmation_popup.h"
#include "engine/scene/copying.h"
#include "engine/ui/controls/button.h"
#include "tests/support/client_test.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Shared
{

using namespace Lib::Engine;

namespace
{

class SharedViews : public ClientTest
{
protected:
    SharedViews()
        : ClientTest({{"Switched.blueprint", R"({
            "ABFlagObjectSwitcher": { "_flag": "RateUs", "_trueObjects": ["@With"], "_falseObjects": ["@Without"] },
            "UIRouteViewABFlagValidator": { "_flag": "RateUs", "_expectedFlagValue": false },
            "children": [{ "name": "With", "active": false }, { "name": "Without" }] })"}})
    {
        StartClient({"-disableMeta"});
        PlayUntil([] { return ClientApp::Instance().Facade() && !LoadingScreenView::IsShown(); });
    }

    // False when the window has no such button. "back" is the key.
    static bool Press(std::string_view name)
    {
        if (name == "back")
            return UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack(), true;

        std::vector<Button*> buttons;
        VisitNodes(FindFirst<Views::ConfirmationPopupRootView>()->Node(), false,
                   [&](auto& node) { return node.FindComponents(buttons), false; });
        const auto found = std::ranges::find(buttons, name, &Button::Name);
        if (found != buttons.end())
            (*found)->OnClick().Raise();
        return found != buttons.end();
    }
};

}

TEST_F(SharedViews, APopupEndsOnlyByTheAnswersThatItOffers)
{
    const struct
    {
        bool HidesCancel, HidesClose;
        const char *Pressed, *Outcome;
    } cases[] = {
        {false, false, "Confirm", "confirmed gone"},
        {false, false, "Cancel", "cancelled gone"},
        {true, false, "Close", "cancelled gone"},
        {false, true, "back", "gone"},
        {true, true, "back", "stays"},
        {true, true, "Cancel", "stays"},
        {true, true, "Close", "stays"},
    };
    for (auto& c : cases)
    {
        std::string outcome;
        const auto popup = std::make_shared<Views::ConfirmationPopupSetting>();
        popup->ConfirmAction = [&] { outcome += "confirmed "; };
        popup->CancelAction = [&] { outcome += "cancelled "; };
        popup->SetHideCancelButton(c.HidesCancel);
        popup->HideCloseButton = c.HidesClose;
        popup->Show();
        RunFor(0.5);

        Press(c.Pressed);
        RunFor(0.5);
        EXPECT_EQ(outcome + (popup->IsShownOrInQueue() ? "stays" : "gone"), c.Outcome) << c.Pressed;
        UI::ModalWindows::ModalManager::Instance().HideAll();
        RunFor(0.5);
    }

    const auto message = Messages::ShowMessage("Sold out", "{{message.popup.important}}");
    RunFor(0.5);
    EXPECT_TRUE(Shows("Sold out") && Shows("Important"));
    EXPECT_TRUE(Press("Confirm"));
    RunFor(0.5);
    EXPECT_FALSE(message->IsShownOrInQueue() || FindFirst<Views::ConfirmationPopupRootView>());
}

TEST_F(SharedViews, SwitchersDecideOnceAndValidatorsEachTime)
{
    const auto blueprint = Catalogue::Load<SceneNode>("Switched");
    auto& flags = dynamic_cast<ABTesting::ABTestingContext&>(ClientApp::Instance().ABTestingFlags());
    for (bool hasFlag : {true, false})
    {
        flags.SetFlags(std::vector<std::string>(hasFlag, "RateUsMotivating_target"));
        auto& node = Instantiate(*blueprint.WaitForCompletion());
        flags.SetFlags(std::vector<std::string>(!hasFlag, "RateUsMotivating_target"));

        EXPECT_EQ(node.Children()[0]->IsActiveInHierarchy(), hasFlag);
        EXPECT_EQ(node.Children()[1]->IsActiveInHierarchy(), !hasFlag);
        EXPECT_EQ(node.FindComponent<ABTesting::UIRouteViewABFlagValidator>()->IsViewValidForRoute(), hasFlag);
    }
    blueprint.Release();
}

}
