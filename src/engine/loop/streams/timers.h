#pragma once

#include <cstdint>

// Streams of real time. They signal in the stream-timer step, each at most once per frame: what a pause has
// made them miss is lost. An error of a listener is logged there.

namespace Lib::Engine
{

struct Unit;
template <class T>
class Stream;

// first after `seconds`, and then every `seconds`
Stream<Unit> Ticker(double seconds);

// the same, with a signal inside Subscribe
Stream<Unit> TickerNow(double seconds);

// One signal, then completion. When the time is already over: at the next step.
Stream<Unit> Timer(double seconds);

Stream<Unit> EveryFrame();

// The steps of the frame loop.
void RunStreamTimers();

// Counts the stream-timer steps.
std::int64_t StreamTimerStep();

// Forgets all subscriptions to these streams, for a fresh loop.
void ResetStreamTimers();

}

#include "engine/loop/streams/stream.h"
