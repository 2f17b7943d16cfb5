/*
 * Shows the mesh of the vignette or damage overlay on a scene node. OnCreated gives the node's
 * renderer an empty mesh and a material, both owned here; later, Show in the header asks for
 * screen changes and refills that same mesh through SetMesh.
 */
#include "client/presentation/features/mesh_generator_previews.h"

#include "engine/describe/type_builder.h"
#include "engine/device/screen.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene_node.h"

namespace App::Client::Battle::Graphics::VignetteAndDamage
{

using namespace Lib::Engine;

void AMeshGeneratorPreview::OnCreated()
{
    _mesh = std::make_unique<Mesh>();
    _material = std::make_unique<Material>(Shader::Find("Hidden/Custom/VignettePostShader"));
    // Not tested for null, as Describe declares that this component needs a MeshRenderer.
    auto renderer = Node().FindComponent<MeshRenderer>();
    renderer->Mesh = _mesh.get();
    renderer->SetSharedMaterial(_material.get());
}

ScreenGrid AMeshGeneratorPreview::GridOfScreen() const { return {{Screen::Width, Screen::Height}, _cellSize}; }

bool AMeshGeneratorPreview::TakeScreenChange()
{
    const Vector2 size(Screen::Width, Screen::Height);
    // Asking also stores the size, so each change is reported once only.
    return std::exchange(_screenSize, size) != size;
}

void AMeshGeneratorPreview::SetMesh(const ScreenGrid& grid, const Factors& factors)
{
    // The factors serve twice: first to generate the triangles, then the mesh made from them.
    _mesh->SetData(grid.GenerateMesh(grid.GenerateTriangles(factors), factors));
}

void AMeshGeneratorPreview::Describe(TypeBuilder<AMeshGeneratorPreview>& type)
{
    type.Define<SceneBehaviour>({FIELD(_cellSize)});
    type.Needs<MeshRenderer>();
}

void VignetteMeshGeneratorTest::Describe(TypeBuilder<VignetteMeshGeneratorTest>& type)
{
    type.Define<AMeshGeneratorPreview>({FIELD(_settings)});
}

void DamageMeshGeneratorTest::Describe(TypeBuilder<DamageMeshGeneratorTest>& type)
{
    type.Define<AMeshGeneratorPreview>({FIELD(_settings)});
}

}
