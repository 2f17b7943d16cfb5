#include "config/items/wearable_item_config.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/reward.h"
#include "config/meta/store_config.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/offers.h"
#include "local_meta/rules/store.h"
#include "local_meta/rules/tasks.h"
#include "tests/local_meta/rules/rules_test.h"

#include <fmt/format.h>

namespace App::LocalMeta
{

class Economy : public RulesTest
{
protected:
    // all that the rows look at, in a line that ends with a blank
    static std::string Summary(const Account& account)
    {
        auto& worn = account.Worn;
        auto text =
            fmt::format("soft={} hard={} loot={} worn={},{},{},{} pass={}{} ", account.Soft, account.Hard,
                        account.LootPoints, worn.Class.value_or(0), worn.Head.value_or(0), worn.Body.value_or(0),
                        worn.Legs.value_or(0), account.Pass.Points, account.Pass.HasPremium ? "+" : "");
        text += fmt::format("items={} ", account.Inventory.Items.size());
        for (auto& item : account.Inventory.Items)
            text += fmt::format("{}:{}/{}/{}/{}/{} ", item.Id, item.ConfigMetaId, item.Level, item.Experience,
                                item.Color, item.Model);
        for (auto& owned : account.Inventory.Classes)
            text += fmt::format("{}/{}/{} ", owned.ConfigMetaId, owned.Level, owned.Tokens);
        for (auto& [name, ladder] : account.Ladders)
            text += fmt::format("ladder:{}={}/{} ", name, ladder.Points, ladder.MaxPoints);
        return text + "crates=" + Json(account.Inventory.Crates) + " colors=" + Json(account.Inventory.Colors) + " ";
    }

    static void Add(Account& account, const char* item) { AddItem(account, *FindItemConfig(account, item)); }

    static Models::ProductPurchaseResult Buy(Account& account, const char* product)
    {
        return BuyProduct(account, Calls::ProductPurchaseRequest({product, product, {}, {}}));
    }

    static Loot Open(Account& account, const std::string& crate)
    {
        AddTo(account.Inventory.Crates, crate, 1);
        return OpenCrate(account, Calls::OpenCrateRequest(crate));
    }

    static std::string TakeLeagueReward(Account& account, const char* stage, const char* ladder = "")
    {
        return std::visit([](auto&& reward) { return Json(reward); },
                          ReceiveLeagueReward(account, {stage, ladder, {}}));
    }
};

#define GIVEN(...) [](Account& a) { __VA_ARGS__; }
#define ASK(...) [](Account& a) { return Json(__VA_ARGS__); }

TEST_F(Economy, RequestsAreBookedOrRefused)
{
    using Colors = Calls::ItemChangeColorsRequest;
    using Looks = Calls::ItemChangeModelsRequest;
    using Equip = Calls::EquipmentUpdateRequest;
    using PassReward = Calls::BattlePassReceiveRewardRequest;
    using Claim = Calls::BattlePassClaimTaskRequest;
    using Class = Calls::ClassLevelUpRequest;
    constexpr bool Repeatable = true;
    constexpr auto Female = Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerFemale;

    struct
    {
        void (*Given)(Account&); // on top of a new barbarian
        std::string (*Request)(Account&);
        const char* Answer;          // a part of it, or of the refusal
        const char* Afterwards = ""; // words of the summary
        bool IsAnsweredTwice = false;
    } rows[] = {
        // clang-format off
        // accounts
        {GIVEN(a = NewAccount("")), ASK((FinishRegistration(a, "range", {"Ива", Female}), ViewAccount(a, {}))), R"("register_status":"completed")",
         "soft=500 hard=50 loot=100 worn=1,2,3,4 items=3 2:leather_cap/1/0// range/1/0", Repeatable},
        {GIVEN(a = NewAccount("")), ASK((FinishRegistration(a, "thief", {"Iva", Female}), 0)), "no such start class"},
        {nullptr, ASK((SetProfile(a, {"ЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯЯ", Female}), ViewPlayer(a))), "ЯЯЯ"},
        {nullptr, ASK((SetProfile(a, {std::string(33, 'a'), Female}), 0)), "isn't valid"},
        {nullptr, ASK((SetProfile(a, {"a\nb", Female}), 0)), "isn't valid"},
        {nullptr, ASK((SetProfile(a, {"Iva", {}}), 0)), "isn't valid"},

        // equipment: body, head, legs, class
        {GIVEN(Add(a, "studded_cap")), ASK(ChangeEquipment(a, Equip({3, 5, {}, {}}))), R"("legs":null)", "worn=1,5,3,0"},
        {nullptr, ASK(ChangeEquipment(a, Equip({2, {}, {}, {}}))), "isn't worn there"},
        {nullptr, ASK(ChangeEquipment(a, Equip({{}, 9, {}, {}}))), "no such item"},
        {nullptr, ASK(ChangeEquipment(a, Equip({{}, {}, {}, 2}))), "no such class"},
        {GIVEN(a.Inventory.Items[0].ConfigMetaId = "gone"), ASK(ViewInventory(a)), R"("head":null)", "2:gone/1/0//"},
        {GIVEN(AddTo(a.Inventory.Crates, "gone", 1)), ASK(ViewInventory(a)), R"("crates":{})", R"(crates={"gone":1})"},

        // level-ups
        {GIVEN(Add(a, "studded_cap"), a.Soft = 1000), ASK(LevelUpItem(a, {2, {5, 4}})), R"("fee":19)", "soft=981 worn=1,2,3,0 items=2 2:iron_helmet/2/235//"},
        {GIVEN(a.Soft = 4), ASK(LevelUpItem(a, {2, {4}})), "Not enough currency"},
        {nullptr, ASK(LevelUpItem(a, {2, {4, 4}})), "no such item"},
        {nullptr, ASK(LevelUpItem(a, {2, {2}})), "takes other items"},
        {GIVEN(Add(a, "cloth_hood")), ASK(LevelUpItem(a, {2, {5}})), "Default items"},
        {GIVEN(a.Inventory.Items[0].Level = 5), ASK(LevelUpItem(a, {2, {4}})), "last level"},
        {GIVEN(a.Inventory.Classes[0].Tokens = 12), ASK(LevelUpClass(a, Class("melee"))), R"("fee":100)", "soft=400 melee/2/2"},
        {GIVEN(a.Inventory.Classes[0].Tokens = 9), ASK(LevelUpClass(a, Class("melee"))), "Not enough tokens"},
        {GIVEN(a.Inventory.Classes[0].Level = 10), ASK(LevelUpClass(a, Class("melee"))), "last level"},
        {nullptr, ASK(LevelUpClass(a, Class("mage"))), "no such class"},

        // looks; the second time nothing changes, which is free
        {GIVEN(AddTo(a.Inventory.Colors, "gold", 2)), ASK(ChangeColors(a, Colors({{2, "gold"}}))), "gold", R"(2:iron_helmet/1/0/gold/ colors={"gold":1})", Repeatable},
        {GIVEN(AddTo(a.Inventory.Colors, "gold", 1)), ASK(ChangeColors(a, Colors({{2, "gold"}, {3, "gold"}}))), "no such colour"},
        {GIVEN(Add(a, "leather_cap")), ASK(ChangeModels(a, Looks({{2, "leather_cap_model"}, {3, "iron_cuirass_model"}}))), "",
         "soft=300 2:iron_helmet/1/0//leather_cap_model", Repeatable},
        {nullptr, ASK(ChangeModels(a, Looks({{2, "leather_cap_model"}}))), "no such model"},
        {nullptr, ASK(ChangeModels(a, Looks({{2, "iron_cuirass_model"}}))), "isn't worn there"},

        // loot
        {nullptr, ASK(BuyLootBox(a)), R"({"id":"studded_cap","type":"entity")", "loot=0 soft=550 5:studded_cap/1/0//"},
        {GIVEN(BuyLootBox(a)), ASK(BuyLootBox(a)), "Not enough currency"},
        {GIVEN(a.HasHadLootBox = true, a.Ladders.Set("", {0, 300, {}})), ASK(BuyLootBox(a)), R"("melee","type":"class_token","amount":20)", "items=7"},
        {nullptr, ASK(Open(a, "ranger_crate")), R"([{"id":"range","type":"class","amount":1}])", "range/1/0 crates={}"},
        {nullptr, ASK(Open(a, "barbarian_crate")), R"([{"id":"melee","type":"class_token","amount":60}])", "melee/1/60"},
        {nullptr, ASK(OpenCrate(a, Calls::OpenCrateRequest("gold_crate"))), "no such crate"},

        // store
        {nullptr, ASK(Buy(a, "soft_500")), R"("amount":500)", "soft=1000 hard=30"},
        {nullptr, ASK(Buy(a, "hard_80")), R"("amount":80)", "soft=500 hard=130"},
        {GIVEN(a.Hard = INT32_MAX - 5), ASK(Buy(a, "hard_80")), R"("amount":5)", "hard=2147483647"},
        {nullptr, ASK(Buy(a, "bronze_crate")), "bronze_crate", R"(soft=0 crates={"bronze_crate":1})"},
        {nullptr, ASK(Buy(a, "gold_crate")), "Not enough currency"},
        {nullptr, ASK(Buy(a, "starter_offer")), "no such product"},
        {nullptr, ASK(BuyOffer(a, ViewOffers(NewAccount("")).at(0).Uuid)), "no such offer"},
        {GIVEN(RewardAd(a, "store_soft")), ASK(OpenMegaCrate(a)), "isn't full"},
        {GIVEN(a.AdsWatched = 5), ASK(RewardAd(a, "store_soft").MegaCrate), R"("impressions_current":5)", "soft=550"},
        {GIVEN(a.AdsWatched = 5), ASK((OpenMegaCrate(a), ViewMegaCrate(a))), R"("impressions_current":0)", "hard=60 items=6"},

        // a battle
        {nullptr, ASK(Fight(a, 2)), R"({"lootpoints":70,"bonus_lootpoints":35,"league_points":15})", "loot=170 ladder:=15/15 ladder:melee=15/15"},
        {GIVEN(GivePass(a)), ASK(Fight(a, 2)), R"("bonus_lootpoints":35)", "loot=205"},
        {nullptr, ASK(Fight(a, 2, 3)), R"({"lootpoints":70,"bonus_lootpoints":35,"league_points":10})"},
        {GIVEN(a.Ladders.Set("", {3, 700, {}}), a.Ladders.Set("melee", {50, 50, {}})), ASK(Fight(a, 60)), R"("league_points":-3)", "ladder:=0/700 ladder:melee=40/50"},
        {nullptr, ASK(Fight(a, 0)), "no such place"},
        {nullptr, ASK(Fight(a, 61)), "no such place"},
        {nullptr, ASK(Fight(a, 5, 1, {{"frags", -1}})), "negative"},

        // the pass
        {GIVEN(Fight(a, 9), Fight(a, 9)), ASK(ClaimTask(a, Claim("slot_1"))), R"("claimed":true)", "pass=40", Repeatable},
        {GIVEN(Fight(a, 9, 1, {{"battles", 5}})), ASK(ClaimTask(a, Claim("slot_1"))), "isn't done"},
        {GIVEN(Fight(a, 9, 1, {{"frags", 3}})), ASK(ClaimTask(a, Claim("slot_3"))), "needs the pass"},
        {GIVEN(Fight(a, 9, 1, {{"frags", 3}}), GivePass(a)), ASK(ClaimTask(a, Claim("slot_3"))), "", "pass=40+"},
        {GIVEN(a.Pass.Points = 160), ASK(ReceivePassReward(a, PassReward("stage_2"))), "entity", "items=5 crates={}", Repeatable},
        {GIVEN(a.Pass.Points = 159), ASK(ReceivePassReward(a, PassReward("stage_2"))), "No such reward"},
        {GIVEN(a.Pass.Points = 80), ASK(ReceivePassReward(a, PassReward("stage_1_prem"))), "No such reward"},
        {GIVEN(a.Pass.Points = 80, GivePass(a)), ASK(ReceivePassReward(a, PassReward("stage_1_prem"))), "hard", "hard=70"},
        {GIVEN(a.Pass.Points = 90, a.Hard = 240), ASK(Buy(a, "pass_levels_5")), "", "hard=0 pass=490"},
        {GIVEN(a.Pass.Points = 2399, a.Hard = 60), ASK(Buy(a, "pass_levels_1")), "", "pass=2400"},
        {GIVEN(a.Pass.Points = 2400, a.Hard = 60), ASK(Buy(a, "pass_levels_1")), "so many levels"},
        {nullptr, ASK(Buy(a, "pass_plus")), "", "hard=50 pass=800+"},
        {GIVEN(GivePass(a)), ASK(Buy(a, "pass")), "no pass to buy"},

        // leagues
        {GIVEN(a.Ladders.Set("", {0, 30, {}})), [](Account& a) { return TakeLeagueReward(a, "bronze_2"); }, R"({"reward":50,"reward_type":"soft"})", "soft=550", Repeatable},
        {GIVEN(a.Ladders.Set("range", {100, 100, {}})), [](Account& a) { return TakeLeagueReward(a, "ranger_silver_1", "range"); }, "silver_crate", R"(crates={"silver_crate":1})", Repeatable},
        {GIVEN(a.Ladders.Set("", {100, 100, {}})), [](Account& a) { return TakeLeagueReward(a, "ranger_silver_1", "range"); }, "No such stage"},
        {nullptr, [](Account& a) { return TakeLeagueReward(a, "bronze_1"); }, "no reward"},
        // clang-format on
    };
    for (auto& row : rows)
    {
        SCOPED_TRACE(fmt::format("row {}: {}", &row - rows, row.Answer));
        auto account = NewBarbarian();
        if (row.Given)
            row.Given(account);

        auto ask = [&] {
            try
            {
                auto copy = Stored(account);
                auto answer = row.Request(copy);
                account = Stored(copy);
                return answer;
            }
            catch (const Refusal& refusal)
            {
                return std::string(refusal.what());
            }
        };
        const auto answer = ask();
        EXPECT_TRUE(answer.contains(row.Answer)) << answer;

        std::istringstream words(row.Afterwards);
        for (std::string word; words >> word;)
            EXPECT_TRUE((" " + Summary(account)).contains(" " + word + " ")) << word << " in " << Summary(account);

        if (const auto before = Json(account); row.IsAnsweredTwice)
        {
            EXPECT_EQ(ask(), answer);
            EXPECT_EQ(Json(account), before);
        }
    }
}

TEST_F(Economy, NobodyLosesProgressByNewCosts)
{
    auto account = NewBarbarian();
    account.HasEvenLevels = false;
    struct
    {
        int Level, Experience, NowLevel, NowExperience;
    } cuirasses[] = {
        {1, 0, 1, 0}, {1, 125, 1, 12500}, {3, 25000, 3, 100000}, {4, 60000, 4, 60000}, {4, 150001, 5, 0}, {5, 0, 5, 0},
    };
    for (auto& cuirass : cuirasses)
    {
        Add(account, "winged_cuirass");
        account.Inventory.Items.back().Level = cuirass.Level;
        account.Inventory.Items.back().Experience = cuirass.Experience;
    }

    for (int request = 0; request < 2; ++request)
    {
        account = Stored(account);
        CatchUp(account);
        for (std::size_t i = 0; i < std::size(cuirasses); ++i)
        {
            auto& item = account.Inventory.Items[i + 3];
            EXPECT_EQ(std::pair(item.Level, item.Experience),
                      std::pair(cuirasses[i].NowLevel, cuirasses[i].NowExperience));
        }
    }
}

TEST_F(Economy, AnOfferGivesWhatItShowsOnce)
{
    auto account = NewBarbarian();
    const auto offer = ViewOffers(account).at(1);
    EXPECT_EQ(Json(offer.Content), R"({"soft":"800","color":"1","tokens":"10"})");
    EXPECT_EQ(Json(offer.UiParams.Featuring), R"({"featuring":["blue"]})");

    const auto answer = BuyOffer(account, offer.Uuid);
    EXPECT_EQ(answer.Offers.size(), 3u);
    EXPECT_EQ(Json(answer.Offers.back().Content), R"({"chest":"1"})");
    account = Stored(account);
    EXPECT_EQ(Json(BuyOffer(account, offer.Uuid)), Json(answer));
    EXPECT_EQ(
        std::tuple(account.Soft, account.Hard, account.Inventory.Classes[0].Tokens, Json(account.Inventory.Colors)),
        std::tuple(1300, 10, 10, R"({"blue":1})"));
}

// Hints and tables are written apart, and players pay for what the hints say.
TEST_F(Economy, TheHintsOfCratesAreTrue)
{
    for (std::string crate : {"bronze_crate", "silver_crate", "gold_crate", "diamond_crate"})
    {
        SCOPED_TRACE(crate);
        const auto fresh = NewBarbarian();
        std::map<std::string, int> said;
        auto& hints = FindProductConfig(fresh, crate)->HintsDescriptionForFlags.at(0);
        for (auto* lines : {&hints.AlwaysDrops, &hints.ChancedDrops})
            for (auto& line : *lines)
                for (auto& key : line.HintParams)
                    said[line.Hint.substr(line.Hint.find('.') + 1, 5) + key.KeyType] =
                        key.IsGrade ? key.Grade[key.Grade.size() - 3] - '0' : std::atoi(key.Value.c_str());

        constexpr int Rolls = 500;
        int colors = 0;
        for (int roll = 0; roll < Rolls; ++roll)
        {
            auto account = fresh;
            int items = 0, bestGrade = 0;
            for (auto& loot : Open(account, crate))
                if (auto* item = loot.GetItem())
                    ++items, bestGrade = std::max<int>(bestGrade, item->Grade);
            colors += int(account.Inventory.Colors.Count());

            ASSERT_EQ(items, said["armor[COUNT]"]);
            ASSERT_GE(bestGrade, said["armor[GRADE]"]);
            ASSERT_GE(account.Soft - fresh.Soft, said["soft_[MIN]"]);
            ASSERT_LE(account.Soft - fresh.Soft, said["soft_[MAX]"]);
            ASSERT_EQ(account.Inventory.Classes[0].Tokens, said["class[COUNT]"]);
        }
        EXPECT_NEAR(100.0 * colors / Rolls, said["ungra[CHANCE]"] + 100 * said["color[COUNT]"], 7);
    }
}

// What is dearer is the better bargain, and nobody gets back the crystals that he pays.
TEST_F(Economy, PricesKeepTheirOrder)
{
    using enum Mechanic::Store::Model::StoreProductType;
    const auto fresh = NewBarbarian();
    const auto expectOrder = [](const std::vector<std::pair<std::uint32_t, std::uint32_t>>& offers) {
        for (std::size_t i = 1; i < offers.size(); ++i)
        {
            const auto [price, amount] = offers[i];
            const auto [lowerPrice, lowerAmount] = offers[i - 1];
            EXPECT_LT(price * lowerAmount, lowerPrice * amount) << amount << " for " << price;
        }
    };

    auto& store = *GameOf(fresh).StoreConfig;
    for (auto type : {Hard, Soft, BattlePassLevel})
    {
        std::vector<std::pair<std::uint32_t, std::uint32_t>> packs;
        for (auto* pack : store.GetProductsByType(type))
            packs.emplace_back(pack->Price.Amount, pack->Amount);
        expectOrder(packs);
    }

    std::vector<std::pair<std::uint32_t, std::uint32_t>> tokens;
    for (std::string crate : {"silver_crate", "gold_crate", "diamond_crate"})
    {
        auto account = fresh;
        Open(account, crate);
        tokens.emplace_back(FindProductConfig(fresh, crate)->Price.Amount, account.Inventory.Classes[0].Tokens);
    }
    expectOrder(tokens);

    auto& stages = CurrentSeasonOf(fresh)->Stages;
    for (auto* levels : store.GetProductsByType(BattlePassLevel))
        for (std::size_t first = 0; first + levels->Amount <= stages.size(); ++first)
        {
            std::uint32_t crystals = 0;
            for (std::size_t stage = first; stage < first + levels->Amount; ++stage)
                for (auto* reward : {&stages[stage].FreeReward, &stages[stage].PremiumReward})
                    if (auto* money = dynamic_cast<const Configs::CurrencyReward*>(reward->Item.get()))
                        crystals += money->Type == Mechanic::Store::Model::CurrencyType::Hard ? money->Amount : 0;
            EXPECT_LT(crystals, levels->Price.Amount) << levels->Amount << " levels from " << first + 1;
        }
}

}
