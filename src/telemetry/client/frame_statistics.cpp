#include "telemetry/client/frame_statistics.h"

#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

namespace App::Statistics::Client
{

float FrameStatistics::FrameTime::FPS() const
{
    return Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(Delta) ? MAX_RECOGNIZED_FPS : 1 / Delta;
}

void FrameStatsAccumulationBehaviour::StartAccumulation()
{
    _frameStats.Reset();
    _collect = true;
}

void FrameStatsAccumulationBehaviour::OnUpdate()
{
    if (_collect)
        _frameStats.Record(static_cast<float>(Lib::Engine::Clock::UnscaledDelta()));
}

void FrameStatsAccumulationBehaviour::Describe(Lib::Engine::TypeBuilder<FrameStatsAccumulationBehaviour>& type)
{
    type.Define<SceneBehaviour>({});
}

}
