#include "config/app_settings/build_tag.h"
#include "engine/net/channel_message.h"
#include "tests/meta/services_test.h"
#include "tests/support/meta/texts.h"

namespace Mechanic::Meta::Testing
{

// Alma with her services, and others who speak to the server themselves: a process has one bus and one login.
class CompanyTest : public ServicesTest
{
protected:
    struct Other
    {
        Models::AuthorizationResult Login;
        std::string Code;
        std::unique_ptr<PeerSocket> Line;

        // gives the reply
        JsonValue Push(const std::string& topic, const std::string& event, const std::string& payload = "{}")
        {
            Line->Socket->Send(ChannelMessage{"1", "2", topic, event, ParseJson(payload)}.ToText());
            return Next(ChannelEvents::Reply);
        }

        JsonValue Next(const std::string& event)
        {
            for (;;)
                if (auto message = ChannelMessage::Parse(Line->Next()); message.Event == event)
                    return message.Payload;
        }
    };

    // Of the fixture, Alma (1) and Boris (2) are friends, Cora (3) is not.
    CompanyTest() : ServicesTest(true)
    {
        Restart("tests/meta/friends.json");
        LogIn(Device(1));
        Say("hello");
    }

    static Guid Device(int number) { return Guid::Parse(Format("00000002-0000-4000-8000-00000000000{0}", number)); }

    void Restart(const std::string& fixture)
    {
        _server.Options.Port = _server.Port();
        _server.Options.Fixture = fixture;
        // the regions are being asked for
        for (auto* text : {"public/v1/servers/ failed", "Empty reply", "Connection reset by peer"})
            Allow(text);
        _server.Stop();
        _server.Start();
    }

    Other Arrive(int number)
    {
        Other other{_server.LogIn(Device(number), App::Settings::BuildTag::GetTag()), "", {}};
        other.Code = _server.Ask<Models::AccountInfoResult>(Calls::AccountInfoRequest(), other.Login.Token).PublicCode;
        other.Line = std::make_unique<PeerSocket>(WebSocket::Connect(Format(
            "ws://127.0.0.1:{0}/socket/websocket?token={1}&vsn=2.0.0", _server.Port(), other.Login.SocketToken)));
        for (auto& topic : Texts{"presence:room", "user:" + other.Login.Uuid.ToString(), "squad:lobby"})
            other.Push(topic, ChannelEvents::Join);
        return other;
    }

    // Waits until these are recorded, in this order. Gives all lines since the last wait.
    Texts Await(const Texts& parts)
    {
        RunUntil([&] { return bool(Holds(Host().Lines, parts)); });
        return Settle();
    }

    void Command(std::string_view line) { RunCommand(Services(), line); }

    // Its echo shows that all pushes before it have arrived.
    Texts Say(const std::string& text)
    {
        Command("say " + text);
        return Await({"chat Alma: " + text});
    }

    // A new websocket, as after a look at another app.
    void AwaitWithNewLine(const Texts& parts)
    {
        _player->Channels.WarmUpChannelClient();
        AwaitOverTime(parts);
    }

    void AwaitOverTime(const Texts& parts)
    {
        RunUntil([&] {
            RunFrame(0.001);
            return bool(Holds(Host().Lines, parts));
        });
    }

    // while her line is renewed
    void ExpectNoDuoAfter(const Texts& commands)
    {
        _player->Channels.WarmUpChannelClient();
        for (auto& command : commands)
            Command(command);
        Command("say all joined?");
        AwaitOverTime({"chat Alma: all joined?"});
        EXPECT_FALSE(Holds(Say("and heard"), {"Squad of 2"}));
    }

    std::string Contacts() { return TextOf(*Services().Sockets.FriendsState().Value()); }
};

TEST_F(CompanyTest, FriendshipsBeginAndEndOnBothSides)
{
    auto cora = Arrive(3);
    auto offer = [&] {
        _server.Send(Calls::OfferFriendshipRequest("ALMA2345"), cora.Login.Token);
        Await({"Cora asks Online"});
    };

    offer();
    Do("reject Cora");
    EXPECT_FALSE(Contacts().contains("Cora asks"));

    offer();
    Do("accept Cora");
    EXPECT_TRUE(Contacts().contains("Cora friend Online")) << Contacts();
    EXPECT_EQ(Contacts().find("Cora"), Contacts().rfind("Cora"));
    EXPECT_TRUE(Holds(Do("inspect Cora"), {"message CharacterProfile Cora"}));

    // he has changed nothing, so nothing can have got lost
    Forge("ViewPlayerRequest", 500, "{}");
    const auto lines = Do("inspect Cora");
    EXPECT_TRUE(Holds(lines, {"message FriendsError"}));
    EXPECT_FALSE(Holds(lines, {"host message"}));

    Do("unfriend Cora");
    EXPECT_FALSE(Contacts().contains("Cora friend"));
    EXPECT_TRUE(Holds(Do("befriend " + cora.Code), {"FriendshipInviteSent"}));

    Command("befriend NOBODY22");
    Await({"FriendsError", "FriendsError"});
}

TEST_F(CompanyTest, WhoLeftEarlierStaysAwayAfterAReload)
{
    auto boris = Arrive(2);
    Await({"Boris friend Online"});
    // he is in the snapshot of these
    _player->StartServices();
    Await({"Boris friend Online"});
    Say("back again");

    boris.Line = nullptr;
    Await({"Boris friend Offline"});
    auto cora = Arrive(3);
    Say("anybody?");
    Do("refresh");
    EXPECT_TRUE(Contacts().contains("Boris friend Offline")) << Contacts();
}

TEST_F(CompanyTest, WhoLeftWhileTheLineWasDownIsSeenToBeAway)
{
    auto boris = Arrive(2);
    Await({"Boris friend Online"});
    Restart("tests/meta/friends.json"); // only Alma comes back
    Await({"Boris friend Offline"});
}

TEST_F(CompanyTest, ASquadFormsIsFoundAgainAndShrinks)
{
    auto boris = Arrive(2);
    Command("squad 2");
    Await({"state Squad none", "state Squad of 2 [Alma]", "state Squad of 2 [Alma]"});
    const auto squad = Services().Sockets.SquadState().Value();

    Command("invite Boris");
    const auto invite = WriteJson(*boris.Next("invite:new").Find("invite_uuid"), JsonLayout::Compact);
    boris.Push("squad:lobby", "invite:accept", R"({"invite_uuid":)" + invite + "}");
    Await({"of 2 [Alma, Boris]"});
    EXPECT_EQ(Services().Sockets.SquadState().Value(), squad);

    // it stays in sight
    AwaitWithNewLine({"of 2 [Alma, Boris]"});
    EXPECT_FALSE(Holds(Settle(), {"state Squad none"}));

    // he leaves before she is there again
    _player->Channels.WarmUpChannelClient();
    boris.Push("squad:lobby", "squad:leave");
    AwaitOverTime({"squad left by Boris"});

    // so does she on another device, which this one learns with its next line
    Arrive(1).Push("squad:lobby", "squad:leave");
    AwaitWithNewLine({"state Squad none"});
}

TEST_F(CompanyTest, HerSquadsBattleTakesHerAlong)
{
    Command("squad 2");
    Await({"state Squad of 2 [Alma]"});
    Command("ready");
    AwaitOverTime({"of 2 [Alma] InQueue"});

    const auto& token = LocalMetaServer::ServerToken;
    _server.Send(Calls::ServerStartupRequest("west", App::Settings::BuildTag::GetTag(), "a", "10.0.0.1:7"), token);
    const auto battle =
        _server.Ask<Models::ServerPresenceResult>(Calls::ServerPresenceRequest("a", "10.0.0.1:7"), token).Battle;
    _server.Send(Calls::BattleStartRequest(battle.value().Uuid, 28), token);
    Await({"message Transition 10.0.0.1:7 battle " + battle->Uuid + " capacity 2"});
}

TEST_F(CompanyTest, SheIsBecomingReadyUntilHerSquadShowsItButNotForEver)
{
    const auto isUpdating = [&] { return Services().Sockets.IsUpdatingSquadStatus(); };
    Command("squad 2");
    Await({"state Squad of 2 [Alma]"});
    Command("ready");
    EXPECT_TRUE(isUpdating());
    AwaitOverTime({"of 2 [Alma] InQueue"});
    EXPECT_FALSE(isUpdating());

    // she leaves on another device, which this one isn't told
    auto tablet = Arrive(1);
    tablet.Push("squad:lobby", "squad:leave");
    Command("ready");
    Await({"squad error"});
    EXPECT_FALSE(isUpdating());

    // the server takes it for her new squad there, whose state this one doesn't get
    tablet.Push("squad:lobby", "squad:create", R"({"capacity":3})");
    Command("ready");
    Say("answered");
    EXPECT_TRUE(isUpdating());
    RunFor(Lib::Net::Channel::Outbox::PATIENCE + 0.1);
    EXPECT_FALSE(isUpdating());
}

TEST_F(CompanyTest, ANewcomerWithTheFlagStartsInADuo)
{
    Host().IsTutorialFinished = false;
    Host().Flags.SetFlags(Texts{"TeamMode_FTUE_target"});
    // only the topics are joined anew: an answer about her account would put its own flags back
    AwaitWithNewLine({"state Squad of 2 [Alma]"});
}

TEST_F(CompanyTest, ANewcomersOwnChoiceComesLast)
{
    Host().IsTutorialFinished = false;
    Host().Flags.SetFlags(Texts{"TeamMode_FTUE_target"});
    for (auto* choice : {"squad 3", "squad 1"})
        ExpectNoDuoAfter({choice});
}

// His own squad, which the server names when the lobby is joined anew, doesn't say that he is where he was invited to.
TEST_F(CompanyTest, WhoAcceptsAnInvitationWhileHerLineIsRenewedLeavesHerOwnSquad)
{
    auto boris = Arrive(2);
    Command("squad 3");
    Await({"state Squad of 3 [Alma]"});
    boris.Push("squad:lobby", "invite:create",
               Format(R"({{"account_uuid":"{0}"}})", Lib::Net::Http::TokenData::Instance()->UserId));
    Await({"invite from Boris"});
    _player->Channels.WarmUpChannelClient();
    Command("follow");
    AwaitOverTime({"of 2 [Boris, Alma]"});
}

TEST_F(CompanyTest, WhatSheDoesArrivesOnceWhileHerLineIsRenewed)
{
    Texts heard;
    for (bool hasLeft : {true, false}) // and its answer is lost
        for (auto& [wish, outcome] : std::initializer_list<std::pair<const char*, const char*>>{
                 {"say anybody?", "chat Alma: anybody?"},
                 {"squad 2", "Squad of 2 [Alma]"},
                 {"squad 3", "Squad of 3 [Alma]"},
                 {"squad 1", "Squad none"},
             })
        {
            if (hasLeft)
                Command(wish);
            _player->Channels.WarmUpChannelClient();
            if (!hasLeft)
                Command(wish);
            AwaitOverTime({outcome});
            std::ranges::move(Say("next"), std::back_inserter(heard));
        }
    EXPECT_EQ(std::ranges::count(heard, "chat Alma: anybody?"), 2);
    EXPECT_FALSE(Holds(heard, {"squad error"}));
}

TEST_F(CompanyTest, WhoGoesAloneNoLongerWaitsForASquad)
{
    for (auto* change : {"queue", "squad 1"})
        ExpectNoDuoAfter({"squad 2", change});
}

TEST_F(CompanyTest, WhatWasPushedWhileNobodyListenedIsAskedFor)
{
    auto cora = Arrive(3);
    _server.Send(Calls::OfferFriendshipRequest("ALMA2345"), cora.Login.Token);
    Await({"Cora asks"});
    Forge("FriendsIncomingRequests", 200, R"({"result":{"friends":[]}})");
    Do("refresh");
    EXPECT_FALSE(Contacts().contains("Cora"));

    RunFor(App::Client::Meta::WebSocketsFacade::FRESH_SECONDS);
    AwaitWithNewLine({"Cora asks"});
}

// The server says the same after a battle and after a wait for one.
TEST_F(CompanyTest, WhatABattleBringsThatEndsWithoutHerIsAskedFor)
{
    Command("queue");
    Await({"state Matching WaitingForBattle"});
    Command("leave");
    Await({"request LeagueInfoRequest"});
}

TEST_F(CompanyTest, TheChatStaysOnTheLastNewRegion)
{
    Subject<std::string> region;
    Chat::ChatManager chat(_player->Channels.Client(), region);
    for (auto* name : {"", "a", "b", "a"})
        region.Push(name);
    EXPECT_TRUE(chat.IsSameRegionAsChannel("b"));
}

TEST(SquadMerge, TheLastMemberTakesALeaversPlace)
{
    const struct
    {
        std::string_view Before, Told, After, Leavers;
    } cases[] = {
        {"ABDE", "ABC", "ABC", "ED"},
        {"DAB", "AB", "BA", "D"},
        {"AB", "BA", "AB", ""},
        {"A", "B", "B", "A"},
    };
    auto modelOf = [](std::string_view names) {
        Models::SquadSessionModel model;
        for (char name : names)
            model.Members.emplace_back().Uuid.Digits[0] = name;
        return model;
    };
    auto namesOf = [](auto members) {
        std::string names;
        for (auto& member : members)
            names += char(member.Uuid.Digits[0]);
        return names;
    };
    for (auto& c : cases)
    {
        auto squad = States::ToMetaModel(modelOf(c.Before));
        EXPECT_EQ(namesOf(Squads::Impl::Client::MergeSquad(squad, modelOf(c.Told))), c.Leavers);
        EXPECT_EQ(namesOf(squad.Members), c.After);
    }
}

}
