/*
 * Keeps friendships and requests in one table, where a request is a row that isn't accepted yet.
 * Offer inserts it, Accept sets its flag, and Reject or Remove deletes it, and the other side is
 * told through the sockets. A pair should have one row at most, whoever asked, and this rests on
 * the FindLink check before each insert. The lists combine the rows with what _presence shows of
 * the other account.
 */
#include "local_meta/social/friends.h"

#include "engine/base/text.h"
#include "local_meta/refusal.h"
#include "net/meta/protocol/private_message_events.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;
using Lib::Engine::Guid;

namespace
{

// as the screens know them
enum FriendsError : std::uint32_t
{
    UnknownCode = 1001,
    OwnCode = 1002,
    TooManyFriends = 1003,
    TooManyRequests = 1004,
    NoSuchRequest = 1005,
    HisListIsFull = 1006,
    LinkedAlready = 1007,
};

// Counts accepted links in both directions, while the next limit counts only open requests that
// the account has sent.
constexpr int MostFriends = 100;
constexpr int MostRequests = 50;
constexpr std::size_t MostPossible = 10;

}

// its id, who has asked, and whether it is accepted
std::optional<Database::Row> Friends::FindLink(Guid one, Guid other)
{
    // The numbered parameters put each id in both places, so the order of the arguments doesn't
    // matter.
    return _services.Database.First("SELECT id, asker, is_accepted FROM friendships WHERE (asker = ?1 AND asked = ?2) "
                                    "OR (asker = ?2 AND asked = ?1)",
                                    {one.ToString(), other.ToString()});
}

bool Friends::AreFriends(Guid one, Guid other)
{
    const auto link = FindLink(one, other);
    return link && link->Number(2);
}

Models::FriendsInfoResult Friends::View(const std::vector<Database::Row>& links)
{
    Models::FriendsInfoResult view;
    // Each row must hold the link's id first and the other account's id second, as both queries
    // below select them.
    for (auto& link : links)
        view.FriendsData.push_back({link.Text(0), _presence.View(Guid::Parse(link.Text(1)))});
    return view;
}

Models::FriendsInfoResult Friends::ViewFriends(const Account& player)
{
    // The iif picks the side that isn't the player, since he may have asked or been asked.
    return View(_services.Database.Run("SELECT id, iif(asker = ?1, asked, asker) FROM friendships"
                                       " WHERE (asker = ?1 OR asked = ?1) AND is_accepted ORDER BY rowid",
                                       {player.Uuid.ToString()}));
}

Models::FriendsInfoResult Friends::ViewRequests(const Account& player)
{
    // Only requests made to the player; his own open ones aren't listed.
    return View(
        _services.Database.Run("SELECT id, asker FROM friendships WHERE asked = ? AND NOT is_accepted ORDER BY rowid",
                               {player.Uuid.ToString()}));
}

Models::PossibleFriendsInfoResult Friends::ViewPossible(const Account& player)
{
    std::vector<Models::FriendData> possible;
    // Drops the player himself, repeats, and accounts with a friendship or an open request. The
    // size is tested first, so once 10 are found the remaining rows cost no more queries.
    auto consider = [&](const std::vector<Database::Row>& accounts) {
        for (auto& account : accounts)
            if (const auto id = Guid::Parse(account.Text(0));
                possible.size() < MostPossible && id != player.Uuid &&
                std::ranges::count(possible, id, &Models::FriendData::Uuid) == 0 && !FindLink(player.Uuid, id))
                possible.push_back(_presence.View(id));
    };
    // Players from his latest battles come first, and the ladder only fills what is left. The
    // limit of 200 leaves spare rows for those that consider drops.
    consider(_services.Database.Run(
        "SELECT other.account FROM seats own JOIN seats other USING (battle) WHERE own.account = ?"
        " AND (own.squad = '' OR own.squad != other.squad) ORDER BY own.rowid DESC LIMIT 200",
        {player.Uuid.ToString()}));
    // only registered ones are on the overall ladder
    consider(_services.Database.Run("SELECT id FROM ladders JOIN accounts ON number = account_number WHERE name = ''"
                                    " ORDER BY account_number DESC LIMIT 200"));
    return {std::move(possible)};
}

void Friends::CheckRoomForFriend(Guid player, Guid other)
{
    // Open requests don't count here. If both lists are full, the player hears of his own.
    auto isFull = [&](Guid id) {
        return _services.Database
                   .First("SELECT count(*) FROM friendships WHERE (asker = ?1 OR asked = ?1) AND is_accepted",
                          {id.ToString()})
                   ->Number(0) >= MostFriends;
    };
    if (isFull(player))
        throw Refusal("The list of friends is full.", TooManyFriends);
    if (isFull(other))
        throw Refusal("His list of friends is full.", HisListIsFull);
}

Models::OfferFriendshipResult Friends::Offer(const Account& player, std::string code)
{
    auto& database = _services.Database;
    // Spaces around the code and small letters are accepted: ab12 finds AB12.
    const auto found =
        database.First("SELECT id FROM accounts WHERE code = upper(?)", {std::string(Lib::Engine::Trim(code))});
    const auto other = found ? _services.Accounts.Find(Guid::Parse(found->Text(0))) : std::nullopt;
    if (!other || !other->IsRegistered())
        throw Refusal("There is no such code.", UnknownCode);
    if (other->Uuid == player.Uuid)
        throw Refusal("That is the own code.", OwnCode);

    const auto own = player.Uuid.ToString();
    if (const auto link = FindLink(player.Uuid, other->Uuid))
    {
        // His own open request passes this check and gets its old id without a second event, so
        // Offer can be repeated. A request from the other side has to be accepted instead.
        if (link->Text(1) != own || link->Number(2))
            throw Refusal("He is a friend, or has asked first.", LinkedAlready);
        return {Guid::Parse(link->Text(0)), other->Uuid};
    }
    CheckRoomForFriend(player.Uuid, other->Uuid);
    if (database.First("SELECT count(*) FROM friendships WHERE asker = ? AND NOT is_accepted", {own})->Number(0) >=
        MostRequests)
        throw Refusal("Too many requests are open.", TooManyRequests);

    const auto id = Guid::New();
    // The values follow the table's column order: id, asker, asked, is_accepted.
    database.Run("INSERT INTO friendships VALUES (?, ?, ?, 0)", {id.ToString(), own, other->Uuid.ToString()});
    FriendRequestEvent event;
    event.Uuid = id.ToString();
    event.FriendData = _presence.View(player);
    _sockets.Tell(other->Uuid, "friend_request:new", event);
    return {id, other->Uuid};
}

void Friends::Accept(const Account& player, const std::string& request)
{
    // Only the one who was asked can accept, and only once: afterwards the row no longer matches.
    const auto link =
        _services.Database.First("SELECT asker FROM friendships WHERE id = ? AND asked = ? AND NOT is_accepted",
                                 {request, player.Uuid.ToString()});
    if (!link)
        throw Refusal("There is no such request.", NoSuchRequest);
    const auto asker = Guid::Parse(link->Text(0));
    // Checked again, because either list may have filled up since the request was made.
    CheckRoomForFriend(player.Uuid, asker);

    _services.Database.Run("UPDATE friendships SET is_accepted = 1 WHERE id = ?", {request});
    FriendRequestAcceptedEvent event;
    event.Uuid = request;
    event.FriendData = _presence.View(player);
    _sockets.Tell(asker, "friend_request:accepted", event);
}

void Friends::Reject(const Account& player, const std::string& request)
{
    // One statement deletes the row and returns whom to tell. Without a match there is no row, and
    // TellEnd refuses.
    TellEnd(_services.Database.First(
                "DELETE FROM friendships WHERE id = ? AND asked = ? AND NOT is_accepted RETURNING asker",
                {request, player.Uuid.ToString()}),
            request);
}

void Friends::Remove(const Account& player, const std::string& friendship)
{
    // Either side may end a friendship, but an open request isn't touched here.
    TellEnd(_services.Database.First("DELETE FROM friendships WHERE id = ?1 AND ?2 IN (asker, asked) AND is_accepted"
                                     " RETURNING iif(asker = ?2, asked, asker)",
                                     {friendship, player.Uuid.ToString()}),
            friendship);
}

void Friends::TellEnd(const std::optional<Database::Row>& other, const std::string& id)
{
    if (!other)
        throw Refusal("There is no such request or friendship.", NoSuchRequest);
    FriendDeletedEvent event;
    event.Uuid = id;
    _sockets.Tell(Guid::Parse(other->Text(0)), "friend:deleted", event);
}

void Friends::Link(Guid asker, Guid asked, bool areFriends)
{
    // An existing link stays as it is, whatever areFriends says. The limits aren't checked here,
    // and no event is sent.
    if (!FindLink(asker, asked))
        _services.Database.Run("INSERT INTO friendships VALUES (?, ?, ?, ?)",
                               {Guid::New().ToString(), asker.ToString(), asked.ToString(), areFriends});
}

}
