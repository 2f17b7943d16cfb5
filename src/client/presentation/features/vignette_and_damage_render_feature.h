#pragma once

#include "client/presentation/features/screen_effect.h"
#include "client/presentation/features/screen_grid.h"
#include "engine/render/mesh.h"

namespace App::Client::Battle::Graphics::VignetteAndDamage
{

// Darkens the corners of the "Main Camera", and tints its sides while health is low. No cell of the grid is drawn
// twice: the vignette's mesh carries the tint where the two meet.
class VignetteAndDamageRenderFeature final : public AScreenEffect
{
public:
    struct Settings
    {
        Lib::Engine::RenderPassEvent RenderPassEvent = Lib::Engine::RenderPassEvent::AfterPostProcessing;
        std::int32_t CellSize = 10; // pixels
        // A colour covers by its alpha times the factor and the power.
        Lib::Engine::Color VignetteColor = Lib::Engine::Color::Black();
        VignetteAndDamage::VignetteMeshSettings VignetteMeshSettings;
        Lib::Engine::Color DamageColor = Lib::Engine::Color::Black();
        VignetteAndDamage::DamageMeshSettings DamageMeshSettings;
        float DamagePower = 1;
        float VignettePower = 1;
        bool EnableVignetteMesh = true;
        bool EnableDamageMesh = true;

        static void Describe(Lib::Engine::TypeBuilder<Settings>& type);
    };

    Settings renderSettings;

    // From 0, where its mesh isn't drawn, to 1.
    void SetVignettePower(float power);
    void SetDamagePower(float power);

    static void Describe(Lib::Engine::TypeBuilder<VignetteAndDamageRenderFeature>& type);

private:
    void Create() override;
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;
    void GenerateMeshes(const ScreenGrid& grid);

    std::unique_ptr<Lib::Engine::Material> _vignetteMaterial;
    std::unique_ptr<Lib::Engine::Material> _damageMaterial;
    std::unique_ptr<Lib::Engine::Mesh> _vignetteMesh;
    std::unique_ptr<Lib::Engine::Mesh> _damageMesh;
    Lib::Engine::Vector2 _screenSize{-1, -1}; // that the meshes were made for
};

}
