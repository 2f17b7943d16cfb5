#include "tests/programs/player/squad_short_cuts.h"

#include "app/client/client_app.h"
#include "meta/chat/chat_manager.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/friends_state.h"
#include "meta/states/squad_state.h"
#include "screens/meta_access.h"
#include "tests/programs/player/other_device.h"

namespace Walks
{

using namespace App::Client::Meta;
using States::FriendsState;

constexpr double patience = 120; // seconds: the other one may still be starting

Action InviteFriend(Words& words)
{
    return [name = std::string(words.Word("a name"))](Player& player) {
        player.WaitUntil(patience, [&] {
            for (auto& contact : Views::StateOf<FriendsState>().Value()->Contacts)
                if (contact.Name == name && contact.Status == Mechanic::Friends::Model::PlayerStatus::Online)
                {
                    Views::PublishMessage<Mechanic::Squads::Impl::Messages::CreateSquadInviteCommand>(
                        {contact.PlayerId});
                    return "";
                }
            return "no such friend is online";
        });
    };
}

Action Chatter(Words& words)
{
    return [count = words.Number("a count", 1, 1000)](Player&) {
        for (int line = 1; line <= count; ++line)
            Views::PublishMessage<Mechanic::Chat::ChatSendCommand>({Lib::Engine::Format("line {0}", line)});
    };
}

// -- what the client and the server hold

// Where he is said to be changes with the way the news came: one who is ready is online.
static std::map<std::string, std::string> Describe(const std::vector<FriendsState::PlayerContact>& contacts)
{
    using Mechanic::Friends::Model::PlayerStatus;
    std::map<std::string, std::string> texts;
    for (auto& contact : contacts)
    {
        const auto status =
            contact.EnsuredStatus() == PlayerStatus::Ready ? PlayerStatus::Online : contact.EnsuredStatus();
        if (contact.ContactType != FriendsState::ContactType::Possible)
            texts[contact.Name + " " + contact.RequestId] = Lib::Engine::Format(
                "{0} {1} {2} {3}", contact.PlayerId.ToString(), contact.LeaguePoints, contact.ContactType, status);
    }
    return texts;
}

static Obstacle UnlessContactsAgree(const OtherDevice& device)
{
    std::vector<FriendsState::PlayerContact> contacts;
    const auto add = [&](const Mechanic::Meta::Models::FriendsInfoResult& list, FriendsState::ContactType type) {
        for (auto& info : list.FriendsData)
            contacts.push_back(FriendsState::PlayerContact::FromFriendInfo(info, type));
    };
    add(device.Ask<Mechanic::Meta::Models::FriendsInfoResult>(Mechanic::Meta::Calls::FriendsInfoRequest()),
        FriendsState::ContactType::Friend);
    add(device.Ask<Mechanic::Meta::Models::FriendsInfoResult>(Mechanic::Meta::Calls::FriendsIncomingRequests()),
        FriendsState::ContactType::Request);

    const auto held = Describe(contacts), seen = Describe(Views::StateOf<FriendsState>().Value()->Contacts);
    for (auto& [name, contact] : held)
        if (const auto own = seen.find(name); own == seen.end() || own->second != contact)
            return Lib::Engine::Format("the server holds {0} as \"{1}\", the client as \"{2}\"", name, contact,
                                       own == seen.end() ? "" : own->second);
    return held.size() == seen.size() ? "" : "the client holds contacts that the server doesn't have";
}

static std::string Describe(const States::SquadState& squad)
{
    std::set<std::string> members;
    for (auto& member : squad.Members)
        members.insert(Lib::Engine::Format(" {0} {1}", member.Uuid.ToString(), member.StatusInSquad));
    auto text = Lib::Engine::Format("{0} of {1}:", squad.SquadStatus, squad.Capacity);
    for (auto& member : members)
        text += member;
    return text;
}

static Obstacle UnlessSquadsAgree(Player& player)
{
    const auto own = App::Client::ClientApp::Instance().ProfileGuid().ToString();
    const auto answer =
        PostToMetaServer(player, "internal/v1/test/squad", Lib::Engine::Format(R"({{"player_uuid":"{0}"}})", own));
    const auto parsed = Lib::Engine::ParseJson(answer.Body);
    auto* squad = parsed.Find("result");
    const auto held =
        squad && squad->Find("squad_uuid")
            ? Describe(States::ToMetaModel(
                  Api::Protocol::Message::JsonSerializers::ReadRecord<Mechanic::Meta::Models::SquadSessionModel>(
                      *squad)))
            : "";
    const auto state = Views::StateOf<States::SquadState>().Value();
    const auto seen = state ? Describe(*state) : "";
    return held == seen ? "" : Lib::Engine::Format("the server's squad is \"{0}\", the client's \"{1}\"", held, seen);
}

Action ExpectContacts()
{
    return [](Player& player) {
        const OtherDevice device(player);
        player.WaitUntil(agreementLimit, [&] { return UnlessContactsAgree(device); });
    };
}

Action ExpectSquad()
{
    return [](Player& player) { player.WaitUntil(agreementLimit, [&] { return UnlessSquadsAgree(player); }); };
}

}
