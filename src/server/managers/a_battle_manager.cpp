#include "server/managers/a_battle_manager.h"

#include "battle/foundation/model/i_battle_params.h"
#include "core/logging/debug_logger.h"
#include "engine/base/type_name.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scenes.h"
#include "server/managers/auto_deployer.h"
#include "server/managers/server_app.h"
#include "server/players/player_battle.h"
#include "server/world/battle_world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server
{

using Lib::Engine::Format;
using Lib::Engine::Guid;
using Lib::Engine::Logging::DebugLogger;
using enum PlayerBattleState;

static bool IsFinished(const Model::BattleManagerPlayerState& state)
{
    return state.BattleState == Dead || state.BattleState == FinishedAlive;
}

ABattleManager::ABattleManager() = default;
ABattleManager::~ABattleManager() { DropBattle(); }

void ABattleManager::OnUpdate()
{
    FinishDeadBattle();
    CreateBattleIfReady();
    if (_currentBattle)
        AutoDeployer(*_currentBattle, _entryPoints).Execute(_players);
    CheckBattleEndConditions();
}

void ABattleManager::CreateBattleIfReady()
{
    if (IsReadyToCreateBattle())
        CreateBattle();
}

void ABattleManager::OnDestroy()
{
    if (_currentBattle)
        _currentBattle->Dispose();
    DropBattle();
    BattleWorld::DestroyAll();
    Lib::Engine::InstallLoop(Lib::Engine::DefaultLoop());
}

bool ABattleManager::IsReadyToCreateBattle() const
{
    return !_currentBattle && _currentBattleParams && _currentBattleParams->IsValid() &&
           Lib::Engine::IsSceneLoaded(GetSceneName());
}

void ABattleManager::CreateBattle()
{
    _currentBattle = std::make_unique<BattleWorld>(
        *_currentBattleParams, *this, App::Server::ServerApp::StatEventEmitter(), Staging ? *Staging : BattleStaging());
    ++_battleCounter;
    OnBattleCreated.Raise();

    for (auto& [playerId, state] : _players)
        if (!state.IsBotPlayer)
            SetupPlayerForBattle(playerId, state);
}

void ABattleManager::DropBattle()
{
    for (auto& [playerId, connection] : _entryPoints)
        connection.EntryPoint->RemoveBattle();
    _currentBattle.reset();
    _currentBattleParams.reset();
    _players.Clear();
}

void ABattleManager::SetupPlayerForBattle(const Guid& playerId, PlayerState& state)
{
    if (state.StartPositions.empty())
        state.StartPositions = _currentBattle->StartPositionProvider().StartPositions();
    if (auto* connection = _entryPoints.Find(playerId))
        connection->EntryPoint->UpdateBattle(*_currentBattle, state.StartPositions);
}

void ABattleManager::RegisterEntrypoint(const Guid& playerId, EntryPointInfo entryPoint)
{
    RemovePlayerEntrypoint(playerId);
    _entryPoints.Add(playerId, std::move(entryPoint));
}

void ABattleManager::Admit(const Guid& playerId)
{
    if (_currentBattle)
        SetupPlayerForBattle(playerId, _players.At(playerId));
    else
        _entryPoints.At(playerId).Handler->HandleBattleState(Deployment);
}

void ABattleManager::RemovePlayerEntrypoint(const Guid& playerId)
{
    if (auto* connection = _entryPoints.Find(playerId))
        connection->EntryPoint->RemoveBattle();
    _entryPoints.Remove(playerId);
}

void ABattleManager::SendResult(const Guid& playerId) const
{
    auto* consumer = _currentBattle ? _currentBattle->Consumers().Find(playerId) : nullptr;
    if (auto* result = GetPlayerFinishData(playerId); result && consumer)
        (*consumer)->HandleBattleResult(*result);
}

bool ABattleManager::AnyHumanPlayerCanPlay() const
{
    return std::ranges::any_of(_players,
                               [](auto& player) { return !player.Value.IsBotPlayer && !IsFinished(player.Value); });
}

std::vector<Guid> ABattleManager::NotFinishedPlayers() const
{
    std::vector<Guid> players;
    for (auto& [playerId, state] : _players)
        if (!IsFinished(state))
            players.push_back(playerId);
    return players;
}

std::int32_t ABattleManager::ActivePlayersCount() const
{
    return std::int32_t(std::ranges::count_if(_players, [](auto& player) {
        return player.Value.BattleState == Deployment || player.Value.BattleState == Active;
    }));
}

bool ABattleManager::IsDeveloper(const Guid& playerId) const
{
    auto* state = _players.Find(playerId);
    return !state || state->IsDeveloper;
}

bool ABattleManager::IsPlayerFinished(const Guid& playerId) const
{
    auto* state = _players.Find(playerId);
    return state && IsFinished(*state);
}

const Model::BattlePlayerFinishData* ABattleManager::GetPlayerFinishData(const Guid& playerId) const
{
    auto* state = _players.Find(playerId);
    return state && state->FinishData ? &*state->FinishData : nullptr;
}

std::string ABattleManager::GetPlayerFlags(const Guid& playerId) const
{
    auto* state = _players.Find(playerId);
    return state ? state->Flags : "";
}

void ABattleManager::HandlePlayerDeployed(const Guid& playerId, Vector2 position, bool isDeveloper)
{
    auto* state = _players.Find(playerId);
    if (!state || state->BattleState != Deployment)
        return DebugLogger::LogError(Lib::Engine::ShortTypeName(typeid(*this)),
                                     state
                                         ? Format("Duplicate deployment for player {0}!", playerId)
                                         : Format("{0}: Unknown player guid: {1}!", "HandlePlayerDeployed", playerId));

    state->BattleState = Active;
    if (!state->IsBotPlayer && _currentBattle)
        _currentBattle->BattleStatistics().PlayerDeployed(playerId, position, isDeveloper, state->Flags);
}

void ABattleManager::HandlePlayerDeath(const Guid& playerId, const FinishData& playerFinishData, bool isDeveloper,
                                       const BattlePassEvents& battlePassEvents)
{
    FinishPlayer(playerId, true, playerFinishData, isDeveloper, battlePassEvents);
}

void ABattleManager::HandlePlayerVictory(const Guid& playerId, const FinishData& playerFinishData, bool isDeveloper,
                                         const BattlePassEvents& battlePassEvents)
{
    FinishPlayer(playerId, false, playerFinishData, isDeveloper, battlePassEvents);
}

void ABattleManager::HandleBotRegistration(const Guid& botGuid,
                                           const std::vector<Shared::Component::Inventory::Card>& botSkills,
                                           std::int32_t teamId)
{
    _players.Set(botGuid, {}).IsBotPlayer = true;
    _currentBattleParams->Bots.Set(botGuid, {botSkills, teamId});
}

void ABattleManager::MarkPlayerAsDying(Shared::Component::Subject toBeDeadPlayer)
{
    // A winner may die in the tick of his win. No result would follow, and the battle would wait for him for ever.
    auto* state = _currentBattle ? _players.Find(_currentBattle->GetPlayerId(toBeDeadPlayer.Id)) : nullptr;
    if (state && !IsFinished(*state))
        state->BattleState = Dying;
}

}
