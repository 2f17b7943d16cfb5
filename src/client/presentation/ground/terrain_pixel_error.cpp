#include "client/presentation/ground/terrain_pixel_error.h"

#include "engine/describe/type_builder.h"
#include "engine/render/terrain.h"
#include "engine/scene/scene_node.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

void TerrainPixelError::OnCreated() { Node().FindComponent<Terrain>()->PixelError = OPTIMAL_TERRAIN_PIXEL_ERROR; }

void TerrainPixelError::Describe(TypeBuilder<TerrainPixelError>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Terrain>();
}

}
