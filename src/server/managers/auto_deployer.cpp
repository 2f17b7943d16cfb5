/*
 * Brings in the humans who are still missing once the time for choosing has run out, then closes
 * the portals. Whoever has a valid connection goes in through his entry point; for the others a
 * start position is picked here and given to the world directly.
 */
#include "server/managers/auto_deployer.h"

#include "server/players/player_battle.h"
#include "server/world/battle_world.h"
#include "server/world/player_portal_system.h"

namespace Mechanic::Battle::Impl::Server
{

void AutoDeployer::Execute(const Lib::Engine::Map<Guid, Model::BattleManagerPlayerState>& players)
{
    if (_battleWorld.IsDisposing() || _battleWorld.IsDead() || _battleWorld.TimeLeftUntilAutoDeploy() > 0)
        return;

    // Those already deployed are skipped, so a call in a later frame brings in only who is still
    // missing.
    for (auto& [player, state] : players)
        if (!state.IsBotPlayer && !_battleWorld.IsPlayerDeployed(player))
            Deploy(player, state);
    _battleWorld.PlayerPortalSystem().DestroyAllPortals();
}

void AutoDeployer::Deploy(const Guid& player, const Model::BattleManagerPlayerState& state)
{
    // where he has pointed last
    if (auto* connection = _entryPoints.Find(player); connection && connection->EntryPoint->IsValid())
        return connection->EntryPoint->ConfirmStartPosition();

    auto position =
        _battleWorld.FeatureSwitcher().SlowerGameplayEnabled()
            ? _battleWorld.StartPositionsFilter().GetFilteredPositions(player).EntryAt(0).Key
            : _battleWorld.StartPositionProvider().GetStartPositionIdFarthestFromDeathZone(state.StartPositions);
    _battleWorld.SpawnPlayerAtStartPosition(player, position);
}

}
