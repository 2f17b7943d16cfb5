#include "engine/render/render_pass.h"

#include "engine/describe/type_builder.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/guard_once.h"
#include "engine/render/frame/profiling.h"

#include <algorithm>

namespace Lib::Engine
{

void RenderPassQueue::EnqueuePass(RenderPass& pass)
{
    _passes.insert(std::ranges::upper_bound(_passes, pass.Event, {}, &RenderPass::Event), &pass);
}

void RenderPassQueue::RunBefore(RenderPassEvent event, const RenderingData& renderingData)
{
    while (!_passes.empty() && _passes.front()->Event < event)
        RunFirst(renderingData);
}

void RenderPassQueue::RunRest(const RenderingData& renderingData)
{
    while (!_passes.empty())
        RunFirst(renderingData);
}

void RenderPassQueue::RunFirst(const RenderingData& renderingData)
{
    auto& pass = *_passes.front();
    _passes.erase(_passes.begin());

    const KeptDrawPlace kept;
    const Profiling::Scope row("Passes");
    GuardOnce(pass._hasFailed, nullptr, [&] { pass.Execute(renderingData); });
}

void Describe(EnumBuilder<RenderPassEvent>& values)
{
    values.Define({VALUE(BeforeOpaques), VALUE(AfterOpaques), VALUE(BeforeSky), VALUE(BeforeTransparents),
                   VALUE(AfterTransparents), VALUE(BeforePostProcessing), VALUE(AfterPostProcessing)});
}

}
