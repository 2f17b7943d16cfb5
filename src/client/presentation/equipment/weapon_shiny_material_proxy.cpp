#include "client/presentation/equipment/weapon_shiny_material_proxy.h"

#include "engine/describe/type_builder.h"
#include "engine/render/mesh_renderer.h"
#include "engine_support/pooling/tree_parts.h"

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Equipment::Attachment
{

void WeaponShinyMaterialProxy::ApplyMaterial(const Color& color)
{
    Pooling::TreeParts<MeshRenderer>(Node()).ForEach([&](MeshRenderer& renderer) {
        renderer.SetSharedMaterial(Material);
        renderer.OwnMaterial()->SetMainColor(color);
    });
}

void WeaponShinyMaterialProxy::Describe(TypeBuilder<WeaponShinyMaterialProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Material, .Required = true)});
}

}
