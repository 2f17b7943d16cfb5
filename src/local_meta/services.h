#pragma once

#include "local_meta/options.h"
#include "local_meta/storage/account_store.h"
#include "local_meta/storage/booked_answers.h"
#include "local_meta/storage/credentials.h"

namespace App::LocalMeta
{

// What the parts of the server share.
class Services
{
public:
    explicit Services(const LocalMeta::Options& options) : Options(options), Database(options.Database) {}

    const LocalMeta::Options Options;
    LocalMeta::Database Database;
    AccountStore Accounts{Database};
    LocalMeta::Credentials Credentials{Database};
    BookedAnswers Answers{Database};

    // One transaction, and then what it has left for after its commit. What lives in memory is not undone with it, so
    // work changes that only when it can no longer refuse.
    void Transact(const std::function<void()>& work);
    // Events go this way: nobody may hear of what could still be undone.
    void AfterCommit(std::function<void()> action) { _afterCommit.push_back(std::move(action)); }

private:
    std::vector<std::function<void()>> _afterCommit;
};

// The clock of time-outs, in seconds. Moving the calendar doesn't touch it.
double Uptime();

}
