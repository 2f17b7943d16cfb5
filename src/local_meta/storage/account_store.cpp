/*
 * Keeps each account as one JSON record in a row of the accounts table and parses it anew whenever
 * it is asked for. A change reads the record, catches up, applies the rule and compares the text;
 * only a different text is written, entered into the ladders and announced through Changed. The
 * ladders table repeats the points of registered accounts so that SQL can sort them, while the
 * rows of a leaderboard are built from the records.
 */
#include "local_meta/storage/account_store.h"

#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "local_meta/rules/leagues.h"
#include "net/meta/protocol/record_json.h"

namespace App::LocalMeta
{

using namespace Lib::Engine;
using namespace Api::Protocol::Message::JsonSerializers;

static Account AccountOf(const Database::Row& row) { return ReadRecord<Account>(ParseJson(row.Text(0))); }

void AccountStore::Add(Account& account)
{
    // The new code may be taken as well, so it draws until one is free. The caller's account has
    // the final code afterwards.
    while (_database.First("SELECT 1 FROM accounts WHERE code = ?", {account.PublicCode}))
        account.PublicCode = DrawPublicCode();
    _database.Run("INSERT INTO accounts (id, code, record) VALUES (?, ?, ?)",
                  {account.Uuid.ToString(), account.PublicCode, TextOfRecord(account)});
    // The row has to be there first: the ladder entry takes its account number from it, and
    // without one the SELECT would insert nothing.
    EnterIntoLadders(account);
}

std::optional<Account> AccountStore::Find(Guid id)
{
    return _database.First("SELECT record FROM accounts WHERE id = ?", {id.ToString()}).transform(AccountOf);
}

void AccountStore::Change(Guid id, const std::function<void(Account&)>& rule)
{
    const auto row = _database.First("SELECT record FROM accounts WHERE id = ?", {id.ToString()});
    if (!row)
        throw Refusal("There is no such player.");

    auto account = AccountOf(*row);
    CatchUp(account);
    rule(account);
    // The serialized texts are compared, so a rule that alters nothing writes nothing and raises
    // no event. What CatchUp altered counts as a change too, even if the rule did nothing.
    if (auto text = TextOfRecord(account); text != row->Text(0))
    {
        _database.Run("UPDATE accounts SET record = ? WHERE id = ?", {std::move(text), id.ToString()});
        EnterIntoLadders(account);
        // The rule has worked on the account in place, so the state before it is parsed once more
        // from the row.
        Changed.Raise(AccountOf(*row), account);
    }
}

// The record has the points; this copy of them is there to be sorted.
void AccountStore::EnterIntoLadders(const Account& account)
{
    if (account.IsRegistered())
        for (auto& ladder : ViewLeagues(account))
            _database.Run("INSERT OR REPLACE INTO ladders SELECT ?, number, ? FROM accounts WHERE id = ?",
                          {ladder.PlayerClass, ladder.Points, account.Uuid.ToString()});
}

JsonValue AccountStore::PrivateMetaDataOf(Guid id)
{
    return ParseJson(
        _database.First("SELECT private_metadata FROM accounts WHERE id = ?", {id.ToString()}).value().Text(0));
}

void AccountStore::SetPrivateMetaData(Guid id, const JsonValue& data)
{
    // An equal text matches no row. A transaction that does only this then changes nothing and
    // isn't counted in Commits().
    _database.Run("UPDATE accounts SET private_metadata = ?1 WHERE id = ?2 AND private_metadata != ?1",
                  {WriteJson(data, JsonLayout::Compact), id.ToString()});
}

Models::LeaderboardInfoResult AccountStore::Leaderboard(const Account& viewer, const std::string& ladder)
{
    Models::LeaderboardInfoResult board;
    for (auto& row : _database.Run("SELECT record FROM ladders JOIN accounts ON number = account_number WHERE name = ?"
                                   " ORDER BY points DESC, account_number LIMIT 100",
                                   {ladder}))
        board.Users.push_back(ViewLeaderboardRow(AccountOf(row), ladder, std::int32_t(board.Users.size() + 1)));

    // His place is the number of entries ahead of him plus one, also beyond the best 100. With 50,
    // 40 and 40 points, the younger of the two with 40 has two ahead and is third. The order must
    // stay that of the query above, or his own row would contradict the list.
    const auto ahead = _database.First("SELECT count(*) FROM ladders WHERE name = ?1 AND points >= ?2 AND"
                                       " (points > ?2 OR account_number < (SELECT number FROM accounts WHERE id = ?3))",
                                       {ladder, LadderOf(viewer, ladder).Points, viewer.Uuid.ToString()});
    board.CurrentUser = ViewLeaderboardRow(viewer, ladder, std::int32_t(ahead->Number(0) + 1));
    return board;
}

}
