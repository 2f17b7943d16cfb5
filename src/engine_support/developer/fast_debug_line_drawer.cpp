/*
 * Collects coloured lines and rebuilds one mesh from them at each late update. Lines come either
 * from batches, which last until their owner starts them again, or from DrawLasting, which gives
 * each an end time. ForEachLine joins both kinds, and OnLateUpdate turns each line into a flat
 * strip of two triangles. StartBatch has to come before DrawLine and DrawCircle.
 */
#include "engine_support/developer/fast_debug_line_drawer.h"

#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shader.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Lib::Engine
{

static constexpr int CircleSegments = 90;

// in units
static constexpr float LineWidth = 0.06f;

void FastDebugLineDrawer::StartBatch(std::int32_t id)
{
    _batches.GetOrAdd(id).clear();
    _currentBatch = id;
}

void FastDebugLineDrawer::DrawLine(Vector3 start, Vector3 end, Color color)
{
    if (!_currentBatch)
    {
        EngineLog::Error("Can't draw line without starting Batch. Call StartBatch");
        return;
    }
    _batches.At(*_currentBatch).push_back({start, end, color});
}

void FastDebugLineDrawer::DrawCircle(Vector3 position, float radius, Color color)
{
    if (color == Color{0, 0, 0, 0})
        color = Color::White();

    auto point = [&](int i) {
        // Each segment spans 4 degrees. Point 90 comes round to point 0, which closes the circle.
        float angle = 2 * std::numbers::pi_v<float> * float(i) / CircleSegments;
        return position + radius * Vector3(std::cos(angle), 0, std::sin(angle));
    };
    for (int i = 0; i < CircleSegments; ++i)
        DrawLine(point(i), point(i + 1), color);
}

void FastDebugLineDrawer::DrawLasting(const Line& line, float duration)
{
    auto now = Clock::Now();
    // Old lines are removed only when a new one arrives, so ForEachLine has to check the time as
    // well. A line of duration 0 ends exactly now and is still shown at this time.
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

void FastDebugLineDrawer::OnLateUpdate()
{
    if (!HasGraphics())
        return;
    // The renderer is added once, at the first update that has graphics; the filled _material
    // shows that it is there.
    if (!_material)
        AddRenderer();

    _strips.Clear();
    ForEachLine([&](const Line& line) {
        auto aside = glm::cross(line.End - line.Start, Vector3(0, 1, 0));
        // A line that is vertical or has no length has no sideways direction, and normalizing zero
        // would give NaN.
        if (glm::length(aside) == 0)
            return;
        // For a line from (0, 0, 0) to (2, 0, 0) this is (0, 0, 0.03), half the width to either
        // side.
        aside = glm::normalize(aside) * (LineWidth / 2);

        auto first = std::int32_t(_strips.Vertices.size());
        _strips.Vertices.insert(_strips.Vertices.end(),
                                {line.Start - aside, line.Start + aside, line.End + aside, line.End - aside});
        // Only the four new entries take this colour; resize leaves those of earlier lines alone.
        _strips.Colors.resize(_strips.Vertices.size(), Color32::From(line.Color));
        // Indices count from the strip's first vertex: the second strip starts at 4 and uses 4, 5,
        // 6 and 4, 6, 7.
        _strips.Triangles.insert(_strips.Triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    });
    _mesh.SetData(_strips);
}

void FastDebugLineDrawer::AddRenderer()
{
    auto& renderer = *Node().AddComponent<MeshRenderer>();
    renderer.Mesh = &_mesh;
    renderer.CastsShadows = false;
    renderer.SetSharedMaterial(&_material.emplace(Shader::Find("Unlit/DebugLinesShader")));
}

void FastDebugLineDrawer::Describe(TypeBuilder<FastDebugLineDrawer>& type) { type.Define<SceneBehaviour>({}); }

}
