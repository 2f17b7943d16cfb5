/*
 * Lets a test run its own functions as passes of a render pipeline, with callbacks that tell when
 * the pipeline creates the feature and when it asks for passes.
 */
#pragma once

#include "engine/render/render_pass.h"
#include "engine/render/render_pipeline.h"

#include <deque>
#include <functional>

namespace Lib::Engine
{

// Enqueues the passes that a test has given it, in that order.
class TestFeature final : public RendererFeature
{
public:
    using Work = std::function<void(const RenderingData&)>;

    std::function<void()> OnCreate = [] {};
    Work OnAsked = [](const RenderingData&) {};

    explicit TestFeature(RenderPipelineAsset& pipeline) { pipeline.RendererFeatures.push_back(this); }

    void Add(int event, Work work)
    {
        auto& pass = _passes.emplace_back();
        pass.Event = static_cast<RenderPassEvent>(event);
        pass.Run = std::move(work);
    }

private:
    struct Pass : RenderPass
    {
        Work Run;
        void Execute(const RenderingData& data) override { Run(data); }
    };

    void Create() override { OnCreate(); }

    void AddRenderPasses(RenderPassQueue& renderer, const RenderingData& data) override
    {
        OnAsked(data);
        for (auto& pass : _passes)
            renderer.EnqueuePass(pass);
    }

    // A deque leaves its elements in place when more are added at the end, so a reference given to
    // EnqueuePass still holds after a later Add.
    std::deque<Pass> _passes;
};

}
