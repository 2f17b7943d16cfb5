/*
 * Keeps the touches of the current frame and gives each finger a small id in place of the screen's
 * number. BeginFrame comes first in a frame and clears what the last one left; Take then applies
 * the events one by one and rewrites them for the game. Two vectors share their indexes, so every
 * insertion and removal has to touch both.
 */
#include "engine/input/touch_tracker.h"

#include <algorithm>

namespace Lib::Engine
{

static bool IsDown(const Touch& touch)
{
    return touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Cancelled;
}

void TouchTracker::BeginFrame()
{
    // Runs backwards, so an erased entry shifts only those already seen. The index is signed
    // because it ends at -1.
    for (auto i = std::ssize(_touches) - 1; i >= 0; --i)
        if (!IsDown(_touches[i]))
        {
            _touches.erase(_touches.begin() + i);
            _fingers.erase(_fingers.begin() + i);
        }

    for (auto& touch : _touches)
    {
        touch.Phase = TouchPhase::Held;
        touch.Delta = {0, 0};
    }
}

bool TouchTracker::Take(InputEvent& event)
{
    const auto index = FindDown(event.Finger);
    if (event.Kind == InputKind::TouchBegan)
        return !index && Begin(event);
    if (!index)
        return false;

    auto& touch = _touches[*index];
    // A cancelled touch keeps its last known place, so the cancellation adds nothing to Delta.
    if (event.Kind == InputKind::TouchCancelled)
        event.Position = touch.Position;
    if (event.Kind == InputKind::TouchMoved && event.Position == touch.Position)
        return false;

    touch.Phase = event.Kind == InputKind::TouchMoved   ? TouchPhase::Moved
                  : event.Kind == InputKind::TouchEnded ? TouchPhase::Ended
                                                        : TouchPhase::Cancelled;
    // Adds up over the frame: from (10, 10) to (14, 10) and on to (15, 12) gives a Delta of (5,
    // 2).
    touch.Delta += event.Position - touch.Position;
    touch.Position = event.Position;
    event.Finger = touch.FingerId;
    return true;
}

bool TouchTracker::Begin(InputEvent& event)
{
    // Ended touches do not count, so a new finger may come in the frame in which another left. The
    // list can then be longer than MostTouches.
    if (std::ranges::count_if(_touches, IsDown) >= Input::MostTouches)
        return false;

    // a touch that ends in this frame still has its id
    int id = 0;
    // Takes the lowest free id: with 0 and 2 in the list the new touch gets 1.
    while (std::ranges::find(_touches, id, &Touch::FingerId) != _touches.end())
        ++id;

    _touches.push_back({id, event.Position, {0, 0}, TouchPhase::Began});
    _fingers.push_back(event.Finger);
    event.Finger = id;
    return true;
}

bool TouchTracker::HasJustBegun(std::int64_t finger) const
{
    const auto index = FindDown(finger);
    return index && _touches[*index].Phase == TouchPhase::Began;
}

std::optional<std::size_t> TouchTracker::FindDown(std::int64_t finger) const
{
    // The screen may use a number again while the ended touch that had it is still listed; IsDown
    // passes over that one.
    for (std::size_t i = 0; i < _touches.size(); ++i)
        if (_fingers[i] == finger && IsDown(_touches[i]))
            return i;
    return std::nullopt;
}

}
