#include "local_meta/routes/routes.h"

#include "local_meta/refusal.h"
#include "local_meta/social/squads.h"

namespace App::LocalMeta
{

using namespace Calls;

void AddQueueRoutes(Router& router, Queue& queue, Battles& battles, Squads& squads)
{
    router.Add(MatchmakingStatusRequest(), [&](Call& call, auto&) { return battles.StatusOf(call.Player->Uuid); });

    router.Add(MatchmakingJoinRequest(), [&](Call& call, auto&) {
        const auto state = battles.StateOf(call.Player->Uuid);
        if (state == Battles::State::InBattle)
            throw Refusal("He is in a battle.");
        if (squads.FindOf(call.Player->Uuid))
            throw Refusal("A squad queues together.", InAnotherSquad);
        if (state == Battles::State::Ready)
            queue.Add(Ticket::For(*call.Player));
    });

    router.Add(MatchmakingLeaveRequest(), [&](Call& call, auto&) {
        const auto id = call.Player->Uuid;
        if (battles.StateOf(id) != Battles::State::Ready && !queue.Has(id))
            throw Refusal("He has a battle.");
        if (squads.FindOf(id))
            squads.SetReady(id, false);
        else
            queue.Remove(id);
    });
}

}
