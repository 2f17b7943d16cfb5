#include "server/managers/tutorial_battle_manager.h"

#include "battle/foundation/model/player_data.h"
#include "battle/foundation/model/tutorial_battle_params.h"
#include "config/app_settings/app_settings.h"
#include "config/meta/battle_pass_event_model.h"
#include "core/logging/debug_logger.h"
#include "engine/loop/clock.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Impl::Server
{

std::string_view TutorialBattleManager::GetSceneName() const
{
    return App::Settings::AppSettings::GetTutorialSceneName();
}

void TutorialBattleManager::SetPlayer(const Guid& playerId)
{
    _playerId = playerId;
    OnPlayerKnown.Raise(playerId);
}

void TutorialBattleManager::SetTutorialFlags(std::vector<std::string> flags)
{
    _flags = std::move(flags);
    if (!CurrentBattle())
        MakeParameters();
}

void TutorialBattleManager::MakeParameters()
{
    _currentBattleParams =
        std::make_unique<Model::TutorialBattleParams>("tutor_battle_" + std::to_string(BattleCounter()), _flags);
}

void TutorialBattleManager::OnUpdate()
{
    ABattleManager::OnUpdate();
    if (_timeToCreateNextTutorBattle > 0)
        _timeToCreateNextTutorBattle -= float(Lib::Engine::Clock::Delta());
}

bool TutorialBattleManager::IsReadyToCreateBattle() const
{
    return ABattleManager::IsReadyToCreateBattle() && _timeToCreateNextTutorBattle <= 0;
}

void TutorialBattleManager::CreateBattle()
{
    try
    {
        ABattleManager::CreateBattle();
    }
    catch (...)
    {
        Lib::Engine::Logging::DebugLogger::LogException(std::current_exception());
        PrepareNextBattle();
    }
}

void TutorialBattleManager::AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<PlayerBattle> playerEntrypoint,
                                                IPlayerBattleHandler& handler)
{
    RegisterEntrypoint(playerId, {std::move(playerEntrypoint), &handler});
    if (playerId != _playerId)
        return;
    _players.GetOrAdd(playerId);
    Admit(playerId);
}

void TutorialBattleManager::SetupPlayerForBattle(const Guid& playerId, PlayerState& state)
{
    // before he is bound, which tells him his team and his name
    _currentBattleParams->AddPlayerData(playerId, {});
    CurrentBattle()->AddTutorialPlayer(playerId);
    ABattleManager::SetupPlayerForBattle(playerId, state);
}

void TutorialBattleManager::CheckBattleEndConditions()
{
    using Tutorial::BattleTutorialManager;

    auto* battle = CurrentBattle();
    if (!battle || battle->IsDisposing() || battle->IsDead())
        return;
    if (!BattleTutorialManager::InstanceExists() || !BattleTutorialManager::Instance().IsTutorialFinished())
        return;

    if (_playerId)
    {
        FinishData result;
        result.Outcome = FinishData::MatchResult::Tutorial;
        FinishPlayer(*_playerId, false, result, IsDeveloper(*_playerId), {});
    }
    battle->Dispose();
    Lib::Engine::Destroy(BattleTutorialManager::Instance().Node().Root());
}

void TutorialBattleManager::FinishPlayer(const Guid& playerId, bool, const FinishData& finishData, bool,
                                         const BattlePassEvents&)
{
    auto* state = _players.Find(playerId);
    if (!state)
        return;
    state->FinishData = finishData;
    state->BattleState = PlayerBattleState::FinishedAlive;
    SendResult(playerId);
}

void TutorialBattleManager::FinishDeadBattle()
{
    if (CurrentBattle() && CurrentBattle()->IsDead())
        PrepareNextBattle();
}

void TutorialBattleManager::PrepareNextBattle()
{
    DropBattle();
    if (_playerId)
        _players.Add(*_playerId, {});
    MakeParameters();
    _timeToCreateNextTutorBattle = BATTLE_CREATE_DELAY;
}

}
