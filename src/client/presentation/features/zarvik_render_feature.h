#pragma once

#include "client/presentation/features/screen_effect.h"
#include "engine/render/mesh.h"

namespace App::Client::Battle::Graphics::Zarvik
{

// A faint haze of distance, for the price of one quad over the top of the view.
class ZarvikRenderFeature final : public AScreenEffect
{
public:
    struct ZarvikRenderSettings
    {
        Lib::Engine::RenderPassEvent renderPassEvent = Lib::Engine::RenderPassEvent::AfterTransparents;
        Lib::Engine::Color zarvikColor{0, 1, 1, 1};
        // distances of the ground along the view
        float zarvikStart = 31;
        float zarvikEnd = 49;
        float blend = 1;
        float partOfScreen = 0.3f;

        static void Describe(Lib::Engine::TypeBuilder<ZarvikRenderSettings>& type);
    };

    ZarvikRenderSettings renderSettings;
    bool IsEnabled = true;

    void Enable(bool isEnabled) { IsEnabled = isEnabled; }

    static void Describe(Lib::Engine::TypeBuilder<ZarvikRenderFeature>& type);

private:
    void Create() override;
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;

    std::unique_ptr<Lib::Engine::Mesh> _quad;
    std::unique_ptr<Lib::Engine::Material> _material;
};

}
