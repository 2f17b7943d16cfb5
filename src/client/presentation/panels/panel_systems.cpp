#include "client/presentation/panels/panel_systems.h"

#include "client/presentation/panels/create_floating_text_system.h"
#include "client/presentation/panels/lift_own_panel_system.h"
#include "client/presentation/panels/panel_content_systems.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"
#include "engine/ecs/world.h"

namespace Mechanic
{

void RegisterPanelTypes(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Client;
    types.Add<StatsPanelProxy>();
    Lib::Engine::ECS::AddNodeComponents<StatsAttachmentPointProxy, InterfaceToWorldProxy, PixelPerfectCanvasProxy,
                                        FloatingTextProxy>(types);
}

}

namespace Mechanic::Battle::Impl::Client::System
{

AttachStatsSystem& AddPanelSystems(ECS::World& world, CreateIdentitySystem& views,
                                   const Teams::UpdateTeammateSystem& teammates)
{
    auto& panels = world.AddSystem<AttachStatsSystem>(views, teammates);
    world.AddSystem<StatsPanelVisibilitySystem>(views.IdentityMap, panels);
    world.AddSystem<UpdateHpStatSystem>(panels.IdentityToStatsMap);
    world.AddSystem<UpdateCastingTimerSystem>(panels.IdentityToStatsMap);
    world.AddSystem<CreateStatusIconSystem>(panels.IdentityToStatsMap);
    world.AddSystem<UpdateAttachedUiPositionSystem>();
    world.AddSystem<LiftOwnPanelSystem>(panels);
    world.AddSystem<CreateFloatingTextSystem>();
    return panels;
}

}
