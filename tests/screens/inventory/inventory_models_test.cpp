#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "screens/inventory/appearance/appearance_panel_models.h"
#include "screens/inventory/improvement/meta_improvement_model.h"
#include "screens/inventory/list/meta_inventory_model.h"
#include "tests/screens/inventory/wardrobe_test.h"

#include <random>
#include <set>

namespace App::Client::Meta::Views
{

using namespace Mechanic::Inventory::Impl::Client::Messages;
using Lib::Engine::Format;
using enum Configs::ItemSlot;

namespace
{

// ids in the fixture
constexpr std::uint32_t ironHelmet = 2, ironGreaves = 4, firstCap = 5, studdedCap = 11;

Routes::MetaInventoryRoute RouteTo(int tab, std::string scrollTo = "")
{
    Routes::MetaInventoryRoute route;
    route.SelectorIndex = tab;
    route.ScrollToItemMetaUid = std::move(scrollTo);
    return route;
}

void TapCard(int index) { PublishMessage<CardClickMessage>(std::make_shared<CardClickMessage>(index)); }

// "8 listed, iron_helmet: improve looks"
std::string Described(const MetaInventoryModel& model)
{
    auto* focus = model.FocusedItem();
    return Format("{0} listed, {1}:{2}{3}{4}", model.AvailableItems.Count(), focus ? focus->MetaUid() : "no focus",
                  model.IsEquipAvailable.Value() ? " equip" : "", model.IsImprove.Value() ? " improve" : "",
                  focus && model.CanChangeItemAppearance.Value() ? " looks" : "");
}

}

TEST_F(WardrobeTest, TheListFocusAndButtonsFollowRouteAndTaps)
{
    LogIn();
    const struct
    {
        Routes::MetaInventoryRoute Route;
        std::vector<int> Taps;
        const char* Expected;
    } cases[] = {
        {RouteTo(0), {}, "8 listed, iron_helmet: improve looks"},
        {RouteTo(-1), {}, "2 listed, iron_cuirass: improve looks"},
        {RouteTo(0), {0}, "8 listed, studded_cap: equip improve"},
        {RouteTo(0), {7, 1}, "8 listed, iron_helmet: improve looks"},
        {RouteTo(0), {8}, "8 listed, no focus:"},
        {RouteTo(2, "leather_boots"), {}, "201 listed, leather_boots: equip improve"},
        {RouteTo(2, "winged_greaves"), {}, "201 listed, no focus:"},
    };
    MetaInventoryModel model;
    for (auto& [route, taps, expected] : cases)
    {
        Await([&] { model.Init(route); });
        std::ranges::for_each(taps, TapCard);
        EXPECT_EQ(Described(model), expected);
        model.OnDisabled();
    }

    LogIn(mira);
    Await([&] { model.Init(RouteTo(1)); });
    EXPECT_EQ(Described(model), "0 listed, no focus:");
}

TEST_F(WardrobeTest, OnlyANewInventoryEndsPaintingAndWhatWasTappedKeepsTheFocus)
{
    LogIn();
    MetaInventoryModel model;
    Await([&] { model.Init(RouteTo(0)); });
    TapCard(3);
    model.AppearanceMode.SetValue(AppearanceMode::Repainting);

    PublishMessage<InventoryItemViewedMessage>({{studdedCap}});
    RunFor(3);
    EXPECT_EQ(model.ScrollIndex.Value(), 3);
    EXPECT_EQ(model.AppearanceMode.Value(), AppearanceMode::Repainting);

    // of equal caps only that one is worn; what was new stays so for this visit
    const auto chosen = model.FocusedItem()->Id;
    model.Equip();
    TapCard(2);
    RunUntil([&] {
        return model.AppearanceMode == AppearanceMode::None &&
               Inventory()->Items.GetEquippedOrDefault(Head).Id == chosen;
    });
    EXPECT_EQ(model.ScrollIndex.Value(), 2);
    EXPECT_TRUE(model.IsEquipAvailable.Value());
    EXPECT_FALSE(model.IsEntityViewed(Inventory()->Items.GetById(studdedCap)));

    // the way back from painting, with no news of the inventory
    Await([&] { model.Init(RouteTo(-1)); });
    EXPECT_EQ(Described(model), "2 listed, iron_cuirass: improve looks");
}

TEST_F(WardrobeTest, AChosenColourIsReservedUntilItsSlotChoosesAnother)
{
    LogIn();
    ItemRepaintingModel model(nullptr);
    model.HandleRefresh(Inventory());
    auto indexOf = [&](std::string_view uid) {
        auto found = std::ranges::find(model.Colors, uid, [](auto& info) { return info.Color->Config->MetaUid; });
        return found == model.Colors.end() ? -1 : int(found - model.Colors.begin());
    };
    const struct
    {
        Configs::ItemSlot Slot;
        const char* Color;
        int Red, Blue, Changed;
    } choices[] = {
        {Head, "red", 0, 3, 1},  {Head, "red", 0, 3, 1},  {Body, "blue", 0, 2, 2},
        {Head, "blue", 1, 1, 2}, {Body, "none", 1, 2, 1}, {Legs, "blue", 1, 1, 2},
    };
    for (auto& [slot, color, red, blue, changed] : choices)
    {
        model.CurrentSlot.SetValue(slot);
        model.SelectedIdx.SetValue(indexOf(color));
        EXPECT_EQ(std::tuple(model.Colors[indexOf("red")].Count, model.Colors[indexOf("blue")].Count,
                             model.NumChangedItems.Value()),
                  std::tuple(red, blue, changed));
    }

    // each item has an answer of its own
    model.CommitChanges();
    const auto isBlue = [](std::uint32_t id) {
        auto* color = Inventory()->Items.GetById(id).Color;
        return color && color->MetaUid == "blue";
    };
    RunUntil([&] { return isBlue(ironHelmet) && isBlue(ironGreaves); });
    EXPECT_EQ(Inventory()->Items.GetEquipped(Body)->Color, nullptr);
}

TEST_F(WardrobeTest, ModelsCostWhatTheServerTakesAndAreAskedForOnlyWithEnoughGold)
{
    LogIn();
    IAppearancePanelModel::MessageProperty message;
    ItemRemodelingModel model(nullptr);
    model.PopupMessage = &message;
    model.HandleRefresh(Inventory());
    model.TryToConfirm();
    EXPECT_FALSE(model.ConfirmPopupIsShown.Value());
    model.SelectedIdx.SetValue(model.Models.Count() - 1);
    const int cost = model.OperationCost;
    ASSERT_GT(cost, 0);

    model.HandleRefreshCurrency(cost - 1, 0);
    model.TryToConfirm();
    EXPECT_TRUE(message.Value() && !model.ConfirmPopupIsShown.Value());
    model.HandleRefreshCurrency(cost, 0);
    model.TryToConfirm();
    EXPECT_TRUE(model.ConfirmPopupIsShown.Value());

    model.CommitChanges();
    auto gold = [] { return StateOf<States::CurrencyState>().Value()->PlayerCurrencies.SoftCurrency; };
    RunUntil([&] { return gold() != 1000; });
    EXPECT_EQ(gold(), 1000 - cost);
    EXPECT_EQ(Inventory()->Items.GetById(ironHelmet).Model->MetaUid, "studded_cap_model");
}

TEST_F(WardrobeTest, AnIngredientIsEitherOfferedOrChosenWhateverComesBetween)
{
    LogIn();
    MetaImprovementModel model;
    std::vector<MetaInventoryItem> offered;
    std::optional<std::uint32_t> sliding;
    model.UpdateIngredientsEvent.Add([&](const std::vector<IngredientItemViewModel>& items) {
        sliding.reset();
        offered.clear();
        for (auto& item : items)
            offered.push_back(item.Item);
    });
    model.AddIngredientEvent.Add([&](const IngredientItemViewModel& item) { offered.push_back(item.Item); });
    model.RemoveIngredientEvent.Add([&](std::uint32_t id) { sliding = id; });
    auto enter = [&] {
        model.OnEnabled();
        model.Init(Inventory()->Items.GetById(firstCap));
    };
    Await(enter);
    const auto all = offered.size();

    std::mt19937 random(38);
    for (int step = 0; step < 400; ++step)
    {
        const auto dice = random() % 20;
        if (dice < 8)
        {
            const auto item = offered[random() % offered.size()];
            const bool isFree = !sliding && model.WarningState.Value() == ImprovementWarningStates::Hidden;
            PublishMessage<IngredientDetailedClickMessage>({item});
            ASSERT_TRUE(!isFree || sliding == item.Id || model.IsEquipped(item)) << "step " << step;
        }
        else if (dice < 14 && sliding)
        {
            const auto id = *std::exchange(sliding, {});
            std::erase_if(offered, [&](auto& item) { return item.Id == id; });
            PublishMessage<IngredientRemovedMessage>({Inventory()->Items.GetById(id)});
        }
        else if (dice == 14 && model.Components.Count() > 0)
            PublishMessage<IngredientSimpleClickMessage>({model.Components[0]});
        else if (dice == 15)
            model.ResetImprovement();
        else if (dice == 16)
            Reload();
        else if (dice == 17)
            model.Improve();
        else if (dice == 18)
            model.CancelWarning();
        else if (dice == 19)
        {
            model.OnDisabled();
            Await(enter);
            ASSERT_EQ(model.WarningState.Value(), ImprovementWarningStates::Hidden);
        }

        std::set<std::uint32_t> ids;
        for (auto& item : offered)
            ids.insert(item.Id);
        for (auto& item : model.Components)
            ASSERT_TRUE(ids.insert(item.Id).second && !model.IsEquipped(item)) << "step " << step;
        ASSERT_EQ(ids.size(), all) << "step " << step;
    }
}

TEST_F(WardrobeTest, WhatARefusedImprovementWouldHaveUsedUpIsOfferedAgain)
{
    LogIn();
    MetaImprovementModel model;
    std::size_t offered = 0;
    model.UpdateIngredientsEvent.Add([&](auto& items) { offered = items.size(); });
    model.OnEnabled();
    Await([&] { model.Init(Inventory()->Items.GetById(ironHelmet)); });
    const auto all = std::exchange(offered, 0);

    // his other device spends the gold
    const auto token = Server.LogIn(Lib::Engine::Guid::Parse(brand)).Token;
    const App::LocalMeta::Calls::ItemChangeModelsRequest looks(
        {{firstCap, "studded_cap_model"}, {firstCap + 1, "studded_cap_model"}});
    EXPECT_EQ(Server.Send(looks, token).Status, 200);

    for (auto& item : Inventory()->Items.Available())
        if (item.Id != ironHelmet)
        {
            PublishMessage<IngredientDetailedClickMessage>({item});
            PublishMessage<IngredientRemovedMessage>({item});
            model.CancelWarning();
        }
    model.Improve();
    model.OkWarning();
    RunUntil([] { return OrdersUnderWay().UnderWay.empty(); });
    EXPECT_EQ(offered, all);
}

}
