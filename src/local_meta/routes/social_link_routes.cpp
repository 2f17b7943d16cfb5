/*
 * Ties a player account to an identity at a sign-in service, so that the GUID stored with the link
 * logs in as that account. Link stores the link or, when the identity already belongs to another
 * account, books a row in link_conflicts and answers with both accounts. Resolve then accepts a
 * choice between the two only while such a row exists. Both build their answers with Summarize and
 * go through ServiceForTests, which refuses them unless the server runs for tests.
 */
#include "local_meta/routes/routes.h"

#include "core/basis/string_enum.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "net/meta/protocol/social_link_api.h"

namespace App::LocalMeta
{

using namespace Calls;
using Lib::Engine::Guid;
using Mechanic::SocialLogin::Impl::Client::AccountProgressInfo;
using Mechanic::SocialLogin::Model::SocialService;

// No outside service can be asked here whose token it is. Tests take its text for the identity.
static std::string ServiceForTests(const Services& services, SocialService service)
{
    const auto name = Lib::Basis::StringEnum::GetStringValue(service);
    // A service without a text is refused just like None. The text that is returned is the key
    // under which social_links and link_conflicts hold the service.
    if (!services.Options.IsTesting || !name || service == SocialService::None)
        throw Refusal("This server can't verify the link.");
    return *name;
}

// It holds the GUIDs that log in as this account: only for somebody who has proved one of its identities.
static AccountProgressInfo Summarize(Services& services, const Account& account)
{
    const auto worn = ViewEquipment(account);
    auto& overall = LadderOf(account, OverallLadder);

    AccountProgressInfo info;
    info.AccountId = account.Uuid.ToString();
    info.Name = account.Profile.value().Name;
    info.Class = worn.Class ? worn.Class->ConfigMetaId : "";
    for (auto& item : {worn.HeadItem, worn.BodyItem, worn.LegsItem})
        if (item)
            info.EquippedItems.Add(Lib::Basis::StringEnum::GetStringValue(item->Slot).value(), item->ConfigMetaId);
    info.LeaguePoints = overall.Points;
    info.LeaguePointsMax = overall.MaxPoints;
    info.SoftCurrency = account.Soft;
    info.HardCurrency = account.Hard;
    info.BattlesPlayed = account.BattlesPlayed;
    // The later of the two times, so an account that hasn't logged in since it was made shows its
    // creation: created at 1000 with a last login of 0 gives 1000.
    info.LastTimeActivity = TimeText(std::max(account.LastLoginAt, account.CreatedAt));
    // The order by rowid keeps the list stable from one answer to the next.
    for (auto& link : services.Database.Run("SELECT service, guid FROM social_links WHERE account = ? ORDER BY rowid",
                                            {info.AccountId}))
        info.SocialLinks.Add(link.Text(0), link.Text(1));
    return info;
}

// Takes a row whose first column is the account's GUID as text; the queries in Link and Resolve
// select just that column.
static AccountProgressInfo Summarize(Services& services, const Database::Row& account)
{
    return Summarize(services, services.Accounts.Find(Guid::Parse(account.Text(0))).value());
}

static void StoreLink(Services& services, const Account& account, const std::string& service,
                      const std::string& identityHash, Guid socialGuid)
{
    // A GUID that is already known belongs to this account by now: Link has refused those of
    // others, and LinkToSignIn brings a fresh one. So it is added just once, however often the
    // same link is stored.
    if (!services.Credentials.AccountOfDevice(socialGuid))
        services.Credentials.AddDevice(socialGuid, account.Uuid);
    // REPLACE lets a new link take the place of a row with the same unique key instead of failing
    // on it.
    services.Database.Run("INSERT OR REPLACE INTO social_links VALUES (?, ?, ?, ?)",
                          {account.Uuid.ToString(), service, identityHash, socialGuid.ToString()});
}

void LinkToSignIn(Services& services, const Account& account, const std::string& identity)
{
    // The identity is hashed as Link hashes a token, so a later request for this service whose
    // token is the same text finds this account as the owner.
    StoreLink(services, account, Lib::Basis::ToValueString(SocialService::Google), HashOf(identity), Guid::New());
}

static Models::AccountsProgressResult Link(Services& services, const Account& account, const SocialLinkRequest& request)
{
    auto& database = services.Database;
    const auto service = ServiceForTests(services, request.Service);
    const auto id = account.Uuid.ToString(), identity = HashOf(request.Token);

    // Only the hash of the identity is stored, so the lookup has to compare hashes as well.
    const auto owner =
        database.First("SELECT account FROM social_links WHERE service = ? AND identity_hash = ?", {service, identity});
    // The identity is another account's: nothing is linked, and the row written here is what later
    // permits Resolve to show either side. When the owner is this same account, the code goes on
    // and stores the link again, perhaps with another GUID.
    if (owner && owner->Text(0) != id)
    {
        database.Run("INSERT OR REPLACE INTO link_conflicts VALUES (?, ?, ?)", {id, service, owner->Text(0)});
        return {Summarize(services, account), Summarize(services, *owner)};
    }

    // A GUID logs in as one account, so one that is known for a different account can't be linked
    // here. One that this account already uses is accepted.
    const auto known = services.Credentials.AccountOfDevice(request.SocialGuid);
    if (request.Token.empty() || request.SocialGuid.IsZero() || (known && known != account.Uuid))
        throw Refusal("The link isn't valid.");
    StoreLink(services, account, service, identity, request.SocialGuid);
    // The second summary stays empty when there is no conflict.
    return {Summarize(services, account), {}};
}

// Nothing moves: a client that chooses the other account logs in with that one's GUID.
static AccountProgressInfo Resolve(Services& services, const Account& account,
                                   const SocialLinkResolveConflictRequest& request)
{
    const auto id = account.Uuid.ToString();
    // The account asking must be the one that met the conflict, for the same service. The row
    // isn't removed by the choice, so a repeated request gets the same kind of answer.
    const auto other = services.Database.First("SELECT other FROM link_conflicts WHERE account = ? AND service = ?",
                                               {id, ServiceForTests(services, request.Service)});
    if (other && request.ConfirmedAccount == id)
        return Summarize(services, account);
    if (other && request.ConfirmedAccount == other->Text(0))
        return Summarize(services, *other);
    throw Refusal("There is no such account to choose.");
}

void AddSocialLinkRoutes(Router& router, Services& services)
{
    // Both handlers dereference call.Player, so these requests must have paths that carry a
    // player's token; under "public/" and "internal/" it would be null.
    router.Add(SocialLinkRequest(), [&](Call& call, auto& request) { return Link(services, *call.Player, request); });
    router.Add(SocialLinkResolveConflictRequest(),
               [&](Call& call, auto& request) { return Resolve(services, *call.Player, request); });
}

}
