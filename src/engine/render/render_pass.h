#pragma once

#include "engine/render/layer_set.h"
#include "engine/render/material.h"

#include <optional>
#include <span>
#include <string>

namespace Lib::Engine
{

class Camera;

// When a pass runs. Numbers between these are allowed.
enum class RenderPassEvent
{
    BeforeOpaques = 250,
    AfterOpaques = 300, // from here on the depth and opaque textures are ready, where they are switched on
    BeforeSky = 350,
    BeforeTransparents = 450,
    AfterTransparents = 500, // from here on the samples are resolved
    BeforePostProcessing = 550,
    AfterPostProcessing = 600,
};

void Describe(EnumBuilder<RenderPassEvent>& values);

enum class RendererSorting
{
    NearToFar,
    FarToNear
};

// Which of a camera's culled renderers are drawn, and how. They go by queue first.
struct RendererSelection
{
    int FirstQueue = 0;
    int LastQueue = RenderQueue::Last;
    LayerSet Layers = LayerSet::All();
    std::span<const std::string> PassNames = {}; // none: the passes that the camera itself draws
    bool OnlyHidden = false;                     // those that an opaque thing of another layer may hide
    RendererSorting Sorting = RendererSorting::NearToFar;

    // in place of each renderer's own, once, if that has one of the passes
    Ref<Material> OtherMaterial = {};
    int OtherMaterialPass = 0;

    StateOverride State = {};

    // for this drawing only: another field of view, and the camera moved along its own axes
    std::optional<float> FieldOfView = {};
    Vector3 CameraOffset{0, 0, 0};
};

// The renderers that a camera took in this frame.
class ICulledRenderers
{
public:
    // into the active target
    virtual void Draw(const RendererSelection& selection) = 0;

protected:
    ~ICulledRenderers() = default;
};

struct RenderingData
{
    const Engine::Camera& Camera;
    int ScaledWidth;
    int ScaledHeight;
    ICulledRenderers& Renderers;
};

// A step of a feature in a camera's picture. Passes run by event, and those of one event in the order of enqueuing.
//
// The global textures "_CameraColorTexture", "_CameraDepthTexture" and "_CameraOpaqueTexture" and the vector
// "_ScaledScreenParams" are set before features are asked; the second and third only where the pipeline has them on.
class RenderPass
{
public:
    RenderPassEvent Event = RenderPassEvent::AfterOpaques;

    virtual ~RenderPass() = default;

    // Begins with the camera's picture as target and with its matrices, whatever the pass before left. What it throws
    // is logged once, and the frame goes on.
    virtual void Execute(const RenderingData& renderingData) = 0;

private:
    friend class RenderPassQueue;

    bool _hasFailed = false;
};

// The passes of one camera in one frame.
class RenderPassQueue
{
public:
    // It must live until the camera has drawn.
    void EnqueuePass(RenderPass& pass);

    // For the pipeline.
    bool IsEmpty() const { return _passes.empty(); }
    void RunBefore(RenderPassEvent event, const RenderingData& renderingData);
    void RunRest(const RenderingData& renderingData);
    void Clear() { _passes.clear(); }

private:
    void RunFirst(const RenderingData& renderingData);

    std::vector<RenderPass*> _passes; // those still to run, in their order
};

}
