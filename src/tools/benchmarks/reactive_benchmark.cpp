/*
 * Times how random floats reach a listener by several routes. Each case makes its own source, and
 * its listeners add what they hear to the one running result. Four cases attach a listener, send
 * it one value and detach it in every round. Of the two chain cases, one only subscribes and
 * disposes, and the other keeps a single subscription while values flow through it.
 */
#include "tools/benchmarks/reactive_benchmark.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/streams/subject.h"

#include <numeric>

using namespace Lib::Engine;

namespace App::Benchmarks
{

struct ReactiveBenchmark::ActionHolder
{
    EventList<const float&> MyEvent;

    // The event hands out a reference to a temporary, which lives until Raise returns; a listener
    // has to copy what it wants to keep.
    void Fire() const { MyEvent.Raise(Random::Float()); }
};

struct ReactiveBenchmark::SubjectHolder
{
    Subject<float> MyObservable;

    void Fire() const { MyObservable.Push(Random::Float()); }
};

static Stream<float> GetObservableChain(const Stream<float>& source)
{
    // For example, 0.25 is dropped, while 0.75 passes and becomes 1.5. Twenty such values make one
    // group, which leaves the chain as the single sum 30.
    return source.Filter([](float value) { return value > 0.5f; })
        .Map([](float value) { return 2 * value; })
        .Gather(20)
        .Map([](const std::vector<float>& group) { return std::accumulate(group.begin(), group.end(), 0.f); });
}

void ReactiveBenchmark::Describe(TypeBuilder<ReactiveBenchmark>& type)
{
    type.Define<BaseBenchmark>({FIELD(_numInvokes)});
}

void ReactiveBenchmark::RunAllBenchmarks()
{
    const std::pair<void (ReactiveBenchmark::*)(), const char*> cases[] = {
        {&ReactiveBenchmark::Delegates, "Add/remove delegates and invoke {0} times"},
        {&ReactiveBenchmark::Subjects, "Subscribe, emit and dispose on subject {0} times"},
        {&ReactiveBenchmark::ReactivePropertyEvent, "Reactive property usage with Event {0} times"},
        {&ReactiveBenchmark::ReactivePropertyObservable, "Reactive property usage with ToObservable {0} times"},
        {&ReactiveBenchmark::BreltOperatorsSubscribe, "Subscribe to Brelt chain {0} times"},
        {&ReactiveBenchmark::BreltOperatorsOnNext, "OnNext on Brelt chain {0} times"},
    };
    // Reset once and not for each case, so the sums of all cases run on into each other.
    _result = 0;
    for (auto& each : cases)
        RunBenchmark([&] { (this->*each.first)(); }, Format(each.second, _numInvokes));
}

Delegate<void(const float&)> ReactiveBenchmark::MakeListener()
{
    return [this](const float& value) { _result += value; };
}

void ReactiveBenchmark::Delegates()
{
    ActionHolder holder;
    for (int i = 0; i < _numInvokes; ++i)
    {
        // Kept in a variable because Remove has to get the very listener that was added; another
        // call of MakeListener would make a different one.
        const auto listener = MakeListener();
        holder.MyEvent.Add(listener);
        holder.Fire();
        holder.MyEvent.Remove(listener);
    }
}

void ReactiveBenchmark::Subjects()
{
    const SubjectHolder holder;
    for (int i = 0; i < _numInvokes; ++i)
    {
        // Here the subscription ends the listening, so the listener itself needn't be kept.
        // Disposing it in each round leaves one listener for each value.
        const auto subscription = holder.MyObservable.Subscribe(MakeListener());
        holder.Fire();
        subscription->Dispose();
    }
}

void ReactiveBenchmark::ReactivePropertyEvent()
{
    Lib::Basis::ReactiveProperty<float> property;
    for (int i = 0; i < _numInvokes; ++i)
    {
        // As with the event, the same listener has to be given to both calls. The property itself
        // lasts through all rounds.
        const auto listener = MakeListener();
        property.Subscribe(listener);
        property.SetValue(Random::Float());
        property.Unsubscribe(listener);
    }
}

void ReactiveBenchmark::ReactivePropertyObservable()
{
    Lib::Basis::ReactiveProperty<float> property;
    for (int i = 0; i < _numInvokes; ++i)
    {
        // The stream is made from the property in every round, so making it is part of the
        // measured time.
        const auto subscription = Lib::Basis::ToObservable(property, false).Subscribe(MakeListener());
        property.SetValue(Random::Float());
        subscription->Dispose();
    }
}

void ReactiveBenchmark::BreltOperatorsSubscribe()
{
    // Built once, outside the loop. Nothing is pushed into its source, so the rounds cost a
    // subscription and its end.
    const auto chain = GetObservableChain(Subject<float>());
    for (int i = 0; i < _numInvokes; ++i)
        chain.Subscribe(MakeListener())->Dispose();
}

void ReactiveBenchmark::BreltOperatorsOnNext()
{
    const SubjectHolder source;
    // One subscription for all rounds. With 1000 values and groups of 20, at most 50 sums can
    // reach the listener.
    const auto subscription = GetObservableChain(source.MyObservable).Subscribe(MakeListener());
    for (int i = 0; i < _numInvokes; ++i)
        source.Fire();
    subscription->Dispose();
}

}
