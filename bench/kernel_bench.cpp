// What the kernel costs in a steady state: nothing allocated, and little time.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/base/event_list.h"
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
void Measure(const std::string& what, double limit, Call call)
{
    constexpr int ROUNDS = 1'000'000;
    for (int i = 0; i < 100; ++i)
        call(i);

    auto allocated = AllocationCount.load();
    auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < ROUNDS; ++i)
        call(i);
    std::chrono::duration<double, std::nano> time = std::chrono::steady_clock::now() - begin;

    allocated = AllocationCount - allocated;

    allHold &= PrintBar((what + ": allocations").c_str(), static_cast<double>(allocated), 0);
    allHold &= PrintBar((what + ": time").c_str(), time.count() / ROUNDS, limit, "ns");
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

}

int main()
{
    MeasureEvents();
    MeasureStreams();
    return allHold ? 0 : 1;
}
