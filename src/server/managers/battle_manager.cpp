/*
 * Takes a match from the meta server through to its last report. SetBattleMetaData stores
 * parameters and participants, the inherited update makes the world, and CreateBattle reports the
 * start or gives the battle up. FinishPlayer records a result and sends it out; SetPlayerReward
 * adds the reward, passes the result to the player and raises the flag that lets
 * CheckBattleEndConditions dispose of the world. FinishDeadBattle, in a later update, finds the
 * world dead and clears up for the next match.
 */
#include "server/managers/battle_manager.h"

#include "battle/foundation/model/battle_parameters.h"
#include "config/ab/ab_config_context.h"
#include "config/ab/flag_config.h"
#include "config/app_settings/app_settings.h"
#include "core/logging/debug_logger.h"
#include "server/presence/battle_presence.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Impl::Server
{

using App::Settings::AppSettings;
using Lib::Engine::Logging::DebugLogger;

BattleManager::BattleManager(const Presence::Impl::Client::PresenceMechanic& presenceMechanic, bool authorize)
    : _battleHttpPresence(presenceMechanic.GetPlayerEntrypoint(*this)),
      _useAuthorization(authorize)
{
    // Looks the parameters up at each call, so the flags follow the current battle and are null
    // while there is none. It holds a bare pointer to this manager, which is why the destructor
    // must clear it.
    AppSettings::BattleFlags = [this] { return _currentBattleParams ? &_currentBattleParams->FlagsProvider : nullptr; };
}

BattleManager::~BattleManager() { AppSettings::BattleFlags = nullptr; }

std::string_view BattleManager::GetSceneName() const { return AppSettings::GetBattleMapSceneName(); }
// Path tables are asked for unless the staging brings a Ground of its own.
void BattleManager::LoadBattleSceneOnServer() { _map.Load(GetSceneName(), !Staging || !Staging->Ground); }

void BattleManager::OnUpdate()
{
    // The presence is not updated either while a map loads. IsLoading also stays true after a
    // failed load, so no battle starts while the process is quitting.
    if (IsLoadingMap())
        return;
    ABattleManager::OnUpdate();
    _battleHttpPresence->OnUpdate();
}

void BattleManager::OnDestroy()
{
    ABattleManager::OnDestroy();
    // False has the same meaning as in CloseBattle: no other battle will follow here.
    _battleHttpPresence->BattleFinish(false);
    _battleHttpPresence->Dispose();
}

bool BattleManager::IsHuman(const Guid& playerId) const
{
    auto* state = _players.Find(playerId);
    return state && !state->IsBotPlayer;
}

void BattleManager::AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<PlayerBattle> playerEntrypoint,
                                        IPlayerBattleHandler& handler)
{
    // a stranger's stays too: the next match may be his
    RegisterEntrypoint(playerId, {std::move(playerEntrypoint), &handler});
    if (IsHuman(playerId) || (!_useAuthorization && !CurrentBattle()))
        Admit(playerId);
}

void BattleManager::SetBattleMetaData(const std::string& battleId, std::int32_t squadCapacity,
                                      const std::vector<Presence::PlayerData>& players, const std::string& scenarioId,
                                      const std::vector<std::string>& flags)
{
    // Valid parameters already held win. Further calls change nothing until the battle is dropped.
    if (_currentBattleParams && _currentBattleParams->IsValid())
        return;

    ABConfigContext::SetServerFlags(flags);
    // Must be in place before the map is loaded below, because AppSettings reads the battle's
    // flags from these parameters.
    _currentBattleParams = std::make_unique<Model::BattleParameters>(battleId, scenarioId, squadCapacity, flags);
    for (auto& player : players)
        if (auto playerId = Presence::PlayerIdOf(player))
        {
            // Comes first, because the flags for his state are read back from this entry.
            _currentBattleParams->AddPlayerData(*playerId, player);
            auto& state = _players.GetOrAdd(*playerId);
            state.IsDeveloper = player.IsDeveloper;
            state.Flags = _currentBattleParams->Players.At(*playerId).Flags;
        }

    // the client in this process loads the map only once it hears of the start
    if (AppSettings::ShouldRunClientAndServer())
        _battleHttpPresence->BattleStart(0);
    else if (AppSettings::ShouldRunOnlyServer())
        LoadBattleSceneOnServer();
}

void BattleManager::CreateBattle()
{
    try
    {
        ABattleManager::CreateBattle();
    }
    catch (...)
    {
        DebugLogger::LogException(std::current_exception());
        // GiveUpBattle drops the world, so ReportStart, which needs one, must not follow.
        return GiveUpBattle();
    }
    ReportStart(*CurrentBattle());
}

void BattleManager::ReportStart(BattleWorld& battle)
{
    // With a client in this process the start was already reported by SetBattleMetaData, with 0
    // bots. A dedicated server reports only now, when the number of bots is known.
    if (AppSettings::ShouldRunOnlyServer())
        _battleHttpPresence->BattleStart(battle.InitialBotsAmount());

    // The two bits are joined so that a flag with either tag passes the filter.
    constexpr auto tags = FlagConfig::Tag(int(FlagConfig::Tag::Battle) | int(FlagConfig::Tag::BattleSoft));
    auto& parameters = *_currentBattleParams;
    battle.BattleStatistics().BattleStarted(
        battle.InitialBotsAmount(), std::int32_t(parameters.Players.Count()),
        float(parameters.GetAverageLeaguePoints()),
        FlagConfigsProvider::Instance().FilterByAnyOfTags(parameters.FlagsProvider.Flags(), tags));
}

void BattleManager::GiveUpBattle()
{
    // Has to run before CloseBattle: IsHuman looks among the participants, and they go with the
    // battle.
    for (auto& [playerId, connection] : _entryPoints)
        if (IsHuman(playerId))
            connection.Handler->HandleBattleState(PlayerBattleState::None);
    CloseBattle();
}

void BattleManager::FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool isDeveloper,
                                 const BattlePassEvents& battlePassEvents)
{
    auto* state = _players.Find(playerId);
    if (!state)
        return;
    // The first result counts. A second one, such as a death after a victory, is logged and
    // dropped.
    if (IsPlayerFinished(playerId))
        return DebugLogger::LogError(
            Lib::Engine::Format("Player {0} is already in state: {1}!", playerId, state->BattleState));

    state->FinishData = finishData;
    state->BattleState = isDead ? PlayerBattleState::Dead : PlayerBattleState::FinishedAlive;
    // For a bot the state is all that is kept; neither the statistics nor the presence hear of its
    // end.
    if (state->IsBotPlayer)
        return;

    auto& battle = *CurrentBattle();
    auto attacks = battle.GetPlayerBattleStatistics(playerId);
    battle.BattleStatistics().PlayerStatistics(playerId, attacks.NumAttackAttempts, attacks.NumAttacks, isDeveloper,
                                               state->Flags);

    // he hears of it together with his reward
    _battleHttpPresence->PlayerFinish(playerId, finishData.Place, battlePassEvents);
    // One human's win is enough, and later defeats don't undo it. CloseBattle resets it for the
    // next battle.
    _humanPlayerVictory |= finishData.Outcome == FinishData::MatchResult::Won;
}

void BattleManager::SetPlayerReward(const Guid& playerId, std::int32_t lootPoints, std::int32_t bonusLootPoints,
                                    std::int32_t leaguePoints)
{
    // Raised before the player is looked up, so an answer for an unknown one still leads to a
    // check of the end conditions.
    _playerFinishedThisFrame = true;
    auto* state = _players.Find(playerId);
    if (!state || !state->FinishData)
        return;
    state->FinishData->Reward = {lootPoints, bonusLootPoints, leaguePoints};
    SendResult(playerId);
}

void BattleManager::CheckBattleEndConditions()
{
    // Reads and clears the flag in one step. With two humans, the first reward leads to a check
    // that stops below because the other still plays; the second raises the flag again, and that
    // check ends the battle.
    if (!std::exchange(_playerFinishedThisFrame, false))
        return;
    if (AnyHumanPlayerCanPlay() || _battleHttpPresence->IsWaitingForPlayerToFinish())
        return;
    if (auto* battle = CurrentBattle(); battle && !battle->IsDisposing())
        battle->Dispose();
}

void BattleManager::FinishDeadBattle()
{
    auto* battle = CurrentBattle();
    if (!battle || !battle->IsDead())
        return;
    // Before CloseBattle, which destroys the world and resets the victory flag.
    battle->BattleStatistics().BattleFinished(_humanPlayerVictory);
    CloseBattle();
}

void BattleManager::CloseBattle()
{
    DropBattle();
    _humanPlayerVictory = false;

    // A limit of 0 means none. With a limit of 3, true is reported while the counter is at 1 or 2,
    // and false at 3.
    auto limit = AppSettings::GetMaxBattlesLimit();
    _battleHttpPresence->BattleFinish(limit == 0 || BattleCounter() < limit);
}

void BattleManager::TestPlayerRewardByResult(const Guid& playerId, FinishData::MatchResult result,
                                             const Shared::Configs::Actor::ActorConfig* mobConfig)
{
    if (AnyHumanPlayerCanPlay() && CurrentBattle())
        CurrentBattle()->TestPlayerReward(playerId, result, mobConfig);
}

}
