// What the kernel costs in a steady state: nothing allocated, and little time.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/base/event_list.h"
#include "engine/loop/fiber.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/streams/combine.h"
#include "engine/loop/streams/subject.h"

#include <chrono>
#include <string>

using namespace Lib::Engine;

namespace
{

bool allHold = true;

// Prints how many allocations and nanoseconds a call takes.
template <class Call>
void Measure(const std::string& what, double limit, Call call, int rounds = 1'000'000)
{
    for (int i = 0; i < 100; ++i)
        call(i);

    auto allocated = AllocationCount.load();
    auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < rounds; ++i)
        call(i);
    std::chrono::duration<double, std::nano> time = std::chrono::steady_clock::now() - begin;

    allocated = AllocationCount - allocated;

    allHold &= PrintBar((what + ": allocations").c_str(), static_cast<double>(allocated), 0);
    allHold &= PrintBar((what + ": time").c_str(), time.count() / rounds, limit, "ns");
}

void MeasureEvents()
{
    struct Listener : Receiver
    {
        void OnRaised(int value) { Sum += value; }
        long Sum = 0;
    };
    Listener listeners[10];
    EventList<int> event;
    for (auto& listener : listeners)
        event.Add({&listener, &Listener::OnRaised});
    Measure("raise to 10 listeners", 200, [&](int i) { event.Raise(i); });
}

void MeasureStreams()
{
    long sum = 0;
    Subject<int> source;
    ObservableValue<int> value;
    source.Filter([](int i) { return i % 2 == 0; }).Map([](int i) { return i / 2; }).Changed().Subscribe([&](int i) {
        sum += i;
    });
    CombineLatest(source, value).Subscribe([&](int a, int b) { sum += a + b; });
    Measure("push through two built chains", 200, [&](int i) { source.Push(i); });
    Measure("set an observable value", 200, [&](int i) { value.SetValue(i); });
}

template <class Routine>
void MeasureFrames(const std::string& what, double limit, Routine routine)
{
    ResetLoop();
    for (int i = 0; i < 1000; ++i)
        StartFiber(ProcessHost(), routine);
    Measure(what, limit, [](int) { RunFrame(0.033); }, 20'000);
}

void MeasureLoop()
{
    Measure("idle frame", 50'000, [](int) { RunFrame(0.033); });
    MeasureFrames("frame with 1,000 waiting fibers", 100'000, []() -> Fiber { co_await Seconds(1e6); });
    MeasureFrames("frame with 1,000 unmet conditions", 100'000,
                  []() -> Fiber { co_await Until([] { return false; }); });
    MeasureFrames("frame that resumes 1,000 fibers", 100'000, []() -> Fiber {
        while (true)
            co_await NextFrame();
    });
    ResetLoop();
}

}

int main()
{
    MeasureLoop();
    MeasureEvents();
    MeasureStreams();
    return allHold ? 0 : 1;
}
