#include "battle/foundation/model/level_up_calculator.h"
#include "config/game_config/game_config.h"
#include "config/items/wearable_item_config.h"
#include "meta/store/purchase_data_store.h"
#include "tests/meta/services_test.h"
#include "tests/support/meta/texts.h"

namespace Mechanic::Meta::Testing
{

using Profile::Model::PrivateMetaData;
using Profile::Model::TutorialScript;
using Profile::Model::TutorialScriptState;
using Group = RecordedHost::Group;

TEST_F(ServicesTest, EachCommandSendsItsRequestsAndShowsItsResult)
{
    const struct
    {
        const char *Command, *Requests;
        Texts Then;
    } day[] = {
        {"gender male", "", {"state Profile Veteran PlayerMale"}},
        {"rename Olaf male", "AccountMetaDataUpdate", {"state Profile Olaf PlayerMale"}},
        {"wear leather_cap", "EquipmentUpdate", {"leather_cap 1+0 worn"}},
        {"select mage", "EquipmentUpdate", {"mage 2+500 worn"}},
        {"train mage", "ClassLevelUp", {"mage 3+", "message LevelUpClassSuccess", "mage 3+", "state Currency"}},
        {"improve leather_cap studded_cap", "ItemLevelUp", {"state Inventory", "state Currency"}},
        {"dye leather_cap red", "ItemChangeColors Currency", {"red worn", "state Currency"}},
        {"remodel leather_cap winged_helmet", "ItemChangeModels Currency", {"red as "}},
        {"buy soft_500",
         "ProductPurchase Currency",
         {"orders ProductPurchaseRequest", "state Store [soft_500 x1]", "hard 4980"}},
        {"buy soft_500", "ProductPurchase Currency", {"state Store [soft_500 x2]"}},
        {"buy bronze_crate", "ProductPurchase Inventory Currency", {"crates [bronze_crate x1]"}},
        {"open bronze_crate",
         "OpenCrate Inventory ViewLootpoints",
         {"message LootBoxPurchased bronze_crate [", "crates []"}},
        {"open bronze_crate",
         "OpenCrate Currency ViewLootpoints Inventory BattlePassView",
         {"message LootBoxPurchased bronze_crate []"}}, // none is left
        {"offer starter_offer",
         "OfferInfo OfferPurchase Inventory EquipmentUpdate",
         {"orders OfferInfoRequest", "message PurchaseConfirmed starter_offer USD 2.99", "state Offers [daily_offer",
          "message OfferPurchased", "winged_helmet 1+0 worn]"}},
        {"offer weekly_offer", "OfferInfo OfferPurchase Inventory", {"winged_cuirass 2+0 worn"}}, // he wears better
        {"expire daily_offer", "", {"daily_offer <sprite name=Hard> 40 Expired"}},
        {"league bronze_2",
         "LeagueReward Currency ViewLootpoints",
         {"message LeagueRewardReceived bronze_2 50 Soft", "overall 760 taken 1"}},
        {"league silver_1", "LeagueReward Inventory", {"message LeagueCrateRewardReceived silver_1 silver_crate"}},
        {"leaderboard mage", "LeaderboardInfo", {"state Leaderboard 1 rows, place 1 with 210"}},
        {"stage stage_1",
         "BattlePassReceiveReward BattlePassView Inventory",
         {"message BattlePassRewardReceived stage_1 [soft x100]", "request BattlePassView", "taken 1 available 5"}},
        {"buy pass", "ProductPurchase Currency BattlePassView", {"message PurchaseConfirmed pass USD "}},
        {"claim slot_1",
         "BattlePassClaimTask Currency ViewLootpoints Inventory BattlePassView",
         {"host message"}}, // not done: refused
    };

    LogIn();
    for (auto& step : day)
    {
        const auto lines = Do(step.Command);
        EXPECT_EQ(RequestsIn(lines), step.Requests) << step.Command;
        EXPECT_TRUE(Holds(lines, step.Then)) << step.Command;
    }

    // the screen that waits for the loot must hear of a refusal too
    Forge("PurchaseLootBoxRequest", 400, "{}");
    EXPECT_TRUE(Holds(Do("boxes"), {"message LootBoxPurchased diamond_crate []"}));
    EXPECT_TRUE(Holds(Do("boxes"), {"message LootBoxPurchased", "loot 0"}));
    EXPECT_TRUE(Holds(Do("claim slot_3"), {"slot_3 1/1 claimed"}));
}

TEST_F(ServicesTest, ThePreviewOfALevelUpIsWhatTheServerBooksAndTheFeeIsTakenLocally)
{
    LogIn();
    auto item = [&](const char* id) { return *Owned().Items.GetByMetaUid(id); };
    const std::vector components{item("studded_cap"), item("studded_jerkin"), item("winged_greaves")};
    Do("wear leather_boots");
    const auto preview = Inventory::Impl::Client::LevelUpCalculator().Calculate(item("leather_cap"), components, 0);
    ASSERT_GT(preview.ItemLevel, 1);

    Do("improve leather_cap studded_cap studded_jerkin winged_greaves");
    EXPECT_EQ(item("leather_cap").Level, preview.ItemLevel);
    EXPECT_EQ(item("leather_cap").Experience, preview.ItemExperience);
    EXPECT_EQ(Services().CurrencyScope.State().PlayerCurrencies.SoftCurrency, 100000 - preview.Fee);
    Do("balances");
    EXPECT_EQ(Services().CurrencyScope.State().PlayerCurrencies.SoftCurrency, 100000 - preview.Fee);
}

TEST_F(ServicesTest, EveryOrderEndsOnceAndTheNextOneWorks)
{
    const std::string refused = "{{message.popup.request_failed}}", unclear = "{{message.popup.request_unclear}}",
                      notBought = "{{message.popup.purchase_failed.text}}";
    const struct
    {
        const char *Command, *Request, *Done;
        std::string Refused;
    } orders[] = {
        {"league bronze_2", "LeagueRewardRequest", "message LeagueRewardReceived", refused},
        {"wear leather_cap", "EquipmentUpdateRequest", "leather_cap 1+0 worn", refused},
        {"train mage", "ClassLevelUpRequest", "message LevelUpClassSuccess", refused},
        {"rename Olaf male", "AccountMetaDataUpdateRequest", "state Profile Olaf", refused},
        {"buy soft_500", "ProductPurchaseRequest", "state Store", notBought},
        {"buy bronze_crate", "ProductPurchaseRequest", "crates [bronze_crate x1]", notBought},
        {"open bronze_crate", "OpenCrateRequest", "message LootBoxPurchased bronze_crate [", refused},
        {"offer daily_offer", "OfferInfoRequest", "message OfferPurchased", refused},
        {"offer weekly_offer", "OfferPurchaseRequest", "message OfferPurchased", notBought},
        {"stage stage_1", "BattlePassReceiveRewardRequest", "message BattlePassRewardReceived", refused},
    };
    const struct
    {
        int Status;
        const char* Body;
        bool IsUnclear, WasResent;
    } failures[] = {
        {400, R"({"error":7})", false, false},
        {500, "{}", true, false},
        {200, "<html>", true, false},
        {200, "{}", true, false},
        {401, "{}", true, true}, // it may have been done the first time, and isn't ordered anew
    };
    Allow("has no result");
    Allow("line 1");

    LogIn();
    for (auto& order : orders)
    {
        for (auto& failure : failures)
        {
            Forge(order.Request, failure.Status, failure.Body, failure.WasResent);
            const auto lines = Do(order.Command);
            SCOPED_TRACE(order.Command + std::string(" ") + failure.Body + testing::PrintToString(lines));
            EXPECT_TRUE(Holds(lines, {order.Request, "InventoryRequest", failure.IsUnclear ? unclear : order.Refused}));
            EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return line.starts_with("host message"); }), 1);
        }

        // the server knows the token no more
        Forge(order.Request, 401, "{}");
        const auto lines = Do(order.Command);
        EXPECT_TRUE(Holds(lines, {order.Request, "AuthorizeByGuidRequest", order.Request, order.Done}))
            << order.Command;
        EXPECT_FALSE(Holds(lines, {"host message"})) << order.Command;
    }

    // one that doesn't even leave
    _player->Tokens->SetToken("", "", {}, {});
    EXPECT_TRUE(Holds(Do("league bronze_3"), {"AuthorizeByGuidRequest", "message LeagueRewardReceived"}));

    // nor will it
    _player->Tokens->SetToken("", "", {}, {});
    Forge("AuthorizeByGuidRequest", 403, "{}");
    EXPECT_TRUE(Holds(Do("league silver_1"), {"AuthorizeByGuidRequest", refused}));
}

// Its order begins with a question, which is no reason to give it up sooner than others.
TEST_F(ServicesTest, AnOfferIsBoughtThoughOneAnswerGetsLost)
{
    Allow("No JSON");
    LogIn();
    Forge("OfferInfoRequest", 0, "");
    EXPECT_TRUE(Holds(Do("offer daily_offer"), {"message OfferPurchased"}));
    Forge("OfferInfoRequest", 0, "");
    Forge("OfferInfoRequest", 0, "");
    EXPECT_TRUE(Holds(Do("offer weekly_offer"), {"{{message.popup.request_unclear}}"}));
}

// as after a cut of the line: the inventory has come before the purchase's answer
TEST_F(ServicesTest, AnOfferWhoseItemsAreKnownAlreadyIsPutOnToo)
{
    using Store::Impl::Client::OfferPurchasedMessage;
    std::optional<OfferPurchasedMessage> purchase;
    Lib::Basis::Unsubscriber unsubscriber;
    const auto keep = [&](const OfferPurchasedMessage& message) { purchase = message; };
    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<OfferPurchasedMessage>(keep), unsubscriber);

    LogIn();
    Do("offer starter_offer");
    unsubscriber.UnsubscribeAll();
    Do("wear leather_cap");
    Publish(purchase.value());
    EXPECT_TRUE(Holds(Settle(), {"winged_helmet 1+0 worn"}));

    // screens undo what he tries on for a new one, and an offer of money brings none
    const auto* shown = &Owned();
    Publish(OfferPurchasedMessage());
    Settle();
    EXPECT_EQ(&Owned(), shown);
}

// but an order that led to it doesn't wait for ever
TEST_F(ServicesTest, AQuestionIsAskedAgainUntilItIsAnswered)
{
    const auto runUntilKnown = [&](const std::string& state) {
        while (!Holds(Host().Lines, {"state " + state}))
            RunFor(0.5);
        Settle();
    };
    const auto refuse = [&](const char* request, int status) {
        for (int failure = 0; failure < Requests::MOST_FAILURES; ++failure)
            Forge(request, status, "{}");
    };

    LogIn();
    for (int status : {500, 400})
    {
        refuse("LeagueInfoRequest", status);
        Services().Leagues.Invalidate();
        runUntilKnown("League");

        refuse("InventoryRequest", status);
        EXPECT_TRUE(Holds(Do("buy bronze_crate"), {"{{message.popup.request_unseen}}"}));
        runUntilKnown("Inventory");

        Forge("EquipmentUpdateRequest", 400, "{}");
        refuse("InventoryRequest", status);
        const auto lines = Do("wear leather_cap");
        EXPECT_TRUE(Holds(lines, {"{{message.popup.request_failed}}"}));
        EXPECT_FALSE(Holds(lines, {"state Inventory"}));
        runUntilKnown("Inventory");
    }
}

TEST_F(ServicesTest, AnAnswerUndoesNothingThatThePlayerHasChangedSince)
{
    LogIn();
    const auto runUntilTold = [&](const std::string& state) {
        Host().Lines.clear();
        RunUntil([&] { return bool(Holds(Host().Lines, {"state " + state})); });
    };

    // each order names all that he wears
    RunCommand(Services(), "wear leather_cap");
    RunCommand(Services(), "select mage");
    runUntilTold("Inventory");
    RunCommand(Services(), "wear leather_boots");
    runUntilTold("Inventory");
    RunCommand(Services(), "wear leather_jerkin");
    for (auto* command : {"refresh", "refresh"})
    {
        Do(command);
        for (auto slot : {Configs::ItemSlot::Head, Configs::ItemSlot::Body, Configs::ItemSlot::Legs})
            EXPECT_TRUE(Owned().Items.GetEquippedOrDefault(slot).MetaUid().starts_with("leather_"));
        EXPECT_EQ(Owned().Classes.EquippedOrDefault().MetaUid(), "mage");
    }

    // a figure that he tries, and a name on its way
    const auto profile = [&] { return TextOf(*Services().Profile.StateProperty().Value()); };
    const auto own = profile();
    Services().Profile.Invalidate();
    RunCommand(Services(), "gender male");
    runUntilTold("Profile Veteran PlayerMale");
    Publish(Profile::Messages::SetMetaProfileGenderMessage());
    EXPECT_EQ(profile(), own);

    Services().Profile.Invalidate();
    RunCommand(Services(), "rename Olaf male");
    runUntilTold("Profile");
    EXPECT_TRUE(profile().starts_with("Olaf PlayerMale")) << profile();
}

TEST_F(ServicesTest, ABalanceThatPassesTheAnswerToALevelUpMayKnowItsFee)
{
    LogIn();
    const auto gold = [&] { return Services().CurrencyScope.State().PlayerCurrencies.SoftCurrency; };
    const auto before = gold();
    Forge("CurrencyRequest", 200, R"({"result":{"default":7}})");
    RunCommand(Services(), "train mage");
    RunCommand(Services(), "balances");
    RunUntil([&] { return gold() != before; });
    const auto shown = gold();
    Settle();
    EXPECT_EQ(shown, gold());
    Do("balances");
    EXPECT_EQ(shown, gold());
}

TEST_F(ServicesTest, ASuccessWithoutAResultChangesNoStateAndOthersStillHearIt)
{
    struct LastListener final : Api::IResponseListener
    {
        int Heard = 0;
        void HandleServerEvent(const std::shared_ptr<const Response>& event) override
        {
            Heard += RequestOf<Calls::InventoryRequest>(*event) || RequestOf<Calls::LeagueInfoRequest>(*event);
        }
        void HandleConnectionUpdate() override {}
    } last;

    LogIn();
    _player->Client->AddListener(last);
    for (auto* name : {"Inventory", "Currency", "ViewLootpoints", "OfferList", "LeagueInfo", "PrivateMetaData",
                       "BattlePassView", "MicroLeagueView", "LeaderboardInfo"})
        Forge(name + std::string("Request"), 200, "{}");

    for (auto& line : Do("refresh"))
        for (auto* state : {"Inventory", "Currency", "Offers", "League", "BattlePass", "Leaderboard"})
            EXPECT_FALSE(line.starts_with(Format("state {0} ", state))) << line;
    EXPECT_EQ(last.Heard, 2);
    EXPECT_TRUE(WasLogged("has no result"));
}

TEST_F(ServicesTest, AClaimedGiftIsTakenForEveryAnswer)
{
    LogIn();
    Services().Leagues.Invalidate(); // its answer comes first, and knows nothing of the claim
    RunCommand(Services(), "league bronze_2");
    EXPECT_FALSE(Holds(Settle(), {"overall 760 taken 0"}));
    Do("league silver_1");
    EXPECT_EQ(Services().Leagues.State().Value()->Global().RewardReceived.size(), 2u);
}

TEST_F(ServicesTest, ARefusedOfferIsMarkedAndTwoLeagueRewardsAreBothGiven)
{
    LogIn();
    const auto offer = Services().StoreStates.OffersState().Value()->Offers.GetOffers().front();
    EXPECT_TRUE(Store::Storage::KeystashPurchaseDataStore().IsOfferDataStored(*offer));
    Forge("OfferPurchaseRequest", 400, R"({"error":1})");
    EXPECT_TRUE(Holds(Do("offer " + offer->Sku), {"host message {{message.popup.purchase_failed.title}} "
                                                  "{{message.popup.purchase_failed.text}}"}));
    EXPECT_EQ(offer->Status, Store::Model::OfferStatus::Error);

    EXPECT_EQ(RequestsIn(Do("buy moon")), "");
    EXPECT_TRUE(WasLogged("Cant find product config for product id: moon"));

    RunCommand(Services(), "league bronze_2");
    EXPECT_TRUE(Holds(Do("league bronze_3"), {"LeagueRewardReceived bronze_2", "LeagueRewardReceived bronze_3"}));
}

TEST_F(ServicesTest, WhatThisBuildCannotReadIsLeftOutAndTheRestArrives)
{
    LogIn();
    Forge("OfferListRequest", 200, R"({"result":[
        {"uuid":"00000000-0000-4000-8000-000000000001","sku":"daily_offer","expire_at":"soon"},
        {"uuid":"00000000-0000-4000-8000-000000000002","sku":"starter_offer","expire_at":"2024-01-04T10:00:00Z"},
        {"uuid":"00000000-0000-4000-8000-000000000002","sku":"twice","expire_at":"2030-01-01T00:00:00Z"},
        {"uuid":"00000000-0000-4000-8000-000000000003","sku":"moon","expire_at":"2030-01-01T00:00:00Z"}]})");
    Forge("InventoryRequest", 200, R"({"result":{
        "equipment":{"head":{"id":1,"item":"moon_hat"},"body":{"id":2,"item":"leather_jerkin"}},
        "inventory":{"items":[{"id":1,"item":"moon_hat"},{"id":2,"item":"leather_jerkin","level":1}]}}})");
    Forge("BattlePassViewRequest", 200, R"({"result":{"season":"season_1","tasks":[
        {"name":"moon","slot":"slot_1"},{"name":"frags_15","slot":"moon"},{"name":"frags_15","slot":"slot_5","goal":15}]}})");

    const auto lines = Do("refresh");
    EXPECT_TRUE(Holds(lines, {"state Offers [starter_offer USD 2.99 Expired, moon  New]"}));
    EXPECT_TRUE(Holds(lines, {"items [leather_jerkin 1+0 worn]"}));
    EXPECT_TRUE(Holds(lines, {"tasks [slot_5 0/15]"}));
    EXPECT_FALSE(Holds(lines, {"StorePricesUpdate"}));
    for (auto* text : {"Skipped offer", "Equipped entity 1 is unknown", "Cannot find Task by MetaUid: moon !",
                       "Cannot find Task Slot by MetaUid: moon !"})
        EXPECT_TRUE(WasLogged(text)) << text;
}

TEST_F(ServicesTest, ANewDayComesWithoutAVisitToItsScreens)
{
    LogIn();
    Do("offer daily_offer");
    SetNow(Morning.Date() + TimeSpan::FromDays(1) + TimeSpan::FromSeconds(9)); // the device has slept
    RunFor(1.1);
    const auto lines = Settle();
    for (auto* news : {"BattlePassView", "ViewLootpoints", "OfferList"})
        EXPECT_TRUE(Holds(lines, {news}));
}

TEST_F(ServicesTest, OffersThatEndTogetherAreAskedForOnce)
{
    LogIn();
    RunCommand(Services(), "expire daily_offer");
    RunCommand(Services(), "expire weekly_offer");
    RunFor(8.1);
    EXPECT_EQ(RequestsIn(Settle()), "OfferList");
}

TEST_F(ServicesTest, ADeviceWhoseClockIsAheadAsksAgainForWhatIsOver)
{
    LogIn();
    Forge("OfferListRequest", 200, R"({"result":[
        {"uuid":"00000000-0000-4000-8000-000000000001","sku":"starter_offer","expire_at":"2024-01-04T09:59:00Z"}]})");
    Forge("BattlePassViewRequest", 200, R"({"result":{"season":"season_1","tasks":[
        {"name":"frags_15","slot":"slot_5","goal":15,"expired_at":"2024-01-04T09:59:00Z"}]}})");
    Services().Store.Invalidate();
    Services().BattlePass.Invalidate();
    EXPECT_EQ(RequestsIn(Settle()), "OfferList BattlePassView");
    RunFor(50);
    EXPECT_EQ(RequestsIn(Settle()), "");
    RunFor(10.1);
    EXPECT_EQ(RequestsIn(Settle()), "OfferList BattlePassView");
}

TEST_F(ServicesTest, AProfileWithoutANameIsRepairedOnce)
{
    LogIn();
    for (auto* expected : {"AccountInfo AccountMetaDataUpdate", "AccountInfo"})
    {
        Forge("AccountInfoRequest", 200, R"({"result":{"register_status":"completed","metadata":{"name":" "}}})");
        Publish(Profile::Messages::RequestPlayerProfileMessage());
        EXPECT_EQ(RequestsIn(Settle()), expected);
        EXPECT_TRUE(Services().Profile.StateProperty().Value()->Profile->IsValid());
    }
}

TEST_F(ServicesTest, ChangesOfThePrivateDataLeaveTogetherAndSurviveTheAnswerToAnEarlierWrite)
{
    LogIn();
    Do("view cloth_hood");
    RunFor(1);
    Do("view cloth_shirt");
    RunFor(0.9);
    EXPECT_EQ(RequestsIn(Host().Lines), "");
    while (_player->IsIdle())
        RunFrame(0.02);

    // while the write is under way
    EXPECT_TRUE(Holds(Do("view leather_cap"), {"request PrivateMetaDataUpdate", "leather_cap 1+0 viewed"}));
    RunFor(2.1);
    EXPECT_EQ(RequestsIn(Settle()), "PrivateMetaDataUpdate");

    Do("view leather_cap");
    RunFor(2.1);
    EXPECT_EQ(RequestsIn(Settle()), "");

    // what is refused waits for the next change
    Forge("PrivateMetaDataUpdateRequest", 400, "{}");
    Do("view leather_boots");
    RunFor(2.1);
    EXPECT_EQ(RequestsIn(Settle()), "PrivateMetaDataUpdate");
    RunFor(5);
    EXPECT_EQ(RequestsIn(Settle()), "");

    _player->StartServices();
    Settle();
    for (auto* id : {"cloth_hood", "cloth_shirt", "leather_cap", "leather_boots"})
        EXPECT_EQ(Owned().Items.GetByMetaUid(id)->IsViewed, id != std::string("leather_boots")) << id;
}

TEST_F(ServicesTest, DisposedServicesHearNothing)
{
    LogIn();
    Do("view cloth_hood");
    for (auto* service : std::initializer_list<Disposable*>{&Services().PrivateMetaData, &Services().Leaderboard,
                                                            &Services().Inventory, &Services().BattlePass})
        service->Dispose();

    RunFor(2.1);
    RunCommand(Services(), "leaderboard");
    _player->Tokens->RaiseAuthorized();
    const auto requests = RequestsIn(Settle());
    EXPECT_TRUE(requests.contains("Currency"));
    for (auto* name : {"PrivateMetaData", "Leaderboard", "Inventory", "BattlePass"})
        EXPECT_FALSE(requests.contains(name)) << requests;
}

TEST_F(ServicesTest, ThePassRemindsOfItsEndOncePerLapAndOfWhatIsUnclaimedWhenThePlayerLeaves)
{
    using Times = std::vector<DateTime>;
    auto day = [](int month, int number) { return DateTime(2024, month, number, TimeKind::Utc).ToLocal(); };

    LogIn();
    EXPECT_EQ(Host().Scheduled[Group::BattlePassSeasonEnd], (Times{day(1, 28), day(1, 29)}));

    Host().Scheduled.clear();
    Host().Scheduled[Group::BattlePassUnclaimedTasks] = {Morning};
    Do("refresh");
    Host().BeforeOutOfFocus.Raise();
    EXPECT_EQ(Host().Scheduled, (std::map<Group, Times>{
                                    {Group::BattlePassUnclaimedRewards, {Morning.ToLocal() + TimeSpan::FromHours(3)}},
                                    {Group::BattlePassTasksUpdated, {day(1, 5)}},
                                }));

    SetNow(Morning + TimeSpan::FromDays(28));
    Do("refresh");
    EXPECT_EQ(Host().Scheduled[Group::BattlePassSeasonEnd], (Times{day(2, 25), day(2, 26)}));
    EXPECT_FALSE(Services().BattlePass.State().Value()->PreviousSeasonLoot.empty());
    Do("refresh");
    EXPECT_FALSE(Services().BattlePass.State().Value()->PreviousSeasonLoot.empty());
    // he may fight before he is told
    EXPECT_FALSE(BattlePass::BattlePassService(Services().Requests).State().Value()->PreviousSeasonLoot.empty());
    Publish(BattlePass::Messages::PreviousSeasonLootShownMessage());
    EXPECT_TRUE(Services().BattlePass.State().Value()->PreviousSeasonLoot.empty());
}

}
