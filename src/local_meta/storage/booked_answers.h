#pragma once

#include "engine/base/guid.h"
#include "local_meta/storage/database.h"

namespace App::LocalMeta
{

// What the accounts' last changes were answered, each under the key that its request brought along. Who sends it again,
// because the answer was lost, gets the first answer, and nothing is booked twice. A refusal has changed nothing and
// isn't kept.
class BookedAnswers
{
public:
    static constexpr std::int64_t KeptForEach = 100;

    struct Answer
    {
        int Status = 200;
        std::string Body;
    };

    explicit BookedAnswers(Database& database) : _database(database) {}

    std::optional<Answer> Find(Lib::Engine::Guid account, Lib::Engine::Guid key);
    // in the transaction that books the change
    void Keep(Lib::Engine::Guid account, Lib::Engine::Guid key, const Answer& answer);

private:
    Database& _database;
};

}
