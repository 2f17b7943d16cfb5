/*
 * Runs work in a transaction and holds its follow-up actions back until the commit.
 */
#include "local_meta/services.h"

#include "engine/loop/clock.h"
#include "engine/loop/guard.h"

namespace App::LocalMeta
{

void Services::Transact(const std::function<void()>& work)
{
    // Drops actions left by earlier work that threw.
    _afterCommit.clear();
    Database.Transact(work);
    for (auto& action : std::exchange(_afterCommit, {}))
        Lib::Engine::Guard(nullptr, action);
}

double Uptime() { return Lib::Engine::Clock::UnscaledNow(); }

}
