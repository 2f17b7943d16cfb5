#include "client/presentation/ground/terrain_rt_manager.h"

#include "app/client/client_app.h"
#include "client/presentation/graphics/camera_rig_lock_camera_y.h"
#include "client/presentation/graphics/culling_camera.h"
#include "engine/assets/catalogue.h"
#include "engine/base/engine_log.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/draw_now.h"
#include "engine/render/graphics.h"
#include "engine/render/render_texture.h"
#include "engine/render/terrain.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine_support/rendering/mesh_generator.h"

namespace App::Client::Battle::Graphics::TerrainRT
{

using namespace Lib::Engine;
using Mechanic::Settings::Model::GraphicsQualityTier;

TerrainRTManager::TerrainRTManager() = default;
TerrainRTManager::~TerrainRTManager() = default;

void TerrainRTManager::OnCreated()
{
    if (!HasGraphics())
        return Destroy(*this);

    if (Settings.SplatControls.empty())
        TakeSettingsFromTerrain();
    Initialize(Culling::CullingCamera::Find());
    SceneLoaded().Add({this, &TerrainRTManager::OnSceneLoaded});
}

void TerrainRTManager::TakeSettingsFromTerrain()
{
    auto terrain = Node().FindComponent<Terrain>();
    if (!terrain || !terrain->Data)
        return;
    Settings = {terrain->Data->Splats, {}, {}, terrain->Data->Size};
    for (auto& layer : terrain->Data->Layers)
    {
        Settings.DiffuseTextures.push_back(layer.Image);
        Settings.SplatTileSize.push_back(layer.TileSize);
    }
}

void TerrainRTManager::OnSceneLoaded(SceneInstance& scene)
{
    if (scene.Name() == "Battle")
        Initialize(Culling::CullingCamera::Find());
}

void TerrainRTManager::Initialize(Ref<Camera> targetCamera)
{
    if (!targetCamera || _targetCamera)
        return;

    if (auto terrain = Node().FindComponent<Terrain>())
    {
        _receiverMaterial = std::make_unique<Material>(Shader::Find("Custom/TerrainRTReceiver"));
        terrain->SetSharedMaterial(_receiverMaterial.get());
    }
    _reprojectionCamera =
        Instantiate(*Catalogue::LoadResource<SceneNode>("ReprojectionCamera"), &Node()).FindComponent<Camera>();
    _quadMesh = MeshGenerator::GenerateQuad();
    _meshRects.reserve(8);
    _blendMaterials = CreateBlendMaterials();
    for (std::size_t i = 0; i < _blendMaterials.size(); ++i)
        SetTextureDataToBlendMaterial(i, *_blendMaterials[i]);
    _targetCamera = targetCamera;

    if (ClientApp::InstanceExists())
        ClientApp::Instance().Settings.GraphicsQuality.SubscribeAndFire({this, &TerrainRTManager::OnQualityChanged});
}

void TerrainRTManager::OnQualityChanged(GraphicsQualityTier tier)
{
    static constexpr int pixelsByTier[] = {25, 25, 28, 30, 32, 35};
    if (const auto index = std::size_t(tier); index < std::size(pixelsByTier))
        SetPixelsPerMeter(pixelsByTier[index]);
}

void TerrainRTManager::OnLateUpdate()
{
    if (!_targetCamera || !Rendering)
        return;
    if (const auto projection = _targetCamera->ProjectionMatrix(); projection != _fittedProjection)
    {
        _fittedProjection = projection;
        FitWindow();
    }
    if (!_rt || _rt->Width() != _cameraSizeWS.x * _pixelsPerMeter)
        MakeTexture();

    const Vector3 camera = _targetCamera->GetTransform().Position();
    const Vector2 middle = Vector2(camera.x, camera.z + _offset) * float(_pixelsPerMeter);
    const Pixel size = _cameraSizeWS * _pixelsPerMeter;
    const Pixel corner = Pixel(TruncTo<int>(middle.x), TruncTo<int>(middle.y)) - size / 2;
    const TerrainRect window{corner, corner + size};
    if (window == _drawnWindow)
        return;

    const auto previousTarget = DrawNow::ActiveTarget();
    DrawNow::SetActiveTarget(_rt.get());
    DrawNow::PushMatrices();
    DrawNow::SetMatrices(_reprojectionCamera->ViewMatrix(), _reprojectionCamera->ProjectionMatrix());
    ListNewPieces(std::exchange(_drawnWindow, window), window, _meshRects);
    for (auto& piece : _meshRects)
        Blend(piece);
    DrawNow::PopMatrices();
    DrawNow::SetActiveTarget(previousTarget);
}

void TerrainRTManager::FitWindow()
{
    auto& camera = *_targetCamera;
    const auto corners = camera.FrustumCorners(camera.Far);
    const Vector3 down = glm::normalize(camera.GetTransform().DirectionToWorld(corners[0]));

    // from where the view's lower edge is 1 above the ground to the top of the far plane
    const float south = down.z * (-(Zarvik::CameraRigLockCameraY::CameraPositionY - 1) / down.y);
    const float north = camera.GetTransform().DirectionToWorld(corners[1]).z;
    const int height = 2 * std::max(TruncTo<int>(std::ceil(std::ceil(north - south) * 0.5f)), 1);
    const int aspect = std::max(TruncTo<int>(std::ceil(2 * corners[2].x / float(height))), 1);

    _offset = (north + south) * 0.5f;
    if (const glm::ivec2 size(height * aspect, height); std::exchange(_cameraSizeWS, size) != size)
        _rt.reset();
}

void TerrainRTManager::MakeTexture()
{
    // a window can be dragged to any shape
    if (const int largest = CurrentGraphicsInfo().LargestTextureSize; largest > 0)
        _pixelsPerMeter = std::clamp(largest / _cameraSizeWS.x, 1, std::max(_pixelsPerMeter, 1));

    const Pixel size = _cameraSizeWS * _pixelsPerMeter;
    _rt = std::make_unique<RenderTexture>("TerrainRT", size.x, size.y, 0, TextureSettings{.Repeats = true});
    _drawnWindow.reset();

    const Vector2 half = Vector2(_cameraSizeWS) / 2.f;
    _reprojectionCamera->OrthographicSize = half.y;
    _reprojectionCamera->SetTargetTexture(_rt.get());
    _reprojectionCamera->GetTransform().SetPosition({half.x, 10, half.y});

    GlobalShaderValues().SetTexture(ShaderPropertyId("_TerrainRT"), _rt.get());
    GlobalShaderValues().SetVector(ShaderPropertyId("_CameraWidthHeightWS"), Vector4(Vector2(_cameraSizeWS), 0, 0));
    GlobalShaderValues().SetVector(ShaderPropertyId("_TerrainSize"), Vector4(Settings.TerrainSize, 0, 0));
    GlobalShaderValues().SetVector(ShaderPropertyId("_TerrainPositionWS"), Vector4(GetTransform().Position(), 0));
    for (auto& material : _blendMaterials)
    {
        material->SetFloat(ShaderPropertyId("_PixelsPerMeter"), float(_pixelsPerMeter));
        material->SetTexture(ShaderPropertyId("_Shade"), Shade);
    }
}

void TerrainRTManager::Blend(const TerrainRect& piece)
{
    static const int offsetId = ShaderPropertyId("_RealBlendMeshMinPositionWS");

    auto inWorld = [&](Pixel pixel) { return Vector2(pixel) / float(_pixelsPerMeter); };
    const auto placed = piece.PlaceOnGrid(_cameraSizeWS * _pixelsPerMeter);
    const Vector2 offset = inWorld(piece.Min - placed.Min), middle = inWorld(placed.Min + placed.Max) / 2.f;
    auto& camera = _reprojectionCamera->GetTransform();
    const auto model = PoseMatrix({middle.x, camera.Position().y - (_reprojectionCamera->Near + 1), middle.y},
                                  camera.Rotation(), Vector3(inWorld(piece.Size()), 1));

    for (auto& material : _blendMaterials)
    {
        material->SetVector(offsetId, {offset.x, 0, offset.y, 0});
        if (DrawNow::SetPass(*material, 0))
            DrawNow::DrawMesh(*_quadMesh, model);
        else
            EngineLog::Error("SetPass Failed.");
    }
    _pixelsBlended += piece.Size().x * piece.Size().y;
}

std::vector<std::unique_ptr<Material>> TerrainRTManager4x4::CreateBlendMaterials()
{
    std::vector<std::unique_ptr<Material>> materials;
    for (std::size_t i = 0; i < Settings.SplatControls.size(); ++i)
        materials.push_back(std::make_unique<Material>(
            Shader::Find(i == 0 ? "Hidden/Custom/TerrainRTBlend" : "Hidden/Custom/TerrainRTBlendAdd")));
    return materials;
}

void TerrainRTManager4x4::SetTextureDataToBlendMaterial(std::size_t index, Material& material)
{
    material.SetTexture(ShaderPropertyId("_Control0"), Settings.SplatControls[index]);
    Vector4 tileSizes(0);
    for (int slot = 0; slot < 4; ++slot)
        if (const auto layer = 4 * index + slot; layer < Settings.DiffuseTextures.size())
        {
            material.SetTexture(ShaderPropertyId(Format("_Splat{0}Tex", slot)), Settings.DiffuseTextures[layer]);
            tileSizes[slot] = Settings.SplatTileSize.at(layer);
        }
    material.SetVector(ShaderPropertyId("_SplatTileSize"), tileSizes);
}

void TerrainDataSettings::Describe(TypeBuilder<TerrainDataSettings>& type)
{
    type.Define({FIELD(SplatControls), FIELD(DiffuseTextures), FIELD(SplatTileSize), FIELD(TerrainSize)});
}

void TerrainRTManager::Describe(TypeBuilder<TerrainRTManager>& type)
{
    type.Define<SceneBehaviour>({FIELD(Settings), FIELD(Shade)});
    type.OrderNumber(Culling::CullingCamera::OrderOfFollowers);
}

void TerrainRTManager4x4::Describe(TypeBuilder<TerrainRTManager4x4>& type) { type.Define<TerrainRTManager>({}); }

}
