/*
 * At creation this puts a portal actor at each start position that the provider lists, and once
 * DestroyAllPortals has been called, the next update removes them. The portals are found again
 * through the query, so no list of the created entities is kept.
 */
#include "server/world/player_portal_system.h"

#include "battle/actors/player_portal_config.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/astral_world_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/command_buffer.h"
#include "server/world/deployment/start_position_provider.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void PlayerPortalSystem::OnCreate()
{
    // those sleep at which nobody has started
    _portals = MakeQuery().All<Component::PlayerPortal::PlayerPortal>().IncludeDisabled();

    auto& astralWorld = *Configs::GameConfigProvider::Instance().GetGameConfig().AstralWorldConfig;
    for (auto id : _startPositions.StartPositions())
        CreateActorAtPosition(EntityManager(), _identities, _startPositions.GetPositionById(id), 0,
                              Lib::Engine::Deref(astralWorld.PlayerPortalConfig));
}

void PlayerPortalSystem::OnUpdate()
{
    // The flag is never lowered, so a portal that appeared later would be removed too.
    if (_destroyPortals)
        _portals.ForEach([&](Entity portal) { PostUpdateCommands().DestroyEntity(portal); });
}

}
