#include "tests/local_meta/players_test.h"

namespace App::LocalMeta
{

using Social = PlayersTest;

TEST_F(Social, ASocketNeedsItsTokenAndATopicItsRight)
{
    auto ann = LogIn(1), bob = LogIn(2), eve = LogIn(3);
    for (auto& token : {std::string(), ann.Login.Token, std::string(LocalMetaServer::ServerToken)})
    {
        const auto line = Open(token);
        RunUntil([&] { return line->End.has_value(); });
    }

    const auto squad = TeamUp(ann, bob);
    for (auto topic : {"user:" + ann.Id(), squad, std::string("chat:region:far"), std::string("presence:rooms"),
                       std::string("other")})
        EXPECT_HAS(eve.Join(topic), "error {");
    EXPECT_HAS(eve.Push("chat:region:local", "send_message", R"({"text":"not joined"})"), "error {");

    bob.InLobby("squad:leave");
    bob.Heard("squad:update");
    ann.InLobby("squad:update_capacity", R"({"capacity":3})");
    EXPECT_HAS(ann.Heard("squad:update"), R"("capacity":3)");
    EXPECT_EQ(bob.Heard("squad:update"), "");
}

TEST_F(Social, AnAccountsOldestSocketMakesRoomForOneTooMany)
{
    auto ann = LogIn(1);
    std::vector<std::unique_ptr<PeerSocket>> further;
    for (int i = 0; i < Sockets::MostOfOneAccount; ++i)
        further.push_back(Open(ann.Login.SocketToken));
    RunUntil([&] { return ann.Line->End.has_value(); });
    EXPECT_FALSE(further.front()->End);
}

TEST_F(Social, EachChangeOfAFriendshipReachesTheOtherSide)
{
    auto ann = LogIn(1), bob = LogIn(2), eve = LogIn(3);
    auto offer = [&](Player& from, const std::string& code) { return Send(from, OfferFriendshipRequest(code)); };
    EXPECT_HAS(offer(ann, "NOBODY"), R"("error":1001)");
    EXPECT_HAS(offer(ann, CodeOf(ann)), R"("error":1002)");
    EXPECT_HAS(offer(ann, CodeOf(bob)), R"("error":1007)");
    EXPECT_EQ(
        _meta.Ask<PossibleFriendsInfoResult>(PossibleFriendsInfoRequest(), ann.Login.Token).PossibleFriendsData.size(),
        2u);

    const auto request = Member(offer(ann, CodeOf(eve)), "friend_request_uuid");
    EXPECT_EQ(Member(eve.Heard("friend_request:new"), "uuid"), request);
    EXPECT_HAS(offer(ann, CodeOf(eve)), request);
    EXPECT_EQ(eve.Heard("friend_request:new"), "");
    EXPECT_HAS(offer(eve, CodeOf(ann)), R"("error":1007)");
    for (auto* other : {&ann, &bob})
    {
        EXPECT_HAS(Send(*other, AcceptFriendRequest(request)), R"("error":1005)");
        EXPECT_HAS(Send(*other, RejectFriendRequest(request)), R"("error":1005)");
    }

    EXPECT_HAS(Send(eve, FriendsIncomingRequests()), request);
    Send(eve, AcceptFriendRequest(request));
    EXPECT_HAS(ann.Heard("friend_request:accepted"), "Cora");
    EXPECT_HAS(Send(eve, FriendsInfoRequest()), R"("status":"online")");
    EXPECT_HAS(Send(bob, RemoveFriendRequest(request)), R"("error":1005)");
    Send(eve, RemoveFriendRequest(request));
    EXPECT_HAS(ann.Heard("friend:deleted"), request);
}

TEST_F(Social, ListsOfFriendsAndRequestsAreBounded)
{
    _meta.Options.Fixture = "tests/meta/crowd.json";
    _meta.Start();
    auto star = LogIn(3);
    for (int i = 1; i <= 50; ++i)
        Send(star, OfferFriendshipRequest(CodeOf(LogIn(i, 3))));
    auto last = LogIn(120, 3), early = LogIn(119, 3);
    EXPECT_HAS(Send(star, OfferFriendshipRequest(CodeOf(last))), R"("error":1004)");

    auto rival = LogIn(4);
    auto ask = [&](const Player& fan) { return Send(fan, OfferFriendshipRequest(CodeOf(rival))); };
    const auto waiting = Member(ask(early), "friend_request_uuid");
    for (int i = 1; i <= 100; ++i)
        Send(rival, AcceptFriendRequest(Member(ask(LogIn(i, 3)), "friend_request_uuid")));
    EXPECT_HAS(ask(last), R"("error":1006)");
    EXPECT_HAS(Send(rival, AcceptFriendRequest(waiting)), R"("error":1003)");
}

TEST_F(Social, InvitationsMakeAndWidenSquads)
{
    auto ann = LogIn(1), bob = LogIn(2), eve = LogIn(3), dan = LogIn(4);
    EXPECT_HAS(Invite(ann, eve), R"("error":1010)");
    for (auto* other : {&eve, &dan})
        Send(*other,
             AcceptFriendRequest(Member(Send(ann, OfferFriendshipRequest(CodeOf(*other))), "friend_request_uuid")));
    EXPECT_HAS(ann.InLobby("squad:leave"), R"("error":1002)");
    EXPECT_HAS(ann.InLobby("squad:create", R"({"capacity":4})"), R"("error":1008)");

    Invite(ann, bob);
    EXPECT_HAS(Invite(ann, bob), R"("error":1005)");
    const auto invitation = Naming(Member(bob.Heard("invite:new"), "invite_uuid"));
    EXPECT_HAS(eve.InLobby("invite:accept", invitation), R"("error":1001)");
    Wait(61);
    EXPECT_EQ(bob.Heard("invite:expired"), invitation);
    EXPECT_HAS(bob.InLobby("invite:accept", invitation), R"("error":1001)");

    _meta.LogIn(Guid::Parse("00000002-0000-4000-8000-000000000004"), "v0");
    EXPECT_HAS(Invite(ann, dan), R"("error":1004)");
    dan = LogIn(4);

    TeamUp(ann, bob);
    EXPECT_HAS(ann.Heard("squad:new"), R"("capacity":2)");
    EXPECT_HAS(Invite(eve, ann), R"("error":1003)");
    Invite(ann, dan);
    const auto topic = TeamUp(ann, eve);
    EXPECT_HAS(bob.Heard("squad:update"), R"("capacity":3)");
    EXPECT_HAS(dan.InLobby("invite:accept", Naming(Member(dan.InLobby("invite:list"), "invite_uuid"))),
               R"("error":1000)");
    EXPECT_HAS(bob.InLobby("squad:update_capacity", R"({"capacity":2})"), R"("error":1007)");

    // Eve doesn't come back
    _meta.Start();
    Connect(ann);
    Connect(bob);
    Wait(118);
    EXPECT_HAS(ann.Join(topic), eve.Id());
    Wait(4);
    EXPECT_FALSE(ann.Join(topic).contains(eve.Id()));
    EXPECT_HAS(bob.Join("squad:lobby"), topic.substr(6));
}

TEST_F(Social, WhoIsAloneInHisSquadGoesOnIntoAnother)
{
    auto ann = LogIn(1), bob = LogIn(2);
    for (auto* player : {&ann, &bob})
        player->InLobby("squad:create", R"({"capacity":2})");
    ann.Join("presence:room");
    Invite(ann, bob);
    Invite(bob, ann);
    const auto toBob = Naming(Member(bob.Heard("invite:new"), "invite_uuid")),
               toAnn = Naming(Member(ann.Heard("invite:new"), "invite_uuid"));
    EXPECT_EQ(ann.Heard("squad:participation_status"), "");
    EXPECT_HAS(bob.InLobby("invite:accept", toBob), ann.Id());
    EXPECT_HAS(ann.Heard("squad:participation_status"), "true");
    EXPECT_HAS(ann.InLobby("invite:accept", toAnn), bob.Id()); // they are together already

    // but not who has company by now
    auto eva = LogIn(6);
    EXPECT_HAS(Invite(eva, bob), R"("error":1003)");

    ann.InLobby("squad:leave");
    EXPECT_FALSE(ann.Heard("squad:participation_status").contains("true"));
    EXPECT_HAS(Invite(eva, bob), "ok");
}

TEST_F(Social, PresenceAndChatReachAll)
{
    _meta.Options.IsTesting = false;
    _meta.Start();
    auto ann = LogIn(1);
    ann.Join("presence:room");
    EXPECT_HAS(ann.Heard("presence_state"), ann.Id());
    auto bob = LogIn(2);
    EXPECT_HAS(ann.Heard("presence_diff"), R"("joins":{"uuids":[")" + bob.Id());
    Send(bob, MatchmakingJoinRequest());
    EXPECT_HAS(ann.Heard("matchmaking:status_update"), "in_queue");
    bob.InLobby("squad:create", R"({"capacity":2})");
    EXPECT_HAS(ann.Heard("matchmaking:status_update"), "ready");

    const std::string room = "chat:region:local";
    auto say = [&](const std::string& text) { return ann.Push(room, "send_message", R"({"text":")" + text + "\"}"); };
    ann.Join(room);
    for (auto& text : {std::string(), std::string(201, 'a'), std::string("a\\nb")})
        EXPECT_HAS(say(text), "error {");
    for (int i = 0; i <= 50; ++i)
    {
        EXPECT_HAS(say(std::to_string(i)), "ok");
        if (i % 5 != 4)
            continue;
        EXPECT_HAS(say("more"), "error {") << "he writes too fast";
        Wait(10);
    }
    EXPECT_HAS(ann.Heard("new_message"), R"("text":"50")");
    EXPECT_EQ(Member(bob.Join(room), "text"), "1");

    bob.Line.reset();
    EXPECT_HAS(ann.Line->Next(), R"("leaves":{"uuids":[")" + bob.Id());
}

}
