#include "server/players/player_battle.h"

#include "config/ab/feature_switcher.h"
#include "core/logging/debug_logger.h"
#include "net/battle/transport/peer_log.h"
#include "server/world/battle_world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server
{

using Deploy::Model::DeploySettings;

void PlayerBattle::UpdateBattle(BattleWorld& battle, std::vector<std::int32_t> startPoints)
{
    _startPositionIds = std::move(startPoints);
    if (_battle != &battle)
    {
        RemoveBattle();
        _battle = &battle;
        battle.AddPlayerBattleHandler(_player, _handler);
    }
    Invalidate();
}

void PlayerBattle::RemoveBattle()
{
    if (auto* battle = std::exchange(_battle, nullptr))
        battle->RemovePlayerBattleHandler(_player);
    _deploySettings.reset();
    _battleSettings.reset();
}

bool PlayerBattle::IsValid() const { return _battle && !_battle->IsDisposing() && !_battle->IsDead(); }

void PlayerBattle::Invalidate()
{
    if (!IsValid())
        return _handler.HandleBattleState(PlayerBattleState::None);
    GetDeploySettings();
    _battle->PlayerInvalidate(_player);
}

void PlayerBattle::AcceptInput(CommandsSnapshot commandsSnapshot)
{
    // The second slot is closed, and has no button. Who forges one would fight with two weapons.
    if (!App::Client::Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        std::erase_if(commandsSnapshot.FiredAbilities, [](auto& fired) {
            return fired.AbilityAction == Mechanic::Inventory::Model::AbilityActionEnum::SwitchWeapon;
        });

    // more than any hand can do; each may cost a cast
    const auto shorten = [](auto& events) { events.resize(std::min<std::size_t>(events.size(), 16)); };
    shorten(commandsSnapshot.FiredAbilities);
    shorten(commandsSnapshot.FiredConsumables);

    commandsSnapshot.Sanitize();
    _battle->AcceptInput(_player, commandsSnapshot);
}

void PlayerBattle::SelectStartPosition(std::int32_t positionId)
{
    if (std::ranges::count(_startPositionIds, positionId) == 0)
    {
        if (Lib::Net::PeerLog::Admits(_player))
            Lib::Engine::Logging::DebugLogger::LogError(
                Lib::Engine::Format("Start Position {0} does not exist for player {1}.", positionId, _player));
        return;
    }
    _selectedStartPosition = positionId;
    _battle->StartPositionCounter().RegisterPositionSelection(_player, positionId);
}

void PlayerBattle::ConfirmStartPosition()
{
    // with them comes his first selection
    if (!_deploySettings)
        GetDeploySettings();
    _battle->SpawnPlayerAtStartPosition(_player, _selectedStartPosition);
    _handler.HandleBattleState(PlayerBattleState::Active);
}

void PlayerBattle::GetDeploySettings()
{
    if (!_deploySettings)
    {
        _deploySettings = MakeDeploySettings();
        _selectedStartPosition = _deploySettings->StartPositionIdToInfo->EntryAt(0).Key;
    }
    UpdateDeathZoneData(*_deploySettings, _battle->GetDeathZone(), _battle->TimeLeftUntilAutoDeploy());
    UpdateStartPositionsPlayerDeployedCount(*_deploySettings, _battle->StartPositionCounter(), *_battle);
    _handler.HandleDeploySettings(*_deploySettings);
}

DeploySettings PlayerBattle::MakeDeploySettings() const
{
    DeploySettings settings;
    settings.PlayerGuid = _player;
    settings.StartPositionIdToInfo = _battle->StartPositionsFilter().GetFilteredPositions(_player);
    auto& teammates = settings.Teammates.emplace();
    for (auto& mate : _battle->TeamIdProvider().GetTeam(_player).Teammates)
        teammates.push_back({.Guid = mate.Guid, .Name = mate.Name, .ClassUid = mate.ClassMetaUid, .Color = mate.Color});
    return settings;
}

void PlayerBattle::GetBattleSettings()
{
    if (!_battleSettings)
        _battleSettings = {_battle->GetMonsterPreloadCount(), _battle->GetAllPlayersSkills()};
    _handler.HandleBattleSettings(*_battleSettings);
}

void PlayerBattle::CollectLoot(std::uint32_t lootId) { _battle->CollectLoot(_player, lootId); }
void PlayerBattle::ScrollSpectator(ScrollDirection direction) { _battle->ScrollSpectator(_player, direction); }

}
