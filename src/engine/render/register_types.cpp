#include "engine/render/register_types.h"

#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/camera_rig.h"
#include "engine/render/light.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/render_pass.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/shader.h"
#include "engine/render/sprite.h"
#include "engine/render/terrain.h"
#include "engine/render/texture.h"
#include "engine/render/video_clip.h"
#include "engine/render/video_player.h"

namespace Lib::Engine
{

void RegisterRenderTypes(TypeTable& types)
{
    types.Add<Bounds>();
    types.Add<CompareFunction>();
    types.Add<StencilOperation>();
    types.Add<Texture>();
    types.Add<RenderTexture>();
    types.Add<Shader>();
    types.Add<Material>();
    types.Add<Mesh>();
    types.Add<Renderer>();
    types.Add<MeshRenderer>();
    types.Add<Camera>();
    types.Add<Light>();
    types.Add<RenderPassEvent>();
    types.Add<Sprite>();
    types.Add<VideoClip>();
    types.Add<VideoPlayer>();
    types.Add<RendererFeature>();
    types.Add<RenderPipelineAsset>();
    types.Add<VirtualCamera>();
    types.Add<CameraRig>();
    types.Add<TerrainData>();
    types.Add<Terrain>();

    ContentChecks::Add("material properties", Material::CheckContent);
}

}
