#include "engine/render/register_types.h"

#include "engine/describe/type_table.h"
#include "engine/render/camera_rig.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/shader.h"
#include "engine/render/sprite.h"
#include "engine/render/terrain_data.h"
#include "engine/render/texture.h"
#include "engine/render/video_clip.h"

namespace Lib::Engine
{

void RegisterRenderTypes(TypeTable& types)
{
    types.Add<Texture>();
    types.Add<Shader>();
    types.Add<Material>();
    types.Add<Mesh>();
    types.Add<Sprite>();
    types.Add<VideoClip>();
    types.Add<RendererFeature>();
    types.Add<RenderPipelineAsset>();
    types.Add<VirtualCamera>();
    types.Add<CameraRig>();
    types.Add<TerrainLayer>();
    types.Add<TerrainData>();
}

void Texture::Describe(TypeBuilder<Texture>& type) { type.Define<Asset>({}); }
void Shader::Describe(TypeBuilder<Shader>& type) { type.Define<Asset>({}); }
void Material::Describe(TypeBuilder<Material>& type) { type.Define<Asset>({}); }
void Sprite::Describe(TypeBuilder<Sprite>& type) { type.Define<Asset>({FIELD(Image), FIELD(Area)}); }
void VideoClip::Describe(TypeBuilder<VideoClip>& type) { type.Define<Asset>({FIELD(File)}); }
void RendererFeature::Describe(TypeBuilder<RendererFeature>& type) { type.Define<Asset>({}); }

void Mesh::Describe(TypeBuilder<Mesh>& type)
{
    type.Define<Asset>({FIELD(Vertices), FIELD(TextureCoordinates), FIELD(Triangles)});
}

void RenderPipelineAsset::Describe(TypeBuilder<RenderPipelineAsset>& type)
{
    type.Define<Asset>({FIELD(RendererFeatures)});
}

}
