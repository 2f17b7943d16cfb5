/*
 * Counts admitted and refused log lines in one static window that all callers share. A fiber
 * closes the window after sixty real seconds, and the next question then resets the counts and
 * starts another.
 */
#include "net/battle/transport/peer_log.h"

#include "engine/loop/fiber.h"

#include <unordered_map>

namespace Lib::Net
{

using namespace Engine;

namespace
{

struct Minute
{
    FiberHandle Timer;
    std::unordered_map<Guid, int> LinesByPlayer;
    int Lines = 0;
    std::int64_t LeftOut = 0;
};

Fiber Pass(Minute& minute)
{
    co_await RealSeconds(60);
    if (minute.LeftOut > 0)
        EngineLog::Warning("[Server] {0} more lines about peers were left out in the last minute.", minute.LeftOut);
}

Minute& CurrentMinute()
{
    static Minute minute;
    if (!minute.Timer.IsRunning())
    {
        minute = {};
        minute.Timer = StartFiber(ProcessHost(), Pass(minute));
    }
    return minute;
}

}

bool PeerLog::Admits(const Guid& player)
{
    Minute& minute = CurrentMinute();
    // The total is tested first: once 200 lines are through, no new id enters the map. A player's
    // sixth line is refused.
    if (minute.Lines < LinesInAll && (player.IsZero() || minute.LinesByPlayer[player] < LinesPerPeer))
    {
        ++minute.Lines;
        ++minute.LinesByPlayer[player];
        return true;
    }
    ++minute.LeftOut;
    return false;
}

}
