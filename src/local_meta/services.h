#pragma once

#include "engine/base/event_list.h"
#include "local_meta/options.h"
#include "local_meta/rules/store.h"
#include "local_meta/storage/account_store.h"
#include "local_meta/storage/credentials.h"
#include "net/meta/protocol/matching_states.h"

namespace App::LocalMeta
{

// What the parts of the server share.
struct Services
{
    explicit Services(const LocalMeta::Options& options) : Options(options), Database(options.Database) {}

    const LocalMeta::Options Options;
    LocalMeta::Database Database;
    AccountStore Accounts{Database};
    LocalMeta::Credentials Credentials{Database};

    // Where an account stands between two battles: without a queue, always ready.
    std::function<Mechanic::Matching::Model::MetaMatchingState(Lib::Engine::Guid)> StateOf = [](Lib::Engine::Guid) {
        return Mechanic::Matching::Model::MetaMatchingState::Ready;
    };

    // raised after the commit
    Lib::Engine::EventList<Lib::Engine::Guid, const WatchedAd&> AdWatched;
};

}
