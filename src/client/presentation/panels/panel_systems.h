#pragma once

#include "client/presentation/panels/attach_stats_system.h"
#include "engine/describe/forward.h"

namespace Mechanic
{

void RegisterPanelTypes(Lib::Engine::TypeTable& types);

}

namespace Mechanic::Battle::Impl::Client::System
{

// Panels above actors and floating texts. Whoever ends an identity tells the system that comes back.
AttachStatsSystem& AddPanelSystems(ECS::World& world, CreateIdentitySystem& views,
                                   const Teams::UpdateTeammateSystem& teammates);

}
