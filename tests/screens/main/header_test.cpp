#include "app/settings_menu/settings_menu_modal_view.h"
#include "engine/base/settings_store.h"
#include "engine/scene/rect_transform.h"
#include "meta/states/currency_state.h"
#include "screens/main/header/meta_header_presenter.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/routing/ui_route_view_controller.h"

namespace App::Client::Meta::Views::Header
{

using namespace Lib::Engine;
using namespace Routes;
using UI::ModalWindows::ModalManager;

using HeaderTest = MainScreenTest;

TEST_F(HeaderTest, FollowsRoutesAndMessagesAndKnowsTheWayBack)
{
    // the sections' screens have their own words for the header and the back key
    Lib::Engine::FindNode("Screens")->FindComponent<UI::Routing::UIRouteViewController>()->SetEnabled(false);

    using enum MetaHeaderState;
    const auto subScreen = [] { Publish(UpdateMetaHeadStateMessage{SubScreen, "{{inventory.upgrade}}"}); };
    const auto inventory = [](bool keeps) {
        MetaInventoryRoute route;
        route.KeepSubscreen = keeps;
        GoTo<MetaInventoryRoute>(route);
    };
    const struct
    {
        std::function<void()> Change;
        MetaHeaderState State;
        const char* WideTab;
        const char* RouteAfterBackKey;
    } cases[] = {
        {GoTo<MetaStoreRoute>, Shop, "Shop", "MetaMainRoute"},
        {GoTo<MetaClassSelectionRoute>, Class, "Class", "MetaMainRoute"},
        {GoTo<MetaItemImproveRoute>, ItemImprovement, "", "MetaMainRoute"},
        {GoTo<MetaLeagueRoute>, League, "League", "MetaMainRoute"},
        {GoTo<MetaFriendsRoute>, Friends, "Friends", "MetaMainRoute"},
        {GoTo<MetaLoadingRoute>, Hidden, "", "MetaLoadingRoute"},
        {GoTo<MetaSettingsRoute>, Hidden, "", "MetaMainRoute"},
        {[&] { inventory(true); }, Armor, "Armor", "MetaMainRoute"},
        {[&] { inventory(false), subScreen(), inventory(true); }, SubScreen, "", "MetaInventoryRoute"},
        {[&] { subScreen(), inventory(false); }, Armor, "Armor", "MetaMainRoute"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        c.Change();
        RunFor(0.5);
        EXPECT_EQ(FindFirst<MetaHeaderPresenter>()->Model().State.Value(), c.State);
        EXPECT_EQ(Node("Header/Bar").IsActive(), c.State != Hidden);

        std::string wide;
        for (auto& tab : Node("Header/Tabs").Children())
            wide += tab->IsActiveInHierarchy() && FindRect(*tab)->Size().x > 200 ? tab->Name() : "";
        EXPECT_EQ(wide, c.WideTab);

        PressBackKey();
        RunFor(0.5);
        EXPECT_EQ(Route(), c.RouteAfterBackKey);
    }
}

TEST_F(HeaderTest, ADroppedSettingsWindowLeavesItsRoute)
{
    ModalManager::Instance().RestrictAllowedPopupsTo({});
    GoTo<MetaSettingsRoute>();
    RunFor(0.1);
    EXPECT_EQ(Route(), "MetaMainRoute");
}

TEST_F(HeaderTest, CountersCountUpOnceWhatHasCome)
{
    const auto gold = [](int amount) {
        return [=] { Set<States::CurrencyState>([=](auto& state) { state->PlayerCurrencies.SoftCurrency = amount; }); };
    };
    const auto stars = [](int amount) {
        Set<States::CurrencyState>([=](auto& state) { state->PlayerCurrencies.CurrenciesData.LootPoints = amount; });
    };
    const auto wait = [] {};
    const struct
    {
        std::function<void()> Change;
        double Seconds;
        int Least, Most;
    } steps[] = {
        {gold(0), 0, 0, 0},
        {gold(500), 0.3, 0, 0}, // until the first coin arrives
        {wait, 1.1, 1, 499},
        {wait, 2, 500, 500},
        {gold(300), 0, 300, 300},

        // a purchase during the count, and one during the flight
        {gold(900), 1.4, 301, 899},
        {gold(100), 2, 100, 100},
        {gold(900), 0.2, 100, 100},
        {gold(800), 1.2, 800, 800},
        {wait, 2, 800, 800},

        {[&] { Publish(MetaStore::FreezeCurrencyUpdateMessage()), gold(850)(); }, 3, 800, 800},
        {[] { Publish(MetaStore::UnfreezeCurrencyUpdateMessage()); }, 3, 850, 850},

        // coins that were left in the air count nothing after the return
        {[&] { gold(1000)(), stars(1000); }, 0.2, 850, 850},
        {GoTo<MetaStoreRoute>, 0.5, 1000, 1000},
        {[&] { gold(2000)(), stars(0); }, 0.3, 1001, 1999}, // in the header at once
        {GoTo<MetaMainRoute>, 0.3, 2000, 2000},
        {wait, 3, 2000, 2000},
    };
    for (auto& step : steps)
    {
        step.Change();
        RunFor(step.Seconds);
        auto* counter = Route() == "MetaMainRoute" ? "Screens/MainScreen/Gold/Amount" : "Header/Gold/Amount";
        const int shown = std::stoi(Part<TextLabel>(counter).Caption());
        EXPECT_TRUE(shown >= step.Least && shown <= step.Most) << "step " << &step - steps << " shows " << shown;
    }
    EXPECT_EQ(SettingsStore::Instance().Get("CurrencyDisplay#Last_Soft", 0), 2000);
    EXPECT_FALSE(Node("Screens/MainScreen/LootPoints/ChestTile/Face/Count").IsActive()); // its box was opened
}

}
