/*
 * Rebuilds a preview mesh only when something it shows has changed. Each final class keeps its
 * settings twice, as edited and as last shown, and passes both to Show at every update; the base
 * adds the size of the screen to the comparison.
 */
#pragma once

#include "client/presentation/features/screen_grid.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/scene_behaviour.h"

// For tuning: each shows an overlay's mesh in the mesh renderer of its node. See the scene Demo/Overlays.
namespace App::Client::Battle::Graphics::VignetteAndDamage
{

class AMeshGeneratorPreview : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AMeshGeneratorPreview>& type);

protected:
    // Makes the mesh anew when the settings or the screen have changed.
    template <class Settings>
    void Show(const Settings& settings, Settings& shown)
    {
        // The screen is asked first because the question also stores the new size. Were it second,
        // a change of settings would skip it, and a resize in the same frame would cause another
        // rebuild in the next.
        if (!TakeScreenChange() && shown == settings)
            return;
        shown = settings;
        SetMesh(GridOfScreen(), GenerateFactors(settings, GridOfScreen()));
    }

private:
    void OnCreated() override;

    ScreenGrid GridOfScreen() const;
    bool TakeScreenChange();
    void SetMesh(const ScreenGrid& grid, const Factors& factors);

    std::int32_t _cellSize = 10;

    // No screen has this size, so the first update builds the mesh even though settings and shown
    // start out equal.
    Lib::Engine::Vector2 _screenSize{-1, -1};
    std::unique_ptr<Lib::Engine::Mesh> _mesh;
    std::unique_ptr<Lib::Engine::Material> _material;
};

class VignetteMeshGeneratorTest final : public AMeshGeneratorPreview
{
public:
    static void Describe(Lib::Engine::TypeBuilder<VignetteMeshGeneratorTest>& type);

private:
    void OnUpdate() override { Show(_settings, _shown); }

    VignetteMeshSettings _settings;
    VignetteMeshSettings _shown;
};

class DamageMeshGeneratorTest final : public AMeshGeneratorPreview
{
public:
    static void Describe(Lib::Engine::TypeBuilder<DamageMeshGeneratorTest>& type);

private:
    void OnUpdate() override { Show(_settings, _shown); }

    DamageMeshSettings _settings;
    DamageMeshSettings _shown;
};

}
