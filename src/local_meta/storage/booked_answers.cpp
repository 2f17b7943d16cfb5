/*
 * Stores the answers in a table, one for each pair of account and key, and drops an account's
 * oldest ones as new ones come.
 */
#include "local_meta/storage/booked_answers.h"

namespace App::LocalMeta
{

using Lib::Engine::Guid;

std::optional<BookedAnswers::Answer> BookedAnswers::Find(Guid account, Guid key)
{
    return _database
        .First("SELECT status, body FROM answers WHERE account = ? AND key = ?", {account.ToString(), key.ToString()})
        .transform([](auto&& row) { return Answer{int(row.Number(0)), row.Text(1)}; });
}

void BookedAnswers::Keep(Guid account, Guid key, const Answer& answer)
{
    // The pair is unique in the table, so keeping a second answer under the same key throws and
    // undoes the transaction around it.
    _database.Run("INSERT INTO answers (account, key, status, body) VALUES (?, ?, ?, ?)",
                  {account.ToString(), key.ToString(), answer.Status, answer.Body});
    // LIMIT -1 sets no limit: the newest 100 are skipped and the rest deleted. With the 101st
    // answer, the one with the lowest number goes.
    _database.Run("DELETE FROM answers WHERE number IN"
                  " (SELECT number FROM answers WHERE account = ? ORDER BY number DESC LIMIT -1 OFFSET ?)",
                  {account.ToString(), KeptForEach});
}

}
