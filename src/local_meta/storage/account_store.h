#pragma once

#include "engine/assets/json.h"
#include "engine/base/event_list.h"
#include "local_meta/account.h"
#include "local_meta/storage/database.h"
#include "net/meta/protocol/league_api.h"

namespace App::LocalMeta
{

// The accounts in the database. None is kept in memory, so a transaction that is undone leaves no trace.
class AccountStore
{
public:
    explicit AccountStore(Database& database) : _database(database) {}

    // before and after; inside the transaction
    Lib::Engine::EventList<const Account&, const Account&> Changed;

    // It gets another public code when its own is taken.
    void Add(Account& account);
    std::optional<Account> Find(Lib::Engine::Guid id);
    // Catches up with the calendar, applies the rule, and stores the account if it differs. An unknown one is refused.
    void Change(Lib::Engine::Guid id, const std::function<void(Account&)>& rule);

    // as it was sent; null at first
    Lib::Engine::JsonValue PrivateMetaDataOf(Lib::Engine::Guid id);
    void SetPrivateMetaData(Lib::Engine::Guid id, const Lib::Engine::JsonValue& data);

    // The best 100, older accounts first among equals, and his own row.
    Models::LeaderboardInfoResult Leaderboard(const Account& viewer, const std::string& ladder);

private:
    void EnterIntoLadders(const Account& account);

    Database& _database;
};

}
