#pragma once

#include "client/presentation/ground/terrain_rect.h"
#include "config/app_settings/graphics_quality_tier.h"
#include "engine/render/material.h"
#include "engine/scene/scene_behaviour.h"

#include <memory>

namespace Lib::Engine
{
class Camera;
class Mesh;
class RenderTexture;
class SceneInstance;
}

namespace App::Client::Battle::Graphics::TerrainRT
{

struct TerrainDataSettings
{
    // each with the weights of four layers
    std::vector<Lib::Engine::Ref<Lib::Engine::Texture>> SplatControls;
    std::vector<Lib::Engine::Ref<Lib::Engine::Texture>> DiffuseTextures;
    std::vector<float> SplatTileSize;
    Lib::Engine::Vector2 TerrainSize{0, 0};

    static void Describe(Lib::Engine::TypeBuilder<TerrainDataSettings>& type);
};

// Blending the ground's layers in every pixel of every frame is dear. So their mix lies in one texture, a window on the
// world as large as what the culling camera sees, and the ground only reads that.
//
// - The texture repeats over the world: when the window moves, only the strips that enter it are blended.
// - Shaders find it in the globals "_TerrainRT" and "_CameraWidthHeightWS".
// - The camera is taken to look north from its locked height.
class TerrainRTManager : public Lib::Engine::SceneBehaviour
{
public:
    TerrainDataSettings Settings; // without splats: those of the node's terrain
    // Lies on the ground as the splats do. Its green darkens it at the foot of props.
    Lib::Engine::Ref<Lib::Engine::Texture> Shade;
    bool Rendering = true;

    TerrainRTManager();
    ~TerrainRTManager() override;

    // It follows the player's quality, and can be set in between.
    int PixelsPerMeter() const { return _pixelsPerMeter; }
    void SetPixelsPerMeter(int pixels) { _pixelsPerMeter = pixels; }

    // since it began
    std::int64_t PixelsBlended() const { return _pixelsBlended; }

    static void Describe(Lib::Engine::TypeBuilder<TerrainRTManager>& type);

private:
    // They are drawn in their order, each over the whole piece.
    virtual std::vector<std::unique_ptr<Lib::Engine::Material>> CreateBlendMaterials() = 0;
    virtual void SetTextureDataToBlendMaterial(std::size_t index, Lib::Engine::Material& material) = 0;

    void OnCreated() override;
    void OnLateUpdate() override;

    void TakeSettingsFromTerrain();
    void OnSceneLoaded(Lib::Engine::SceneInstance& scene);
    void Initialize(Lib::Engine::Ref<Lib::Engine::Camera> targetCamera);
    void OnQualityChanged(Mechanic::Settings::Model::GraphicsQualityTier tier);
    void FitWindow();
    void MakeTexture();
    void Blend(const TerrainRect& piece);

    Lib::Engine::Ref<Lib::Engine::Camera> _targetCamera;
    Lib::Engine::Ref<Lib::Engine::Camera> _reprojectionCamera; // never on: it only gives its matrices
    std::unique_ptr<Lib::Engine::Material> _receiverMaterial;
    std::vector<std::unique_ptr<Lib::Engine::Material>> _blendMaterials;
    std::unique_ptr<Lib::Engine::Mesh> _quadMesh;
    std::unique_ptr<Lib::Engine::RenderTexture> _rt;

    Lib::Engine::Matrix4 _fittedProjection{0};
    glm::ivec2 _cameraSizeWS{0, 0}; // the window, in whole units
    float _offset = 0;              // from the camera north to the window's middle
    int _pixelsPerMeter = 28;

    std::optional<TerrainRect> _drawnWindow;
    std::vector<TerrainRect> _meshRects;
    std::int64_t _pixelsBlended = 0;
};

// One material for each four layers.
class TerrainRTManager4x4 final : public TerrainRTManager
{
public:
    static void Describe(Lib::Engine::TypeBuilder<TerrainRTManager4x4>& type);

private:
    std::vector<std::unique_ptr<Lib::Engine::Material>> CreateBlendMaterials() override;
    void SetTextureDataToBlendMaterial(std::size_t index, Lib::Engine::Material& material) override;
};

}
