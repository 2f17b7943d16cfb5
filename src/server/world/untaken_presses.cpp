/*
 * Keeps the presses of input frames until a tick takes a frame, so that those of skipped frames
 * still count. Hear stores each new frame that has a press, sorted by number; HandTo puts the
 * presses of earlier frames before those of the frame taken. Emptied frames stay for a while, so
 * that a late copy of one is recognised and doesn't count twice.
 */
#include "server/world/untaken_presses.h"

#include <algorithm>
#include <functional>
#include <iterator>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Commands::AbilityEvent;

// A switch of weapon counts whatever its event is; other actions count only when released or
// canceled.
static bool IsPress(const AbilityEvent& fired)
{
    using namespace Mechanic::Inventory::Model;
    return fired.Event == AbilityActionEventEnum::Released || fired.Event == AbilityActionEventEnum::Canceled ||
           fired.AbilityAction == AbilityActionEnum::SwitchWeapon;
}

void UntakenPresses::Hear(const CommandsSnapshot& snapshot, std::int64_t nextFrame)
{
    if (snapshot.FiredConsumables.empty() && std::ranges::none_of(snapshot.FiredAbilities, IsPress))
        return;
    const auto place = std::ranges::lower_bound(_frames, snapshot.Frame, {}, &CommandsSnapshot::Frame);
    const bool isKnown = place != _frames.end() && place->Frame == snapshot.Frame;
    // When the tick expects frame 100, frame 92 is still accepted and 91 is too old.
    if (isKnown || snapshot.Frame < nextFrame - MostFrames)
        return;

    auto presses = snapshot;
    std::erase_if(presses.FiredAbilities, std::not_fn(IsPress));

    // A newer frame has told whether this button is still held, and so has ended the cast already.
    if (snapshot.Frame < nextFrame)
        std::erase_if(presses.FiredAbilities, [&](auto& fired) {
            return std::ranges::count(_lastHeldOrIdle, fired.AbilityAction, &AbilityEvent::AbilityAction) > 0;
        });

    _frames.insert(place, std::move(presses));
    // A ninth entry pushes out the one with the lowest number, which may be the one just added.
    if (std::ssize(_frames) > MostFrames)
        _frames.erase(_frames.begin());
}

void UntakenPresses::HandTo(CommandsSnapshot& taken)
{
    _lastHeldOrIdle = taken.FiredAbilities;
    // What remains are the buttons of this frame that weren't pressed in the sense of IsPress;
    // Hear checks late frames against them.
    std::erase_if(_lastHeldOrIdle, IsPress);

    CommandsSnapshot earlier;
    for (auto& frame : _frames)
    {
        // The list is sorted, so from here on all frames are newer than this one and wait for a
        // later tick.
        if (frame.Frame > taken.Frame)
            break;
        if (frame.Frame < taken.Frame)
        {
            std::ranges::copy(frame.FiredAbilities, std::back_inserter(earlier.FiredAbilities));
            std::ranges::copy(frame.FiredConsumables, std::back_inserter(earlier.FiredConsumables));
        }
        // The entry of the taken frame itself is emptied without being copied, because that frame
        // already brings its own presses.
        frame.FiredAbilities.clear();
        frame.FiredConsumables.clear();
    }
    taken.FiredAbilities.insert(taken.FiredAbilities.begin(), earlier.FiredAbilities.begin(),
                                earlier.FiredAbilities.end());
    taken.FiredConsumables.insert(taken.FiredConsumables.begin(), earlier.FiredConsumables.begin(),
                                  earlier.FiredConsumables.end());

    // among them those of a client that has begun to count anew
    std::erase_if(_frames, [&](auto& frame) { return std::abs(std::int64_t(frame.Frame) - taken.Frame) > MostFrames; });
}

}
