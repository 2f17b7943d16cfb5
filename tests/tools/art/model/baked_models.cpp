#include "tests/tools/art/model/baked_models.h"

#include "engine/animation/register_types.h"
#include "engine/assets/importer.h"
#include "engine/assets/register_types.h"
#include "engine/render/import/png_importer.h"
#include "engine/render/import/shader_importers.h"
#include "engine/render/register_types.h"
#include "engine/scene/node_files.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_steps.h"
#include "tools/art/model/model_importer.h"
#include "tools/art/picture/picture_importer.h"

#include <glm/geometric.hpp>

using namespace Lib::Engine;

void BakedModels::SetUpTestSuite()
{
    if (Importers::Find(".model"))
        return;
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    RegisterRenderTypes(Types());
    RegisterAnimationTypes(Types());
    Types().Seal();
    InstallSceneSteps();
    RegisterShaderImporter();
    RegisterPngImporter();
    Lib::Art::RegisterModelImporter();
    Lib::Art::RegisterPictureImporter();
}

std::string BakedModels::Build(Files files)
{
    files.try_emplace("Materials/Palette.shapes", "paint red #ff0000 #ff0000\npaint blue #0000ff #0000ff");
    files.try_emplace("Materials/Actor.asset", R"({ "$type": "Material" })");
    _content = {};
    _source.Files = std::move(files);

    static NodeTreeReader trees;
    auto build = std::make_shared<MemoryFolder>();
    _content = BuildContent(_source, *build, {.Trees = &trees, .WithBakes = true});
    SetPayloadFolder(build);

    std::string faults;
    for (auto& fault : _content.Faults)
        faults += fault + "\n";
    return faults;
}

float BakedModels::VolumeOf(const MeshData& mesh)
{
    float volume = 0;
    for (auto corner = mesh.Triangles.begin(); corner != mesh.Triangles.end(); corner += 3)
        volume +=
            glm::dot(mesh.Vertices[corner[0]], glm::cross(mesh.Vertices[corner[1]], mesh.Vertices[corner[2]])) / 6;
    return volume;
}
