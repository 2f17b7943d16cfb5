#include "engine/tween/tween_state.h"

#include "engine/loop/frame_clock.h"
#include "engine/loop/guard.h"

#include <algorithm>
#include <utility>

namespace Lib::Engine
{

void TweenEvents::RemoveAll()
{
    for (auto* event : {&Play, &Update, &Step, &Complete, &Kill})
        event->RemoveAll();
}

TweenState::TweenState(double seconds) : _duration(TweenTime(seconds)), _lastNow(CurrentFrameClock().Now()) {}

double TweenState::ElapsedFraction() const
{
    auto total = Total();
    if (total == 0)
        return _time < 0 ? 0 : 1;
    return std::clamp(static_cast<double>(_time) / static_cast<double>(total), 0.0, 1.0);
}

bool TweenState::Raise(const EventList<>& event, bool isSilent)
{
    if (!isSilent)
        Guard(Target.Get(), [&] { event.Raise(); });
    return _isAlive;
}

double TweenState::PlaceInLoop(double fraction) const
{
    return LoopKind == TweenLoops::BackAndForth && _loop % 2 == 1 ? 1 - fraction : fraction;
}

bool TweenState::PassLoops(std::int64_t loop, bool isSilent)
{
    while (_loop < loop)
    {
        Apply(PlaceInLoop(1), isSilent);
        if (!_isAlive || !Raise(Events.Step, isSilent))
            return false;
        ++_loop;
        if (LoopKind == TweenLoops::Restart)
            Apply(-1, true);
    }
    while (_loop > loop)
    {
        Apply(PlaceInLoop(0), isSilent);
        if (!_isAlive)
            return false;
        --_loop;
        if (LoopKind == TweenLoops::Restart)
            Apply(1, true);
    }
    return true;
}

void TweenState::Seek(std::int64_t time, bool isSilent)
{
    // its object was destroyed
    if (Target.Handle() != ObjectHandle() && !Target)
        return Kill(TweenEnd::AsItStands);

    if (!std::exchange(_hasBegun, true))
    {
        if (!Raise(Events.Play, isSilent))
            return;
        Begin();
    }

    const auto total = Total();
    const auto last = Loops < 0 ? Never : std::max(Loops, 1) - 1;
    const auto loop = _duration > 0 ? std::clamp<std::int64_t>(time / _duration, 0, last) : Loops < 0 ? 0 : last;
    if (!PassLoops(loop, isSilent))
        return;

    const bool completes = _time < total && time >= total;
    _time = time;
    const auto fraction =
        _duration > 0 ? static_cast<double>(time - loop * _duration) / static_cast<double>(_duration) : 1;
    Apply(time < 0 ? -1 : PlaceInLoop(fraction), isSilent);
    if (!_isAlive || !Raise(Events.Update, isSilent))
        return;
    if (completes && Raise(Events.Step, isSilent))
        Raise(Events.Complete, isSilent);
}

TweenState::LinkState TweenState::Link() const
{
    if (LinkedNode.Handle() == ObjectHandle())
        return LinkState::On;
    auto* node = LinkedNode.Get();
    if (!node || (LinkKind == WhenNodeIsOff::Kill && (!node->IsActiveInHierarchy() || node->TimesOff() != LinkedSince)))
        return LinkState::Lost;
    return node->IsActiveInHierarchy() ? LinkState::On : LinkState::Paused;
}

void TweenState::Advance(std::int64_t now)
{
    const auto passed = std::max<std::int64_t>(now - std::exchange(_lastNow, now), 0);
    const auto link = Link();
    if (link == LinkState::Lost)
        Kill(TweenEnd::AsItStands);
    if (link != LinkState::On)
        return;

    _played += passed;
    const auto time = std::min(_played, Total());
    try
    {
        Seek(time, false);
    }
    catch (...)
    {
        // it would fail in each frame from now on
        LogEscapedError(std::current_exception(), Target.Get());
        Kill(TweenEnd::AsItStands);
    }
    if (time >= Total())
        Kill(TweenEnd::AsItStands);
}

void TweenState::Kill(TweenEnd end)
{
    if (!_isAlive)
        return;
    auto self = shared_from_this();
    // an endless one has no end to jump to
    if (end != TweenEnd::AsItStands && Loops >= 0 && _time < Total())
        Guard(Target.Get(), [&] { Seek(Total(), end == TweenEnd::CompleteSilently); });

    // a callback may have done it meanwhile
    if (!std::exchange(_isAlive, false))
        return;
    KillParts();
    Guard(Target.Get(), [&] { Events.Kill.Raise(); });
    Drop();
}

void TweenState::Drop() { Events.RemoveAll(); }

}
