#include "app/client/last_second_frame_rate_component.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

#include <numeric>

namespace App::Client
{

using namespace Lib::Engine;

float LastSecondFrameRateComponent::GetFPS() const { return static_cast<float>(_frameDurations.size()); }

void LastSecondFrameRateComponent::OnUpdate()
{
    _frameDurations.push_back(static_cast<float>(Clock::UnscaledDelta()));

    auto oldest = _frameDurations.begin();
    for (double sum = std::accumulate(oldest, _frameDurations.end(), 0.0); sum > 1 && oldest != _frameDurations.end();)
        sum -= *oldest++;
    _frameDurations.erase(_frameDurations.begin(), oldest);
}

void LastSecondFrameRateComponent::Describe(TypeBuilder<LastSecondFrameRateComponent>& type)
{
    type.Define<SceneBehaviour>({});
}

}
