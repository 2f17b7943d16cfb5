#pragma once

#include "engine/scene/scene_behaviour.h"
#include "telemetry/fixed_memory_number_statistics.h"

namespace App::Statistics::Client
{

// How long frames take, in seconds.
class FrameStatistics : public FixedMemoryNumberStatistics
{
public:
    static constexpr std::uint16_t RESOLUTION = 200;
    static constexpr float MIN_RECOGNIZED_FPS = 2;
    static constexpr float MAX_RECOGNIZED_FPS = 120;
    static constexpr float MAX_RECOGNIZED_DELTA = 1 / MIN_RECOGNIZED_FPS;

    struct FrameTime
    {
        float Delta = 0;

        // the highest one for a frame that took no time
        float FPS() const;
    };

    FrameStatistics() : FixedMemoryNumberStatistics(RESOLUTION, MAX_RECOGNIZED_DELTA) {}

    float TotalTime() const { return TotalValue(); }
};

// Records the real duration of every frame between a start and a stop.
class FrameStatsAccumulationBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    // forgets the frames before
    void StartAccumulation();
    void StopAccumulation() { _collect = false; }

    bool IsAccumulating() const { return _collect; }
    const FrameStatistics& FrameStats() const { return _frameStats; }

    static void Describe(Lib::Engine::TypeBuilder<FrameStatsAccumulationBehaviour>& type);

private:
    void OnUpdate() override;

    FrameStatistics _frameStats;
    bool _collect = false;
};

}
