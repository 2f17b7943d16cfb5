#include "engine_support/developer/fast_debug_line_drawer.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Lib::Engine
{

static constexpr int CircleSegments = 90;

void FastDebugLineDrawer::StartBatch(std::int32_t id)
{
    _batches.GetOrAdd(id).clear();
    _currentBatch = id;
}

void FastDebugLineDrawer::DrawLine(Vector3 start, Vector3 end, Color color)
{
    if (!_currentBatch)
    {
        Logging::DebugLogger::LogError("Can't draw line without starting Batch. Call StartBatch");
        return;
    }
    _batches.At(*_currentBatch).push_back({start, end, color});
}

void FastDebugLineDrawer::DrawCircle(Vector3 position, float radius, Color color)
{
    if (color == Color{0, 0, 0, 0})
        color = Color::White();

    auto point = [&](int i) {
        float angle = 2 * std::numbers::pi_v<float> * float(i) / CircleSegments;
        return position + radius * Vector3(std::cos(angle), 0, std::sin(angle));
    };
    for (int i = 0; i < CircleSegments; ++i)
        DrawLine(point(i), point(i + 1), color);
}

void FastDebugLineDrawer::DrawLasting(const Line& line, float duration)
{
    auto now = Clock::Now();
    std::erase_if(_lasting, [&](const LastingLine& old) { return old.Until < now; });
    _lasting.push_back({line, now + duration});
}

void FastDebugLineDrawer::ForEachLine(FunctionRef<void(const Line&)> visit) const
{
    for (auto& [id, batch] : _batches)
        std::ranges::for_each(batch, visit);
    for (auto& [line, until] : _lasting)
        if (until >= Clock::Now())
            visit(line);
}

void FastDebugLineDrawer::Describe(TypeBuilder<FastDebugLineDrawer>& type) { type.Define<SceneBehaviour>({}); }

}
