#include "config/ab/ab_testing_context.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/text_label.h"
#include "meta/leagues/micro_league_service.h"
#include "screens/leagues/ladder/league_gift_view.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "screens/leagues/micro/micro_league_panel.h"
#include "screens/leagues/micro/micro_league_popup.h"
#include "screens/leagues/micro/micro_leagues_models.h"
#include "screens/leagues/panel/league_panel_presenter.h"
#include "screens/leagues/panel/league_progress_views.h"
#include "screens/meta_access.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

#include <random>

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Mechanic::League::Messages;
using namespace MicroLeagues;
using States::LeagueState;

class LeaguesTest : public MainScreenTest
{
protected:
    static void Tell(int points, std::set<std::string, std::less<>> taken = {})
    {
        Set<LeagueState>([&](auto& state) {
            state->PlayerClassToState.Set("", {points, points, taken});
            state->PlayerClassToState.Set(
                "melee", {points / 2, points / 2, {}, CurrentConfig().Classes->GetPlayerClassByMetaUid("melee")});
            state->IsRefresh = true;
        });
    }

    static void EnterLadder()
    {
        const auto route = std::make_shared<Routes::MetaLeagueRoute>();
        route->PlayerClassMetaUid = "";
        MetaFacade::Current().Router.GoTo(route);
    }

    // a letter for each of the first five stages, which begin at 0, 10, 30, 60 and 100
    static std::string States(const MetaLeagueModel& model)
    {
        std::string letters;
        for (int index = 0; index < 5; ++index)
            letters += "LOG"[std::to_underlying(model.Leagues[index].PrizeState)];
        return letters;
    }

    // rivals named A, B, ... with these gains
    static MicroLeagueState Standings(int ownGain, std::vector<int> gains)
    {
        MicroLeagueState state;
        state.StartPoints = 100;
        state.CurrentPoints = 100 + ownGain;
        for (char name = 'A'; int gain : gains)
            state.Competitors.push_back({std::string(1, name++), 500 + gain, false, 500});
        return state;
    }

    // "A* B|C", the player as a star
    static std::string Listed(const auto& blocks)
    {
        std::string text;
        for (auto& block : blocks)
        {
            for (auto& row : block.Players)
                text += row.IsCurrentPlayer ? "*" : row.ItemModel.Name;
            text += '|';
        }
        return text;
    }
};

TEST_F(LeaguesTest, GiftsOpenAsFarAsTheirPointsWereSeen)
{
    const struct
    {
        int Seen, Highest;
        std::set<std::string, std::less<>> Taken;
        const char* States;
        int Current, FirstOpen, Stored;
    } cases[] = {
        {0, 70, {}, "GLLLL", 0, -1, 0},
        {30, 70, {}, "GOOLL", 2, 1, 30},
        {70, 70, {"bronze_gift"}, "GGOOL", 3, 2, 70},
        {500, 20, {"bronze_gift"}, "GGLLL", 1, -1, 20},
    };
    const MetaLeagueLastSeenPointsHolder holder;
    for (auto& [seen, highest, taken, states, current, firstOpen, stored] : cases)
    {
        holder.RegisterLastSeenPoints("", seen);
        Tell(highest, taken);
        MetaLeagueModel model(holder, "");
        model.OnEnabled();
        EXPECT_EQ(std::tuple(States(model), model.CurrentStageIndex, model.FirstReadyToOpenStageIndex.Value(),
                             holder.GetLastSeenPoints("")),
                  std::tuple(states, current, firstOpen, stored));
    }
}

TEST_F(LeaguesTest, ARefusedGiftCanBeClaimedAgain)
{
    SettingsStore::Instance().Set("last_seen_points", 70);
    const MetaLeagueLastSeenPointsHolder holder;
    EXPECT_FALSE(SettingsStore::Instance().Has("last_seen_points"));
    Tell(70);
    MetaLeagueModel model(holder, "");
    model.OnEnabled();

    Publish(RequestLeagueRewardMessage{{}, model.Leagues[1]});
    EXPECT_TRUE(model.IsInputBlocked.Value());
    Publish(LeagueRewardFailedMessage{"bronze_gift"});
    EXPECT_EQ(std::pair(States(model), model.IsInputBlocked.Value()), std::pair(std::string("GOOOL"), false));

    Publish(RequestLeagueRewardMessage{{}, model.Leagues[1]});
    Publish(LeagueCrateRewardReceivedMessage{"bronze_gift", "bronze_crate"});
    EXPECT_EQ(States(model), "GGOOL");
    EXPECT_EQ(model.FirstReadyToOpenStageIndex.Value(), 2);
}

// The game asks for the ladders by itself, as after a look at another app.
TEST_F(LeaguesTest, AnAnswerWithoutNewsLeavesTheStripWhereItIs)
{
    Tell(70);
    MetaLeagueLastSeenPointsHolder().RegisterLastSeenPoints("", 70);
    EnterLadder();
    RunFor(2);

    auto& strip = Part<UI::LoopScroll::LoopScrollRect>("LeagueScreen/Ladder/Strip");
    for (int points : {70, 71})
    {
        strip.ScrollBy(strip.WayToCenter(10));
        Tell(points);
        RunFor(1);
        EXPECT_EQ(std::abs(strip.WayToCenter(10)) < 1, points == 70);
    }
}

TEST_F(LeaguesTest, TheStripIsSeenUntilItsScreenHasFaded)
{
    Tell(70);
    EnterLadder();
    RunFor(2);
    auto& cells = Part<UI::LoopScroll::LoopScrollRect>("LeagueScreen/Ladder/Strip").Content()->Node().Children();

    GoTo<Routes::MetaMainRoute>();
    RunFrame(0.1);
    EXPECT_FALSE(cells.empty());
    RunFor(1);
    EXPECT_TRUE(cells.empty());
}

TEST_F(LeaguesTest, TheScreenComesToRestAfterAnyInterruption)
{
    int points = 5;
    std::mt19937 random(40);
    std::string claimed; // the stage whose answer is still to come
    auto claim = [&] {
        std::vector<LeagueGiftView*> gifts;
        FindAll(gifts);
        for (auto* gift : gifts)
            if (claimed.empty() && !Node("LeagueScreen/Blocker").IsActive() &&
                FindNodes(gift->Node(), "Claim").at(0)->FindComponent<Button>()->TakesInput())
            {
                claimed = gift->Setting().StageMetaUid;
                FindNodes(gift->Node(), "Claim").at(0)->FindComponent<Button>()->Click();
            }
    };
    auto answer = [&] {
        if (const auto stage = std::exchange(claimed, ""); random() % 2 == 0)
            Publish(LeagueRewardFailedMessage{stage});
        else
            Publish(LeagueRewardReceivedMessage{stage, 50, Mechanic::Store::Model::StoreProductType::Soft});
    };
    for (int step = 0; step < 160; ++step)
    {
        switch (random() % 6)
        {
        case 0:
            EnterLadder();
            break;
        case 1:
            Tell(points += static_cast<int>(random() % 12));
            break;
        case 2:
            Publish(MetaLeagueShowLeagueMessage{random() % 2 == 0 ? "" : "melee"});
            break;
        case 3:
            claim();
            break;
        case 4:
            answer();
            break;
        default:
            GoTo<Routes::MetaMainRoute>();
        }
        for (auto frames = random() % 8; frames > 0; --frames)
            RunFrame(0.15);
        ASSERT_LE(MetaLeagueLastSeenPointsHolder().GetLastSeenPoints(""), points);
    }
    answer();
    GoTo<Routes::MetaMainRoute>();
    EnterLadder();
    Publish(MetaLeagueShowLeagueMessage{""});
    Tell(points += 40);
    for (int frame = 0; frame < 300; ++frame)
        RunFrame(0.1);
    EXPECT_EQ(MetaLeagueLastSeenPointsHolder().GetLastSeenPoints(""), points);
    EXPECT_FALSE(Node("LeagueScreen/Blocker").IsActive());
}

TEST_F(LeaguesTest, TiesGoToThePlayerInEveryBlock)
{
    auto& plain = *CurrentConfig().MicroLeagueConfig;
    EXPECT_EQ(Listed(MicroLeaguesModel::BuildLeaderboardBlocks(plain, Standings(5, {5, 9, 5}), {})), "B|*A|C|");
    EXPECT_EQ(Listed(MicroLeaguesModel::BuildLeaderboardBlocks(plain, Standings(0, {}), {})), "*|");
    EXPECT_EQ(Listed(MicroLeaguesModel::BuildLeaderboardBlocks(plain, Standings(-1, std::vector(10, 0)), {})),
              "A|BC|DEFGHIJ|*|");

    const auto popup = MicroLeaguePopupModel::BuildPlayers(Standings(5, {5, 9, 3}), 102);
    EXPECT_EQ(popup.NewPlace, 2);
    EXPECT_TRUE(popup.Players[3].IsHighlighted && popup.Players[3].Points == 2);

    // of twenty, five move up and five down; but nobody below the lowest stage
    auto state = Standings(0, std::vector(19, 0));
    for (auto [stage, blocks] : {std::pair{1, "*ABCD|EFGHIJKLMNOPQRS|"}, {2, "*ABCD|EFGHIJKLMN|OPQRS|"}})
    {
        state.CurrentMicroLeagueWithStage = {"apprentices", stage};
        const MicroLeaguesWithStagesModel model(*CurrentConfig().MicroLeagueWithStagesConfig, state, {});
        EXPECT_EQ(Listed(model.Leaderboard), blocks);
        EXPECT_TRUE(model.Leaderboard[0].Players.back().Reward.Crate && !model.Leaderboard[1].Players[0].Reward.Crate);
    }
}

TEST_F(LeaguesTest, StandingsAreRememberedForTheirMicroLeagueOnly)
{
    MicroLeaguePanelState state;
    state.StartTimeUtc = DateTime::UtcNow() + TimeSpan::FromSeconds(0.25);
    state.PointsFromMicroLeagueStart = 12;
    const StoredStandings stored;
    stored.Update(state);
    EXPECT_EQ(stored.GetLastPointsFromMicroLeagueStart(state), 12);
    state.StartTimeUtc = state.StartTimeUtc + TimeSpan::FromSeconds(1);
    EXPECT_EQ(stored.GetLastPointsFromMicroLeagueStart(state), std::nullopt);
}

// Each return to the main screen finds a state, and opens a window, a result or nothing.
TEST_F(LeaguesTest, EachPopupOfAMicroLeagueComesAtItsTime)
{
    const struct
    {
        int EndsIn; // hours; each lasts a day
        int Gain;
        std::string Opens;
        bool IsTaken = false;
        int NextStage = 0; // with stages, of which he is on the second
        bool HasPrize = false;
    } returns[] = {
        {20, 5, "Standings"},
        {20, 5, "MetaMainRoute"},
        {20, 7, "Standings"},
        {21, 7, "Standings"}, // another one
        {-1, 7, "MetaMicroLeaguesRewardRoute"},
        {-1, 7, "MetaMicroLeaguesRewardRoute"}, // until it is taken
        {-1, 7, "MetaMainRoute", true},
        {-3, 7, "MetaMainRoute", true}, // on another device
        {-2, -1, "MetaMicroLeaguesNoRewardRoute"},
        {-2, -1, "MetaMainRoute"},
        {20, 5, "Standings", false, 2},
        {-1, 5, "MetaMicroLeaguesWithStagesRewardUpRoute", false, 3, true},
        {-1, 5, "MetaMicroLeaguesWithStagesRewardUpRoute", false, 3, true},
        {-2, 5, "MetaMicroLeaguesWithStagesRewardStaysRoute", false, 2},
        {-2, 5, "MetaMainRoute", false, 2},
        {-3, 5, "MetaMicroLeaguesWithStagesRewardDownRoute", false, 1},
    };
    auto& flags = dynamic_cast<Shared::ABTesting::ABTestingContext&>(ClientApp::Instance().ABTestingFlags());
    MetaFacade::Current().MicroLeagueService().Dispose(); // the states here are not the server's
    const auto now = DateTime::UtcNow();
    int lastEnd = 0;
    for (auto& [endsIn, gain, opens, isTaken, nextStage, hasPrize] : returns)
    {
        SCOPED_TRACE(opens);
        GoTo<Routes::MetaLeaderboardRoute>();
        RunFor(1);
        if (std::exchange(lastEnd, endsIn) != endsIn)
            States::MicroLeagueResultLastTimeShownHolder::Reset();
        flags.SetFlags(nextStage ? std::vector<std::string>{"MicroLeagueWithStages_target"}
                                 : std::vector<std::string>());
        Set<MicroLeagueState>([&](auto& state) {
            *state = Standings(gain, std::vector(10, 0));
            state->IsInitiated = state->Exists = true;
            state->EndTimeUtc = now + TimeSpan::FromSeconds(endsIn * 3600);
            state->StartTimeUtc = state->EndTimeUtc - TimeSpan::FromSeconds(24 * 3600);
            state->IsRewardTaken = isTaken;
            if (nextStage)
            {
                state->CurrentMicroLeagueWithStage = {"apprentices", 2};
                state->NextMicroLeagueWithStage = {"apprentices", nextStage};
            }
            if (hasPrize)
                state->Reward = CurrentConfig().MicroLeagueConfig->GetRewardForPlace(1);
        });

        GoTo<Routes::MetaMainRoute>();
        RunFor(7); // neither league answers here
        const auto standings = FindFirst<MicroLeaguePopupPresenter>();
        EXPECT_EQ(standings ? "Standings" : Route(), opens);
        if (standings)
            standings->Hide();
        GoTo<Routes::MetaMainRoute>(); // closes a result
        RunFor(1);
    }
}

TEST_F(LeaguesTest, WhoLeavesHisStandingsHearsOfTheEndOnHisReturn)
{
    MetaFacade::Current().MicroLeagueService().Dispose();
    const auto endIn = [](int hours) {
        Set<MicroLeagueState>([=](auto& state) {
            *state = Standings(5, {0});
            state->IsInitiated = state->Exists = true;
            state->EndTimeUtc = DateTime::UtcNow() + TimeSpan::FromSeconds(hours * 3600);
            state->StartTimeUtc = state->EndTimeUtc - TimeSpan::FromSeconds(24 * 3600);
        });
    };
    GoTo<Routes::MetaLeaderboardRoute>();
    endIn(1);
    GoTo<Routes::MetaMainRoute>();
    RunFor(3); // the league doesn't answer here
    const auto standings = FindFirst<MicroLeaguePopupPresenter>();
    ASSERT_TRUE(standings);

    GoTo<Routes::MetaLeaderboardRoute>();
    standings->Hide();
    RunFor(1);
    endIn(-1);
    GoTo<Routes::MetaMainRoute>();
    RunFor(3);
    EXPECT_EQ(Route(), "MetaMicroLeaguesRewardRoute");
}

TEST_F(LeaguesTest, WhoHasSleptOverTheEndFindsHisPrizeOnTheMainScreen)
{
    MetaFacade::Current().MicroLeagueService().Dispose();
    GoTo<Routes::MetaMainRoute>();
    RunFor(3);
    Set<MicroLeagueState>([](auto& state) {
        *state = Standings(5, {0});
        state->IsInitiated = state->Exists = true;
        state->EndTimeUtc = DateTime::UtcNow() - TimeSpan::FromSeconds(3600);
    });
    RunFor(1);
    EXPECT_TRUE(Tap("MicroLeague/Tile"));
    EXPECT_EQ(Route(), "MetaMicroLeaguesRewardRoute");

    // he has closed it, and it stays so
    RunFor(1);
    PressBackKey();
    RunFor(8);
    EXPECT_EQ(Route(), "MetaMainRoute");

    // next time he seeks a battle before the server has said whether it still waits
    using enum Mechanic::Matching::Model::MatchingState;
    for (auto [search, route] : {std::pair(WaitingForBattle, "MetaMainRoute"), {None, "MetaMicroLeaguesRewardRoute"}})
    {
        GoTo<Routes::MetaLeaderboardRoute>();
        RunFor(1);
        GoTo<Routes::MetaMainRoute>();
        RunFor(3.5);
        Seek(search);
        RunFor(4);
        EXPECT_EQ(Route(), route);
        Seek(None);
        RunFor(1);
    }
}

// Both bars do, whatever this device remembers.
TEST_F(LeaguesTest, AfterAMatchTheBarsBeginAtWhatHeHadBeforeIt)
{
    const struct
    {
        int Highest, Now, Gain, Seen;
        const char *From, *To;
    } cases[] = {
        {20, 20, 20, 0, "0/", "20/30"},           // the first match
        {104, 104, 14, 90, "90/100", "104/150"},  // to the next league
        {114, 114, 15, 101, "99/150", "114/150"}, // which he has been in
        {900, 864, 12, 900, "852/2000", "864/2000"},
        {900, 864, 12, 0, "852/2000", "864/2000"}, // on another device
        {900, 860, -4, 900, "864/2000", "860/2000"},
        {0, 0, -2, 0, "0/", "0/"}, // the class is new to him
    };
    auto* playerClass = CurrentConfig().Classes->GetPlayerClassByMetaUid("melee");
    for (auto& c : cases)
    {
        const MetaLeagueLastSeenPointsHolder holder;
        Set<LeagueState>([&](auto& state) {
            for (auto* id : {"", "melee"})
            {
                state->PlayerClassToState.Set(id, {c.Highest, c.Now, {}, *id ? playerClass : nullptr});
                holder.RegisterLastSeenPoints(id, c.Seen);
            }
        });
        const auto route = std::make_shared<Routes::MetaMatchResultProgressRoute>();
        route->LeaguePoints = c.Gain;
        route->PlayerClass = playerClass;
        MetaFacade::Current().Router.GoTo(route);

        const auto expect = [](std::string_view text) {
            for (auto* bar : {"MatchResult/Overall/Progress/Label", "MatchResult/OfClass/Progress/Label"})
                EXPECT_EQ(Part<TextLabel>(bar).Caption().substr(0, text.size()), text) << bar;
        };
        expect(c.From);
        RunFor(4);
        expect(c.To);
    }
}

TEST(LeaguePanelTest, TrophiesFlyForAGain)
{
    const struct
    {
        const char *Last, *Next;
        int Units, Wraps;
    } cases[] = {
        {"0 0 0", "0 10 5", 5, 1}, // the first showing
        {"0 30 10", "0 30 25", 15, 0},
        {"0 30 25", "0 30 25", 0, 0},
        {"100 200 180", "200 300 230", 50, 1},
        {"0 10 5", "10 30 10", 5, 1}, // just to the next stage
        {"0 0 0", "0 10 0", 0, 0},
        {"200 300 230", "100 200 190", 0, 0},
        {"200 300 230", "100 400 240", 0, 0}, // the ladder's stages have changed
    };
    for (auto& [lastText, nextText, units, wraps] : cases)
    {
        const auto last = MinMaxCurrent::Parse(lastText), next = MinMaxCurrent::Parse(nextText);
        EXPECT_EQ(std::pair(LeaguePanelPresenter::UnitsToFly(last, next), LadderWraps(true)(last, next)),
                  std::pair(units, wraps))
            << lastText << " to " << nextText;
        EXPECT_EQ(LadderWraps(false)(last, next), 0);
    }
}

}
