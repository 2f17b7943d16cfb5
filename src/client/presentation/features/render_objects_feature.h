/*
 * Describes which renderers are drawn again and what is different about them. FilterSettings makes
 * the choice and can be used by itself, while RenderObjectsSettings sets it beside a material and
 * three groups of overrides, for depth, stencil and camera, each behind its own switch. Execute
 * reads all of this at every run, except the event, which is taken over in Create.
 */
#pragma once

#include "client/presentation/features/screen_effect.h"

namespace App::Client::Battle::Graphics
{

enum class RenderQueueType
{
    Opaque,
    Transparent,
};
// A free function, because an enum cannot have a Describe of its own as the structs do.
void Describe(Lib::Engine::EnumBuilder<RenderQueueType>& values);

// Some of the renderers that a camera sees.
struct FilterSettings
{
    // The field hides the enum of the same name inside this struct, hence the namespace before the
    // type.
    Graphics::RenderQueueType RenderQueueType = Graphics::RenderQueueType::Opaque;
    Lib::Engine::LayerSet LayerMask;
    std::vector<std::string> PassNames; // none: those that the camera draws
    bool OnlyHidden = false;            // those that a thing of another layer may hide

    Lib::Engine::RendererSelection Selection() const;

    static void Describe(Lib::Engine::TypeBuilder<FilterSettings>& type);
};

// Draws the chosen renderers again, in another way.
class RenderObjectsFeature final : public AScreenEffect
{
public:
    // The other five values count only while overrideStencilState is set, and then all of them
    // together.
    struct StencilStateData
    {
        bool overrideStencilState = false;
        std::uint8_t stencilReference = 0;
        // With these defaults, switching the override on rejects no pixel and leaves the stencil
        // as it is.
        Lib::Engine::CompareFunction stencilCompareFunction = Lib::Engine::CompareFunction::Always;
        Lib::Engine::StencilOperation passOperation = Lib::Engine::StencilOperation::Keep;
        Lib::Engine::StencilOperation failOperation = Lib::Engine::StencilOperation::Keep;
        Lib::Engine::StencilOperation zFailOperation = Lib::Engine::StencilOperation::Keep;

        static void Describe(Lib::Engine::TypeBuilder<StencilStateData>& type);
    };

    // Later passes always get the camera back as it was.
    struct CustomCameraSettings
    {
        // Guards the offset and the field of view alike; neither can be overridden alone.
        bool overrideCamera = false;
        Lib::Engine::Vector3 offset{0, 0, 0};
        float cameraFieldOfView = 60;

        static void Describe(Lib::Engine::TypeBuilder<CustomCameraSettings>& type);
    };

    struct RenderObjectsSettings
    {
        std::string passTag = "RenderObjectsFeature"; // its row in the statistics
        Lib::Engine::RenderPassEvent Event = Lib::Engine::RenderPassEvent::AfterOpaques;
        FilterSettings filterSettings;
        Lib::Engine::Ref<Lib::Engine::Material> overrideMaterial;
        std::int32_t overrideMaterialPassIndex = 0;
        // Guards depthCompareFunction and enableWrite, which have no effect without it.
        bool overrideDepthState = false;
        // Equal depth has to pass if a thing is drawn a second time in the same place, since its
        // first drawing may have left exactly that depth.
        Lib::Engine::CompareFunction depthCompareFunction = Lib::Engine::CompareFunction::LessOrEqual;
        bool enableWrite = true;
        StencilStateData stencilSettings;
        CustomCameraSettings cameraSettings;

        static void Describe(Lib::Engine::TypeBuilder<RenderObjectsSettings>& type);
    };

    RenderObjectsSettings settings;

    static void Describe(Lib::Engine::TypeBuilder<RenderObjectsFeature>& type);

private:
    // The queue works with Event, not with the setting, so a change made after Create does not
    // move the pass.
    void Create() override { Event = settings.Event; }
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;
};

}
