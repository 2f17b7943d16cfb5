#pragma once

#include "engine/base/delegate.h"
#include "tools/benchmarks/base_benchmark.h"

namespace App::Benchmarks
{

// The ways to hear of a value: events, subjects, reactive properties and chains of stream operators.
class ReactiveBenchmark final : public BaseBenchmark
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ReactiveBenchmark>& type);

private:
    struct ActionHolder;
    struct SubjectHolder;

    void RunAllBenchmarks() override;

    void Delegates();
    void Subjects();
    void ReactivePropertyEvent();
    void ReactivePropertyObservable();
    void BreltOperatorsSubscribe();
    void BreltOperatorsOnNext();

    // a new one, which adds what it hears to the result
    Lib::Engine::Delegate<void(const float&)> MakeListener();

    int _numInvokes = 1000;
    float _result = 0;
};

}
