#include "engine/base/files.h"
#include "tests/local_meta/players_test.h"

namespace App::LocalMeta
{

using Fleets = PlayersTest;

TEST_F(Fleets, TwoServersHostTwoBattlesAndAFinishCountsOnce)
{
    auto ann = LogIn(1), bob = LogIn(2), eve = LogIn(3);
    Announce("a");
    Announce("b", "v1+3cbfa6bd");
    Announce("old", "v10");
    EXPECT_HAS(Send(ann, ServersRequest()), R"({"west":"old"})");

    Send(ann, MatchmakingJoinRequest());
    Send(ann, MatchmakingJoinRequest());
    EXPECT_FALSE(AskForBattle("a").Battle);
    Wait(4);
    Send(bob, MatchmakingJoinRequest());
    EXPECT_FALSE(AskForBattle("old").Battle);
    const auto battle = AskForBattle("a").Battle.value();
    EXPECT_EQ(battle.Players.size(), 2u);
    EXPECT_EQ(AskForBattle("a").Battle.value().Uuid, battle.Uuid);
    EXPECT_EQ(StatusOf(ann), "in_queue");

    AsServer(BattleStartRequest(battle.Uuid, 28));
    EXPECT_HAS(Send(bob, MatchmakingStatusRequest()), R"("status":"matched","addr":"a:5555")");
    EXPECT_HAS(Send(bob, MatchmakingJoinRequest()), "in a battle");
    EXPECT_HAS(Send(bob, MatchmakingLeaveRequest()), "has a battle");

    Send(eve, MatchmakingJoinRequest());
    Wait(4);
    EXPECT_FALSE(AskForBattle("a").Battle);
    AsServer(BattleStartRequest(AskForBattle("b").Battle.value().Uuid, 29));
    EXPECT_HAS(Send(eve, MatchmakingStatusRequest()), "b:5555");

    _meta.Start();
    EXPECT_HAS(Send(ann, AccountInfoRequest()), R"("status":"in_battle")");
    EXPECT_EQ(AsServer(BattlePlayerFinishRequest(battle.Uuid, eve.Id(), 1, {})).Status, 400);
    const auto first = AsServer(BattlePlayerFinishRequest(battle.Uuid, ann.Id(), 2, {})).Body;
    EXPECT_EQ(StatusOf(ann), "not_in_queue");
    EXPECT_EQ(AsServer(BattlePlayerFinishRequest(battle.Uuid, ann.Id(), 1, {})).Body, first);
    EXPECT_HAS(Send(ann, CurrencyRequest()), R"("lootpoints":170)");
}

TEST_F(Fleets, AVoidBattleFreesItsPlayersAndCountsOnlyIfItWasPlayed)
{
    auto ann = LogIn(1);
    struct
    {
        const char* Way;
        bool IsStarted;
        std::function<void(const std::string& battle)> Happen;
    } cases[] = {
        {"announced anew", true, [&](auto&) { Announce("a"); }},
        {"shut down", true, [&](auto&) { AsServer(ServerShutDownRequest("a", "")); }},
        {"finished without him", true,
         [&](auto& battle) { AsServer(BattleFinishRequest(battle, RequestBody::BattleFinishReason::Normal)); }},
        {"never started", false,
         [&](auto&) {
             Wait(58, {"a"});
             EXPECT_EQ(StatusOf(ann), "in_queue");
             Wait(3, {"a"});
         }},
        {"silent, also after a restart of the meta server", true,
         [&](auto&) {
             Wait(25);
             _meta.Start();
             Wait(28);
             EXPECT_EQ(StatusOf(ann), "matched");
             Wait(3);
             EXPECT_EQ(AskForBattle("a").Server->Status, ServerData::StatusType::Offline);
         }},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Way);
        Announce("a");
        Send(ann, MatchmakingJoinRequest());
        Wait(4);
        const auto battle = AskForBattle("a").Battle.value().Uuid;
        if (c.IsStarted)
            AsServer(BattleStartRequest(battle, 29));

        c.Happen(battle);
        AsServer(BattleStartRequest(battle, 29));
        EXPECT_EQ(StatusOf(ann), "not_in_queue");
        EXPECT_EQ(AsServer(BattlePlayerFinishRequest(battle, ann.Id(), 1, {})).Status, c.IsStarted ? 200 : 400);
    }

    Send(ann, MatchmakingJoinRequest());
    Wait(29);
    EXPECT_EQ(StatusOf(ann), "in_queue");
    Wait(2);
    EXPECT_EQ(StatusOf(ann), "not_in_queue");
}

TEST_F(Fleets, NobodyIsWaitedForWhileNobodyElseIsOnline)
{
    auto ann = LogIn(1);
    Announce("a");
    Send(ann, MatchmakingJoinRequest());
    EXPECT_TRUE(AskForBattle("a").Battle);
}

TEST_F(Fleets, AFullMatchDoesNotWaitAndOnlyThoseOfAKindMeet)
{
    _meta.Options.Fixture = _meta.Data.Path / "many.json";
    std::string accounts;
    for (int i = 10; i < 43; ++i)
        accounts += Format(R"({0}{{"name":"P","deviceGuid":"00000004-0000-4000-8000-0000000000{1}","flags":[{2}]}})",
                           i > 10 ? "," : "", i,
                           i == 10   ? R"("SlowerGameplay_target")" // he meets only his like
                           : i == 11 ? R"("Passive_Heal_target")"   // he meets anybody
                                     : "");
    Files::WriteWhole(_meta.Options.Fixture, R"({"accounts":[)" + accounts + "]}");
    _meta.Start();

    Announce("a");
    Announce("b");
    const auto onlooker = LogIn(42, 4); // he might come too
    std::vector<Player> players;
    for (int i = 10; i < 42; ++i)
        Send(players.emplace_back(LogIn(i, 4)), MatchmakingJoinRequest());

    EXPECT_HAS(players[0].InLobby("squad:create", R"({"capacity":2})"), R"("error":1009)");

    const auto full = AskForBattle("a").Battle.value();
    EXPECT_EQ(full.Players.size(), 30u);
    EXPECT_EQ(full.Players.front().Uuid, players[1].Id());
    EXPECT_TRUE(full.Flags.empty());

    EXPECT_FALSE(AskForBattle("b").Battle);
    Wait(4);
    const auto own = AskForBattle("b").Battle.value();
    EXPECT_EQ(std::pair(own.Players.size(), own.Flags),
              std::pair(1uz, std::vector<std::string>{"SlowerGameplay_target"}));
}

static constexpr const char *Status = "squad:update_player_status", *Ready = R"({"status":"ready"})";

TEST_F(Fleets, ASquadQueuesWhenAllAreReadyAndFightsTogether)
{
    auto ann = LogIn(1), bob = LogIn(2), eve = LogIn(3);
    TeamUp(ann, bob);
    EXPECT_HAS(Send(ann, MatchmakingJoinRequest()), "queues together");
    auto getReady = [&] {
        ann.InLobby(Status, Ready);
        EXPECT_EQ(StatusOf(ann), "not_in_queue");
        bob.InLobby(Status, Ready);
        EXPECT_EQ(StatusOf(ann), "in_queue");
    };

    getReady();
    bob.InLobby(Status, R"({"status":"not_ready"})");
    EXPECT_EQ(ann.Heard("matchmaking:exit"), "{}");
    getReady();
    Wait(31);
    EXPECT_EQ(ann.Heard("matchmaking:exit"), "{}");

    getReady();
    Send(eve, MatchmakingJoinRequest());
    Announce("a");
    Wait(4);
    Announce("b");
    AskForBattle("b");
    Announce("b");
    EXPECT_EQ(ann.Heard("matchmaking:exit"), "{}");

    Send(eve, MatchmakingLeaveRequest());
    getReady();
    Send(eve, MatchmakingJoinRequest());
    Wait(4);
    const auto battle = AskForBattle("a").Battle.value();
    ASSERT_EQ(battle.Players.size(), 2u);
    EXPECT_EQ(battle.Players[1].Squad.value().Capacity, 2);
    EXPECT_EQ(battle.Players[1].Mmr, 180);
    ann.Heard("squad:update");
    AsServer(BattleStartRequest(battle.Uuid, 28));
    EXPECT_EQ(Member(ann.Heard("battle:start"), "battle_uuid"), battle.Uuid);
    EXPECT_EQ(Member(bob.Heard("battle:start"), "addr"), "a:5555");
    EXPECT_FALSE(ann.Heard("squad:update").contains(R"("ready")"));

    // who fights is not away, and stays in his squad
    bob.Line.reset();
    Wait(int(Squads::AwaySeconds) + 5, {"a"});
    AsServer(BattlePlayerFinishRequest(battle.Uuid, bob.Id(), 1, {}));
    EXPECT_HAS(ann.Heard("squad:player_update"), R"("league_points":200)");
}

TEST_F(Fleets, NobodyFightsWithAStrangerInPlaceOfAFriend)
{
    auto ann = LogIn(1), bob = LogIn(2), eva = LogIn(6);
    TeamUp(ann, bob);

    // a change of the squad ends its wait
    ann.InLobby(Status, Ready);
    bob.InLobby(Status, Ready);
    TeamUp(ann, eva);
    ASSERT_EQ(StatusOf(ann), "not_in_queue");

    // and whoever was ready before it isn't any more
    const std::function<void()> changes[] = {
        [&] { eva.InLobby("squad:leave"); },
        [&] { bob.InLobby("squad:update_capacity", R"({"capacity":2})"); },
    };
    for (auto& change : changes)
    {
        ann.InLobby(Status, Ready);
        EXPECT_HAS(ann.Heard("squad:update"), R"("ready")");
        change();
        EXPECT_FALSE(ann.Heard("squad:update").contains(R"("ready")")) << &change - changes;
    }

    // but he stays ready when a friend comes: nothing begins before that one is
    ann.InLobby(Status, Ready);
    TeamUp(ann, eva);
    bob.InLobby(Status, Ready);
    EXPECT_EQ(StatusOf(ann), "not_in_queue");
    eva.InLobby(Status, Ready);
    EXPECT_EQ(StatusOf(ann), "in_queue");
    eva.InLobby("squad:leave");

    // who is cut off is ready again when he comes back
    bob.InLobby(Status, Ready);
    ann.Heard("squad:update");
    bob.Line.reset();
    EXPECT_FALSE(ann.Line->Next().contains(R"("ready")"));
    ann.InLobby(Status, Ready);
    EXPECT_EQ(StatusOf(ann), "not_in_queue");
    Connect(bob);
    EXPECT_EQ(StatusOf(ann), "in_queue");

    // their battle is being formed
    Announce("a");
    Wait(4);
    const auto battle = AskForBattle("a").Battle.value().Uuid;
    ann.Heard("squad:update");
    bob.InLobby("squad:leave");
    EXPECT_HAS(ann.Heard("squad:update"), R"("squad_status":"in_queue")");
    AsServer(BattleStartRequest(battle, 28));
    EXPECT_HAS(ann.Heard("battle:start"), battle);
}

}
