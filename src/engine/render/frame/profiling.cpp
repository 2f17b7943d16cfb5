#include "engine/render/frame/profiling.h"

#include "engine/loop/clock.h"
#include "engine/render/graphics.h"
#include "engine/render/render_statistics.h"

#include <algorithm>

namespace Lib::Engine::Profiling
{

namespace
{

std::vector<std::size_t> openRows;
double timeOfLastChange = 0;

RenderStatistics::Row* InnermostRow()
{
    return openRows.empty() ? nullptr : &CurrentRenderStatistics().Rows[openRows.back()];
}

void BookTime()
{
    if (!CurrentRenderStatistics().MeasuresTime)
        return;
    FinishDrawing();
    const double before = std::exchange(timeOfLastChange, Clock::RealNow());
    if (auto* row = InnermostRow())
        row->Seconds += timeOfLastChange - before;
}

}

void BeginFrame()
{
    openRows.clear();
    auto& statistics = CurrentRenderStatistics();
    statistics.Rows.clear();
    statistics.Draws = statistics.Triangles = statistics.FullscreenPasses = 0;
}

void Begin(std::string_view name)
{
    BookTime();
    auto& rows = CurrentRenderStatistics().Rows;
    const auto index =
        static_cast<std::size_t>(std::ranges::find(rows, name, &RenderStatistics::Row::Name) - rows.begin());
    if (index == rows.size())
        rows.push_back({name});
    openRows.push_back(index);
}

void End()
{
    BookTime();
    if (!openRows.empty())
        openRows.pop_back();
}

void CountDraw(int triangles)
{
    // outside a frame nothing would ever set the sums back
    auto* row = InnermostRow();
    if (!row)
        return;
    ++row->Draws;
    row->Triangles += triangles;
    ++CurrentRenderStatistics().Draws;
    CurrentRenderStatistics().Triangles += triangles;
}

Scope::Scope(std::string_view name) : _depth(openRows.size()) { Begin(name); }

Scope::~Scope()
{
    while (openRows.size() > _depth)
        End();
}

}
