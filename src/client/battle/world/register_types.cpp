#include "client/battle/world/register_types.h"

#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/match/ground/world_positions.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "client/battle/world/camera_proxy.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"

namespace Mechanic::Battle::Impl::Client
{

void RegisterClientWorldTypes(Lib::Engine::TypeTable& types)
{
    using namespace Shared::Configs;

    types.Add<CameraProxy>();
    types.Add<SmoothTransformProxy>();

    ComponentRegistration()
        .AddInstances<Lib::Engine::ECS::SceneNodeEntity, CameraProxy, SmoothTransformProxy, FeedbackView,
                      StatusFeedbackView, VfxMannequin, Shared::WorldPositionReferenceBehaviour>();
}

}
