#pragma once

#include "engine/loop/waits.h"

#include <atomic>
#include <vector>

namespace Lib::Engine
{

// The waits that one step of the loop looks at, in the order in which they began. A plain scan: a thousand
// of them cost microseconds, so timers need no better order.
class WaitList
{
public:
    // Goes on with all whose time has come. Waits that begin meanwhile are left for the next run.
    void Run();

    // of the waits that have not ended
    int Count() const;

private:
    friend class Waiter;

    // Says without touching the routine whether there is anything to do.
    struct Entry
    {
        Waiter* Routine; // none: the wait has ended
        std::int64_t FirstFrame;
        std::int64_t Due;
        bool IsRealTime;
        bool HasToken;
    };

    std::vector<Entry> _entries;
};

// Waits of fibers, waits of tasks, and those of both for the end of the frame.
extern WaitList fiberWaits;
extern WaitList taskWaits;
extern WaitList endOfFrameWaits;

}
