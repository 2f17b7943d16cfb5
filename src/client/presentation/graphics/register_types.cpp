/*
 * Adds the graphics module's scene behaviours and render features to the engine's type table.
 * RegisterGraphicsTypes is the one entry point; it adds the general types itself and passes the
 * same table on to two local helpers, one for the map and one for the features. The list is
 * written by hand, so a new type has to be added here as well as described.
 */
#include "client/presentation/graphics/register_types.h"

#include "client/presentation/buildings/streamed_buildings.h"
#include "client/presentation/features/death_zone_render_feature.h"
#include "client/presentation/features/fast_bloom.h"
#include "client/presentation/features/mesh_generator_previews.h"
#include "client/presentation/features/render_objects_feature.h"
#include "client/presentation/features/vignette_and_damage_render_feature.h"
#include "client/presentation/features/zarvik_render_feature.h"
#include "client/presentation/graphics/battle_view.h"
#include "client/presentation/graphics/camera_rig_lock_camera_y.h"
#include "client/presentation/graphics/culling_camera.h"
#include "client/presentation/graphics/developer_helpers.h"
#include "client/presentation/graphics/scene_objects_rotation_and_scale_editor.h"
#include "client/presentation/ground/map_scenery.h"
#include "client/presentation/ground/terrain_pixel_error.h"
#include "client/presentation/ground/terrain_rt_manager.h"
#include "client/presentation/streaming/streaming_objects_provider.h"
#include "client/presentation/streaming/streaming_spatial_partition.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Graphics
{

using Lib::Engine::TypeTable;

// Local to this file, so these types reach the table only through RegisterGraphicsTypes.
static void RegisterMapTypes(TypeTable& types)
{
    types.Add<MapScenery>();
    types.Add<TerrainPixelError>();
    types.Add<TerrainRT::TerrainRTManager>();
    // A type of its own beside TerrainRTManager, with its own entry.
    types.Add<TerrainRT::TerrainRTManager4x4>();
    types.Add<Streaming::StreamingObjectsProvider>();
    types.Add<Streaming::StreamingSpatialPartition>();
    types.Add<Views::Buildings::StreamedBuildings>();
}

static void RegisterFeatures(TypeTable& types)
{
    types.Add<DeathZoneRenderFeature>();
    types.Add<Zarvik::ZarvikRenderFeature>();

    using namespace VignetteAndDamage;
    // The using directive above holds to the end of this function, so names from VignetteAndDamage
    // need no prefix here.
    types.Add<VignetteAndDamageRenderFeature>();
    types.Add<AMeshGeneratorPreview>();
    types.Add<VignetteMeshGeneratorTest>();
    types.Add<DamageMeshGeneratorTest>();

    types.Add<RenderObjectsFeature>();
    types.Add<Bloom::FastBloomObjectsRenderFeature>();
    types.Add<Bloom::FastBloomRenderFeature>();
}

void RegisterGraphicsTypes(TypeTable& types)
{
    types.Add<Culling::CullingCamera>();
    types.Add<Culling::CullingRoot>();
    // Shares a namespace with the Zarvik feature but is a scene behaviour, so it is listed here
    // and not among the features.
    types.Add<Zarvik::CameraRigLockCameraY>();
    // No build condition surrounds the developer helpers, so they are added wherever this function
    // is called.
    types.Add<Helpers::RenderDocPermissionRequester>();
    types.Add<Helpers::SimpleCameraMove>();
    types.Add<SceneTools::SceneObjectsRotationAndScaleEditor>();
    types.Add<Views::BattleView>();
    RegisterMapTypes(types);
    RegisterFeatures(types);
}

}
