#pragma once

#include "engine/base/function_ref.h"
#include "engine/describe/forward.h"
#include "engine/scene/scene_behaviour.h"

#include <string_view>
#include <vector>

namespace Lib::Engine
{
class TextLabel;
}

namespace App::Benchmarks
{

// Lets its scene settle, then times its cases, once. Each adds a line to the label on its node. An error in a case
// ends the run.
class BaseBenchmark : public Lib::Engine::SceneBehaviour
{
public:
    virtual int WarmupRounds() const { return 2; }
    virtual int BenchmarkRounds() const { return 10; }

    bool HasFinished() const { return _hasFinished; }

    // One for each line of the label, which counts in whole milliseconds.
    const std::vector<double>& MeanMicroseconds() const { return _meanMicroseconds; }

    static void Describe(Lib::Engine::TypeBuilder<BaseBenchmark>& type);

protected:
    using Action = Lib::Engine::FunctionRef<void()>;

    virtual void RunAllBenchmarks() = 0;

    void RunBenchmark(Action action, std::string_view name);
    void WarmUp(Action action) const;

private:
    void OnCreated() override;
    Lib::Engine::Fiber RunWhenSettled();

    Lib::Engine::Ref<Lib::Engine::TextLabel> _text;
    std::vector<double> _meanMicroseconds;
    bool _hasFinished = false;
};

}
