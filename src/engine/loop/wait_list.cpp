/*
 * Parks routines until a frame, a time, a cancelled token or a condition lets them go on.
 * BeginWait turns a wait into an entry of one list, and Run scans that list and calls Advance on
 * the routines whose entry is due. Entry and routine refer to each other, by Routine one way and
 * by _place the other, so code that moves an entry must update _place as well.
 */
#include "engine/loop/wait_list.h"

#include "engine/base/numbers.h"
#include "engine/base/process.h"
#include "engine/loop/frame_clock.h"

#include <algorithm>
#include <cassert>
#include <limits>

namespace Lib::Engine
{

// Never destroyed: objects with static lifetime may hold routines that wait.
[[clang::no_destroy]] constinit WaitList fiberWaits;
[[clang::no_destroy]] constinit WaitList taskWaits;
[[clang::no_destroy]] constinit WaitList endOfFrameWaits;

namespace
{

// Negative seconds count as 0, and a sum that would overflow stops at the largest value: with now
// at 100, -1 seconds gives 100.
std::int64_t After(std::int64_t now, double seconds)
{
    auto wait = std::max<std::int64_t>(0, ToNanoseconds(seconds));
    return wait < std::numeric_limits<std::int64_t>::max() - now ? now + wait
                                                                 : std::numeric_limits<std::int64_t>::max();
}

}

bool Waiter::BeginWait(Wait& wait)
{
    assert(IsMainThread());
    // A stopped routine is suspended without an entry, so no Run resumes it.
    if (_isStopped)
        return true;

    auto& clock = CurrentFrameClock();
    WaitList::Entry entry{this, clock.Frame + 1, 0, false, wait._token.CanBeCancelled()};
    auto* list = &_steps;

    switch (wait._kind)
    {
    case Wait::Kind::Frames:
        // Frames(3) begun in frame 10 is due in frame 13. Counts below 1 are raised to 1.
        entry.FirstFrame = clock.Frame + std::max<std::int64_t>(1, TruncTo<std::int64_t>(wait._amount));
        break;
    case Wait::Kind::GameTime:
        entry.Due = After(clock.Now(), wait._amount);
        break;
    case Wait::Kind::RealTime:
        entry.Due = After(clock.UnscaledNow, wait._amount);
        entry.IsRealTime = true;
        break;
    case Wait::Kind::EndOfFrame:
        list = &endOfFrameWaits;
        entry.FirstFrame = clock.Frame;
        break;
    case Wait::Kind::Condition:
        if (wait.IsMet())
            return _isStopped; // the condition itself may have stopped the routine
        break;
    }

    _wait = &wait;
    _list = list;
    _place = list->_entries.size();
    list->_entries.push_back(entry);
    return true;
}

void Waiter::EndWait()
{
    // The slot is emptied, not erased: erasing would shift the entries behind it, whose routines
    // know them by index, perhaps in the middle of a Run.
    if (_list != nullptr)
        _list->_entries[_place].Routine = nullptr;
    _list = nullptr;
    _wait = nullptr;
}

int WaitList::Count() const
{
    return static_cast<int>(std::ranges::count_if(_entries, [](auto& entry) { return entry.Routine != nullptr; }));
}

void WaitList::Run()
{
    auto& clock = CurrentFrameClock();
    auto now = clock.Now();
    auto realNow = clock.UnscaledNow;

    // Ended waits leave gaps, which close here. A routine that goes on may add entries and end others, so
    // each entry is read again after every call.
    auto count = _entries.size();
    std::size_t kept = 0;
    for (std::size_t i = 0; i < count; i++)
    {
        auto& entry = _entries[i];
        if (entry.Routine == nullptr)
            continue;

        // Both limits must be reached. Timed waits keep FirstFrame at the next frame, so even 0
        // seconds never ends in the frame where it began.
        bool isDue = clock.Frame >= entry.FirstFrame && (entry.IsRealTime ? realNow : now) >= entry.Due;
        if (isDue || (entry.HasToken && entry.Routine->IsWaitCancelled()))
            entry.Routine->Advance();

        if (_entries[i].Routine != nullptr)
        {
            // kept never exceeds i, so this overwrites no entry that is still to be read.
            _entries[i].Routine->_place = kept;
            _entries[kept++] = _entries[i];
        }
    }

    // Entries added during the scan are only moved down, not tested, so a routine that waits again
    // is not advanced twice in one run.
    for (auto i = count; i < _entries.size(); i++)
    {
        if (_entries[i].Routine == nullptr)
            continue;
        _entries[i].Routine->_place = kept;
        _entries[kept++] = _entries[i];
    }
    _entries.resize(kept);
}

}
