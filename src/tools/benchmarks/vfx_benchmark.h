#pragma once

#include "engine/scene/scene_node.h"
#include "tools/benchmarks/benchmark_plot.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{
class TextLabel;
}

namespace App::Benchmarks
{

// Each tap measures the next effect: ever more copies of it are shown at once, until frames take ten times too long.
// The label on its node and the plot then tell the time of a frame for one copy.
class VfxBenchmark final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr int FPS = 60;
    static constexpr float SPF = 1.f / FPS;
    static constexpr float THRESHOLD_MULTIPLIER = 10;

    // an effect that costs nothing must end too
    static constexpr int MostCopies = 100'000;

    Lib::Engine::Ref<BenchmarkPlot> Plot;
    int StartCount = 200;
    // The first child of each gives the effect its name.
    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> VfxBlueprints;
    // of one batch, in seconds of game time
    float VfxTime = 10;

    bool IsRunning() const { return _fiber.IsRunning(); }
    bool HasNextEffect() const { return _currentBenchMarkedVFXId + 1 < std::ssize(VfxBlueprints); }
    // of the latest run
    const std::string& EffectName() const { return _effectName; }

    // How many copies follow a batch whose frames took these milliseconds; none when it gives the result.
    std::optional<int> NextCount(int count, std::span<const float> history) const;

    static void Describe(Lib::Engine::TypeBuilder<VfxBenchmark>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

    Lib::Engine::Fiber BenchmarkFiber(Lib::Engine::Ref<Lib::Engine::SceneNode> blueprint);
    Lib::Engine::Fiber Measure(std::vector<float>& history);
    void MakeCopies(Lib::Engine::SceneNode& blueprint, int count);
    void DestroyCopies();
    void ShowResult(std::vector<float> history, int count);

    Lib::Engine::Ref<Lib::Engine::TextLabel> _text;
    std::size_t _previousTouchCount = 0;
    int _currentBenchMarkedVFXId = -1;
    Lib::Engine::FiberHandle _fiber;
    std::string _effectName;
    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> _copies;
};

}
