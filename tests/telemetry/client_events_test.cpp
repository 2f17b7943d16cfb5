/*
 * Checks how the client facade stamps, holds back, stores and sends its events. The fixture moves
 * the wall clock by hand, and Start replaces the facade as a new run of the process would, while
 * the sink and the stored settings stay. LogIn supplies the profile that events wait for. Story
 * and Sent show the events in two ways and both empty the sink, so a call whose result is ignored
 * clears away what the setup has sent.
 */
#include "config/app_settings/build_tag.h"
#include "engine/base/wall_clock.h"
#include "net/meta/protocol/account_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/micro_league_state.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"
#include "tests/telemetry/recorded_events.h"

using namespace Lib::Engine;
using namespace App::Statistics::Client;
using Interrupt = Events::Meta::MetaTutorialInterrupt::InterruptReason;

namespace
{

// Unix seconds, moved by the tests. It lies outside the fixture because the lambda given to the
// clock captures nothing.
std::int64_t now = 0;

class ClientEvents : public ProgramTest
{
protected:
    ClientEvents()
    {
        // Set again for each test, since the variable outlives the fixture. Story subtracts the
        // same number, so its times count from 0.
        now = 1'000'000;
        WallClock::SetSource([] { return DateTime::FromUnixSeconds(now); });
        RunFrame(0);
        Start();
    }
    ~ClientEvents() override { WallClock::SetSource(nullptr); }

    // a run of the process
    void Start()
    {
        const auto guid = Guid::Parse("00000000-0000-4000-8000-000000000001");
        // emplace destroys the former facade before it builds the next one, so two runs don't
        // overlap. The install id is the same in each run.
        Client.emplace(Sink, guid, Guid(), MakeNode("Frames").AddComponent<FrameStatsAccumulationBehaviour>(),
                       ClientLocalStatistics());
    }

    void LogIn(std::string id)
    {
        Api::Protocol::Message::HttpResponse::Models::AccountInfoResult account;
        account.Uuid = std::move(id);
        account.Flags = {"a", "b"};
        account.GeoLocation = "NZ";
        account.IsOrganic = true;
        Client->ProfileUpdated(account);
    }

    // without what every event of a known player has
    std::string Sent() { return Sink->Take(9); }

    // "name@seconds:profile" of each
    std::string Story()
    {
        std::string story;
        for (auto& event : std::exchange(Sink->Events, {}))
            story += Format("{0}@{1}:{2} ", event->EventName().substr(8), event->EventTime.ToUnixSeconds() - 1'000'000,
                            dynamic_cast<const Events::ClientEventBase&>(*event).ProfileId);
        return story;
    }

    std::shared_ptr<RecordedEvents> Sink = std::make_shared<RecordedEvents>();
    std::optional<ClientStatisticsEmitterFacade> Client;
};

TEST_F(ClientEvents, EventsWaitForTheProfileAndKeepTheirTime)
{
    // An install does not wait for a profile: it is sent and flushed at once, with the four
    // members that need none.
    Client->Installed();
    const auto anonymous =
        R"({"install_id":"00000000-0000-4000-8000-000000000001","session_id":"00000000-0000-0000-0000-000000000000","build_tag":")" +
        App::Settings::BuildTag::GetTag() + R"(","platform":2)";
    EXPECT_EQ(Sink->Take(0), "client__install" + anonymous + "}");
    EXPECT_EQ(Sink->Flushes, 1);

    now += 5;
    // Happens at 5 and is held until the login at 10, yet leaves with time 5. The start of the
    // session likewise keeps its 0.
    Client->Focus("x");
    EXPECT_EQ(Story(), "");
    now += 5;
    LogIn("ann");
    EXPECT_EQ(Story(), "session_start@0:ann focus@5:ann ");

    // The five members added here and the four of an anonymous event are the nine that Sent leaves
    // out.
    Client->ChatMessageSent();
    EXPECT_EQ(Sink->Take(0), "client__chat_message_sent" + anonymous +
                                 R"(,"profile_id":"ann","is_dev":0,"flags":"a,b","country":"NZ","ref_is_organic":1})");
}

TEST_F(ClientEvents, TenMinutesAwayEndASession)
{
    LogIn("ann");
    Story();
    Client->AppClosed();
    now += 599;
    Client->AppOpened();
    EXPECT_EQ(Story(), "");

    Client->AppClosed();
    // After 599 seconds the session went on; exactly 600 end it. The finish carries the time of
    // the closing, 599, and the new start that of the opening, 599 + 600 = 1199.
    now += 600;
    Client->AppOpened();
    EXPECT_EQ(Story(), "session_finish@599:ann session_start@1199:ann ");
}

TEST_F(ClientEvents, WaitingEventsOutliveAPauseAndAQuit)
{
    // The waiting events get their profile id from this login, as none of the later runs logs in.
    LogIn("ann");
    Story();
    Client->AppClosed();

    // a run that never logs in: paused, then ended
    Start();
    now += 1;
    Client->ScreenOpen("Boot");
    // More events follow this closing, and then another closing. Each event must still arrive
    // once, so the second must not store the screen again.
    Client->AppClosed();
    now += 1;
    Client->MetaTutorialInterrupt("Items", Interrupt::AppQuit);
    Client->AppClosed();
    EXPECT_EQ(Story(), "");

    now += 1;
    Start();
    // Copied because Story empties the sink, and put back so that Sent can show the members of the
    // same two events.
    const auto restored = Sink->Events;
    EXPECT_EQ(Story(), "screen_open@1:ann meta_tutorial_interrupt@2:ann ");
    Sink->Events = restored;
    EXPECT_EQ(Sent(), R"(client__screen_open{"battle_id":null,"screen_id":"Boot","reason":null} )"
                      R"(client__meta_tutorial_interrupt{"script_id":"Items","reason":"AppQuit"})");

    // only once
    Client->AppClosed();
    Start();
    EXPECT_EQ(Story(), "");
    EXPECT_TRUE(Log.Lines().empty());
}

TEST_F(ClientEvents, DamagedStoredValuesDontStopTheStart)
{
    // The times here and in the second event are absurdly far off, and the first event has an
    // unknown type. That one is dropped; the other is still sent, with distance 0 because its
    // payload gives none.
    SettingsStore::Instance().Set("ClientStatistics#LastActivityAt", "9000000000000000000");
    SettingsStore::Instance().Set(
        "ClientStatistics#Events",
        R"([{"time":1,"payload":{"$type":"Gone"}},{"time":-9000000000000000000,"payload":{"$type":"ScrollEvent"}}])");
    Start();
    EXPECT_EQ(Sent(), R"(client__scroll{"distance":0})");
}

TEST_F(ClientEvents, EachOperationSendsItsMembers)
{
    using namespace Events;
    using App::Notifications::NotificationGroupEnum;
    // The login and the battle give the rows below their profile and the battle_id b1. Sent then
    // clears what these calls emit.
    LogIn("ann");
    Client->BattleStarted("b1");
    Sent();

    // The rows run in order on one facade and build on each other. An empty text means that
    // nothing is sent, as for a ScreenOpen that repeats the screen before it, or for network
    // figures without new samples. RateUsOpen precedes both RateApp rows, which carry its ser_num
    // 1. is_auto is the opposite of what DeployedToBattle is given. Of the latencies 12 and 14 the
    // average is exact, 13, while the median is 12.5, which is neither sample.
    auto& c = *Client;
    // clang-format off
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { c.RegistrationFinished(); }, "client__registration"},
        {[&] { c.SmallError("e"); }, R"(client__small_error{"error":"e"})"},
        {[&] { c.StartedDownload("c", 3); }, R"(client__content_download_start{"size":3,"content":"c"})"},
        {[&] { c.FinishedDownload("c", true); }, R"(client__content_download_finish{"content":"c","success":1})"},
        {[&] { c.FriendshipRequestedFromList("p", "r", Flow::FriendsRequestType::ByPublicId); }, R"(client__friends_request{"receiver_id":"p","request_id":"r","type":"by_id"})"},
        {[&] { c.FriendInvitedInSquad("p", "s", Flow::SquadInviteType::FromFriendsList); }, R"(client__squad_sent_request{"receiver_id":"p","squad_id":"s","type":"from_friends_list"})"},
        {[&] { c.StartClassSelected("mage", true, "PlayerMale"); }, R"(client__class_selected{"class_id":"mage","changed_name":1,"gender_id":"PlayerMale"})"},
        {[&] { c.ScreenOpen("RateUs", "why"); }, R"(client__screen_open{"battle_id":"b1","screen_id":"RateUs","reason":"why"})"},
        {[&] { c.ScreenOpen("RateUs"); }, ""},
        {[&] { c.PopupShow("p"); }, R"(client__popup_show{"battle_id":"b1","popup_id":"p","reason":null})"},
        {[&] { c.PopupHide("p"); }, R"(client__popup_hide{"battle_id":"b1","popup_id":"p"})"},
        {[&] { c.PopupButtonClick("id", "type"); }, R"(client__popup_button_click{"button_id":"id","button_type":"type"})"},
        {[&] { c.ButtonClick("type", "id"); }, R"(client__button_click{"button_id":"id","button_type":"type"})"},
        {[&] { c.Focus("c"); }, R"(client__focus{"content_id":"c"})"},
        {[&] { c.Scroll(0.1f); }, R"(client__scroll{"distance":0.1})"},
        {[&] { c.PreviewShowed("o", "t"); }, R"(client__preview_showed{"offer_id":"o","offer_type":"t"})"},
        {[&] { c.NameChanged("n"); }, R"(meta__name_changed{"name":"n"})"},
        {[&] { c.TutorialShow("t"); }, R"(client__tutorial_show{"tutorial_id":"t"})"},
        {[&] { c.TutorialHide("t", true); }, R"(client__tutorial_finish{"tutorial_id":"t","is_skipped":1})"},
        {[&] { c.SceneLoadStart("s"); }, R"(client__scene_load_start{"battle_id":"b1","scene_id":"s"})"},
        {[&] { c.SceneLoadComplete("s"); }, R"(client__scene_load_complete{"battle_id":"b1","scene_id":"s"})"},
        {[&] { c.SceneActivated("s"); }, R"(client__scene_activated{"battle_id":"b1","scene_id":"s"})"},
        {[&] { c.SpawnPointSelected("p", {1, 2}); }, R"(client__spawn_point_select{"battle_id":"b1","point_id":"p","point_x":1,"point_y":2})"},
        {[&] { c.DeployedToBattle(true); }, R"(client__battle_deploy{"battle_id":"b1","is_auto":0})"},
        {[&] { c.RateUsOpen(Mechanic::Battle::Impl::Shared::Configs::RateUsTriggerStates::AutoBattleWin); }, R"(client__rate_us_show{"trigger":"AutoBattleWin","ser_num":1})"},
        {[&] { c.RateApp(0); }, R"(client__rate_us_send{"type":"closed","rate":0,"ser_num":1})"},
        {[&] { c.RateApp(4); }, R"(client__rate_us_send{"type":"rated","rate":4,"ser_num":1})"},
        {[&] { c.MobileNotificationCreated(NotificationGroupEnum::FirstRun); }, R"(client__mobile_notification_create{"group_id":"first_run"})"},
        {[&] { c.MobileNotificationResponded(NotificationGroupEnum::MicroLeagueLostTop1); }, R"(client__mobile_notification_respond{"group_id":"micro_leagues_lost_top_1"})"},
        {[&] { c.PushPermissionStatus(false); }, R"(client__push_permissions{"status":"disabled"})"},
        {[&] { c.MetaTutorialStep("s", StepStatus::Started); }, R"(meta__meta_tutorial_steps{"tutorial_step":"s","status":"started"})"},
        {[&] { c.BattleTutorialStep("s", StepStatus::Finished); }, R"(client__fight_tutorial_steps{"tutorial_step":"s","status":"finished"})"},
        {[&] { c.MetaTutorialInterrupt("s", Interrupt::NoBattleServer); }, ""},
        {[&] { for (float ms : {12, 14}) c.RecordNetworkLatency(ms); c.SendBattleNetworkingStats(); },
            R"(client__battle_net_stats{"battle_id":"b1","ping_num":2,"ping_avg":13,"ping_median":12.5,"ping_perc75":12.5,"ping_perc95":12.5,"ping_perc99":12.5,)"
            R"("cmd_num":0,"cmd_avg":null,"cmd_median":null,"cmd_perc75":null,"cmd_perc95":null,"cmd_perc99":null})"},
        {[&] { c.SendBattleNetworkingStats(); }, ""},
    };
    // clang-format on
    for (auto& [operation, expected] : cases)
    {
        operation();
        EXPECT_EQ(Sent(), expected);
    }

    c.StartedReconnecting();
    EXPECT_TRUE(Sent().contains(R"("action_name":"Battle_Reconnect","message":"b1",)"));
    // Take leaves this count alone, so it also shows that none of the rows above has flushed.
    EXPECT_EQ(Sink->Flushes, 1);

    // Kept for the next run beside what the rows left behind: the last rating, 4 and not the
    // earlier 0, one window shown and one battle.
    c.LocalStatistics.SetLastBattleResultPlace(3);
    Start();
    const auto& kept = Client->LocalStatistics;
    EXPECT_EQ(Format("{0} {1} {2} {3}", kept.AppRating(), kept.RateUsWindowShownCount(), kept.PlayedBattlesCount(),
                     kept.LastBattleResultPlace()),
              "4 1 1 3");
    EXPECT_EQ(kept.LastTimeRateUsWindowShowed().ToUnixSeconds(), now);
}

TEST_F(ClientEvents, AMicroLeagueIsSummedUp)
{
    LoadGameContent();
    LogIn("ann");
    Sent();

    App::Client::Meta::States::MicroLeagueState state;
    state.EndTimeUtc = state.StartTimeUtc + TimeSpan::FromDays(2.5);
    state.StartPoints = 100;
    state.CurrentPoints = 120;
    // Points count from each one's start: 30 - 10 = 20 and 60 - 39 = 21, against 120 - 100 = 20
    // for the player. A tie costs no place, so the player is second. The size includes the player,
    // and the average is (120 + 30 + 60) / 3 = 70.
    state.Competitors = {{"tied", 30, false, 10}, {"ahead", 60, false, 39}};
    Client->MicroLeagueEvent(Events::Meta::MicroLeagueEvent::EventType::Finish, state);
    EXPECT_EQ(Sent(), R"(client__microseason{"event_type":"finish","abs_points":120,"opponents_abs_points":"30,60",)"
                      R"("avg_glory_points":70,"size":3,"length":2,"place":2,"points":20,"opponents_points":"20,21",)"
                      R"("league":"silver"})");
}

TEST_F(ClientEvents, FramesAreReportedEarlyAndAtTheEnd)
{
    // seconds measured, and frames in each, of all reports since the last call
    auto reports = [&] {
        std::string text;
        for (auto& event : std::exchange(Sink->Events, {}))
            if (event->EventName() == "client__frame_stats")
            {
                auto json = Api::Protocol::Message::JsonSerializers::WriteRecord(*event);
                text += Format("{0}: {1:0} s at {2:0} ", json.Find("battle_id")->ShortText(),
                               *json.Find("time")->AsFraction(), *json.Find("average")->AsFraction());
            }
        return text;
    };
    LogIn("ann");
    // The measuring has to go on while game time stands still.
    Clock::SetTimeScale(0);

    Client->BattleStarted("b1");
    Client->DeployedToBattle(false);
    // Measuring begins about a second after the deploy: at 10.8 s some 9.8 are measured, too few
    // for the early report at 10. At 15 s it is 14, and the finish reports the whole stretch, not
    // just the part since the early report.
    RunFor(10.8);
    EXPECT_EQ(reports(), "");
    RunFor(4.2);
    Client->FinishedBattle();
    EXPECT_EQ(reports(), R"("b1": 10 s at 50 "b1": 14 s at 50 )");

    // one that is over before the measuring begins
    Client->BattleStarted("b2");
    Client->DeployedToBattle(false);
    Client->FinishedBattle();
    // Long enough for an early report, had the measuring begun in spite of the finish.
    RunFor(12);
    EXPECT_EQ(reports(), "");
}

}
