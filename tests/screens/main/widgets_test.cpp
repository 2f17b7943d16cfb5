#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/assets/catalogue.h"
#include "engine/scene/copying.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/store_state.h"
#include "screens/main/widgets/new_content_counter_view.h"
#include "screens/main/widgets/scroll_snap_rect.h"
#include "tests/screens/main/main_screen_test.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Mechanic::Inventory::Model;
using namespace States;
using Mechanic::Meta::CurrentConfig;

using WidgetsTest = MainScreenTest;

// New: 1 item, 1 colour, 2 models and 1 class; another class can rise. What he doesn't own doesn't count.
static std::shared_ptr<MetaInventory> MakeInventory()
{
    auto& item = *CurrentConfig().Items->GetItemConfigByMetaUid("cloth_hood");
    auto& playerClass = *CurrentConfig().Classes->GetPlayerClassByMetaUid("melee");
    const MetaInventoryItemModel model(*item.DefaultModelConfigBase());
    auto inventory = std::make_shared<MetaInventory>(
        std::vector<MetaInventoryItem>{{0, item, false}, {1, item, false}, {2, item, false}},
        std::vector<MetaInventoryPlayerClass>{
            {0, playerClass, false}, {1, playerClass, false}, {2, playerClass, false}, {3, playerClass, false}},
        std::vector<MetaInventoryColorStack>{{*Configs::ItemColorConfig::GetColorConfigByMetaUid("red"), 1}},
        std::vector{model, model});
    inventory->Items.FindById(2)->IsViewed = true;
    inventory->Classes.FindById(2)->IsViewed = inventory->Classes.FindById(3)->IsViewed = true;
    inventory->Classes.FindById(3)->Tokens = 100'000;
    return inventory;
}

// has reached the third stage with points, and has taken the rewards of so many
static LeagueState::State ClimbThreeStages(const LeagueState::LeagueConfig& ladder, int taken)
{
    LeagueState::State state;
    for (int reached = 0; auto [league, stage] : ladder.GetLeaguesAsLadder())
        if (stage->PointsRequired > 0 && reached++ < 3)
        {
            state.MaxPoints = stage->PointsRequired;
            if (reached <= taken)
                state.RewardReceived.insert(stage->MetaUid);
        }
    return state;
}

TEST_F(WidgetsTest, BadgesCountWhatWaits)
{
    using Season = BattlePassState::SeasonConfig;
    using Period = Season::TaskSlot::PeriodEnum;
    Set<InventoryState>([](auto& state) { state->Inventory = MakeInventory(); });
    Set<LeagueState>([](auto& state) {
        state->PlayerClassToState = {
            {"", ClimbThreeStages(*CurrentConfig().LeagueConfig, 1)},
            {"mage", ClimbThreeStages(*CurrentConfig().Classes->GetPlayerClassByMetaUid("mage")->LeagueConfig, 0)},
            {"gone", ClimbThreeStages(*CurrentConfig().LeagueConfig, 0)}};
    });
    Set<OffersState>([](auto& state) {
        using namespace Mechanic::Store::Model;
        const auto canned = state->Offers.GetOffers().at(0);
        state->Offers = {};
        for (auto status : {OfferStatus::New, OfferStatus::Expired, OfferStatus::Done})
        {
            const auto offer = std::make_shared<Offer>(*canned);
            offer->OfferId = Guid::New();
            offer->Status = status;
            state->Offers.AddOfferElement(offer);
        }
    });
    Season::TaskSlot day, week;
    week.Period = Period::Week;
    Set<BattlePassState>([&](auto& state) {
        state->HasPremium = false;
        state->ReceivedRewards.clear();
        state->Points = Deref(state->Season).Stages.at(0).Points;
        state->Tasks = {{{}, nullptr, &day}, {{}, nullptr, &day}, {{}, nullptr, &week}};
    });

    using enum NewContentCounterView::ContentType;
    const struct
    {
        NewContentCounterView::ContentType Type;
        int Count;
        std::vector<std::string> Params = {};
    } cases[] = {
        {None, 0},
        {Items, 4},
        {ItemModels, 2},
        {Colors, 1},
        {Classes, 2},
        {Offers, 1},
        {CombinedLeagueRewards, 5},
        {ClassLeagueRewards, 3, {"mage"}},
        {ClassLeagueRewards, 0, {"melee"}}, // without an entry
        {ClassLeagueRewards, 0, {"mage", "mage"}},
        {BattlePassRewards, 1},
        {BattlePassTasks, 3},
        {BattlePassRewardsAndTasks, 4},
        {BattlePassTasksDaily, 2},
        {BattlePassTasksWeekly, 1},
        {BattlePassTasksSeason, 0},
    };
    for (auto& c : cases)
    {
        int count = -1;
        NewContentCounterView::GetCount(c.Type, c.Params).Subscribe([&](const int& n) { count = n; })->Dispose();
        EXPECT_EQ(count, c.Count) << Format("{0}", c.Type);
    }

    RunFor(0.1);
    EXPECT_EQ(Part<TextLabel>("MainScreen/Armor/Count/Label").Caption(), "4");
    Set<InventoryState>([](auto& state) { state->Inventory = nullptr; });
    RunFor(0.1);
    EXPECT_FALSE(Node("MainScreen/Armor/Count").IsActive());
}

TEST_F(WidgetsTest, ThePagerRestsOnWholePages)
{
    auto blueprint = Catalogue::Load<SceneNode>("Kit/Pager");
    blueprint.WaitForCompletion();
    auto& node = Instantiate(*blueprint.Result(), &Node("Screens/MainScreen"));
    auto& pager = *node.FindComponent<ScrollSnapRect>();
    auto& container = Part<RectTransform>("Pager/Pages");
    RectOf(pager).SetSize(RectAxis::Horizontal, 600);
    pager.InitComponent();

    const auto fill = [&](int count) {
        std::vector<Ref<SceneNode>> pages;
        for (int i = 0; i < count; ++i)
            pages.push_back(&MakeNode("Page").AddComponent<RectTransform>()->Node());
        pager.InitContent(pages);
    };
    const auto drag = [&](float units, double seconds) {
        PointerEvent finger;
        const auto start = container.AnchoredPosition();
        pager.OnBeginDrag(finger);
        pager.OnDrag(finger);
        RunFor(seconds);
        container.SetAnchoredPosition(start + Vector2(units, 0));
        pager.OnEndDrag(finger);
    };
    const auto tapDots = [](float fromMiddle) {
        auto& dots = Part<PagerDots>("Pager/Dots");
        PointerEvent finger;
        finger.Position = Vector2(RectOf(dots).Node().GetTransform().Position()) + Vector2(fromMiddle, 0);
        dots.OnPointerClick(finger);
    };
    const struct
    {
        std::function<void()> Change;
        float Position;
        int Dots;
    } steps[] = {
        {[&] { fill(0), pager.SwitchToNextScreen(), drag(0, 0), fill(3); }, 600, 3},
        {[&] { drag(-250, 0); }, 0, 3},
        {[&] { drag(-250, 1); }, 0, 3},    // too slow
        {[&] { drag(-150, 0); }, 0, 3},    // too short
        {[&] { drag(-350, 1); }, -600, 3}, // nearer to the next
        {[&] { drag(-250, 0); }, -600, 3},
        {[&] { drag(1100, 0); }, 600, 3}, // too long for a swipe
        {[&] { pager.LerpToPage(1, 0.9f), pager.LerpToPage(2, 0.1f); }, -600, 3},
        {[&] { RectOf(pager).SetSize(RectAxis::Horizontal, 400); }, -400, 3},
        {[&] { pager.SwitchToNextScreen(); }, 400, 3},
        {[&] { fill(4), tapDots(10); }, -200, 4}, // the nearest dot
        {[&] { fill(1), drag(-250, 0); }, 0, 1},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(&step - steps);
        step.Change();
        RunFor(1);
        EXPECT_EQ(container.AnchoredPosition().x, step.Position);
        EXPECT_EQ(std::ranges::count_if(Node("Pager/Dots").Children(), [](auto& dot) { return dot->IsActive(); }),
                  step.Dots);
    }
}

}
