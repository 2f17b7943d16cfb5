/*
 * Drives all timed streams from one hub, which RunStreamTimers pushes in each step. Tickers are
 * filters on it that compare the clock with their due time, so they signal only within a step.
 */
#include "engine/loop/streams/timers.h"

#include "engine/loop/clock.h"
#include "engine/loop/guard.h"

namespace Lib::Engine
{

namespace
{

struct Signals
{
    std::shared_ptr<Hub<Unit>> Frames = std::make_shared<Hub<Unit>>();
    std::int64_t Step = 0;
};

// never destroyed: static objects may still hold subscriptions when they end
Signals& TheSignals()
{
    static auto* signals = new Signals;
    return *signals;
}

}

Stream<Unit> EveryFrame()
{
    // The hub is looked up on subscribing, so streams made before a reset use the new one.
    return Stream<Unit>::Create(
        [](std::shared_ptr<Observer<Unit>> next) { return TheSignals().Frames->Connect(std::move(next)); });
}

Stream<Unit> Ticker(double seconds)
{
    return Stream<Unit>::Create([seconds](std::shared_ptr<Observer<Unit>> next) {
        // Every 1 second from 10: a step at 11.2 signals and sets 12; one at 15 signals once and
        // sets 16.
        auto isDue = [seconds, due = Clock::UnscaledNow() + seconds](const Unit&) mutable {
            double now = Clock::UnscaledNow();
            if (now < due)
                return false;
            // keeps its beat, but does not catch up after a pause
            due = due + seconds > now ? due + seconds : now + seconds;
            return true;
        };
        return EveryFrame().Filter(isDue).Connect(std::move(next));
    });
}

Stream<Unit> TickerNow(double seconds) { return Ticker(seconds).StartWith({}); }

Stream<Unit> Timer(double seconds) { return Ticker(seconds).First(); }

void RunStreamTimers()
{
    ++TheSignals().Step;
    // Guards each observer separately, so that an error doesn't keep the signal from the others.
    TheSignals().Frames->Deliver<Unit>([](Observer<Unit>& observer) {
        Guard(nullptr, [&] { observer.Push({}); });
        return true;
    });
}

std::int64_t StreamTimerStep() { return TheSignals().Step; }

void ResetStreamTimers() { TheSignals().Frames = std::make_shared<Hub<Unit>>(); }

}
