#include "engine/render/render_statistics.h"

namespace Lib::Engine
{

RenderStatistics& CurrentRenderStatistics()
{
    static auto& statistics = *new RenderStatistics;
    return statistics;
}

}
