#include "client/battle/input/register_types.h"

#include "client/battle/hud/deployment/register_types.h"
#include "client/battle/hud/hud_root.h"
#include "client/battle/hud/register_types.h"
#include "client/battle/input/pc_input_controller.h"
#include "client/battle/preloading/object_pool_preloader.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"

namespace App::Client::Battle
{

void RegisterInputTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Views::HudRoot>();
    Views::RegisterHudTypes(types);
    Views::RegisterDeploymentTypes(types);
    Lib::Engine::ECS::AddNodeComponents<Views::PcInputController>(types);
    types.Add<Lib::Engine::Pooling::ObjectPoolPreload>();
    types.Add<Lib::Engine::Pooling::ObjectPoolPreloader>();
}

}
