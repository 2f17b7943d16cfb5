#include "screens/leagues/ladder/meta_league_model.h"

#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "core/bus/league_clear_last_seen_points_message.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Mechanic::League::Messages;
using Lib::Engine::SettingsStore;

// -- what was seen

MetaLeagueLastSeenPointsHolder::MetaLeagueLastSeenPointsHolder()
{
    MigratePreviousLastSeenPoints();
    HearMessage<Mechanic::LeagueClearLastSeenPointsMessage>(
        [this](auto&) { _storedLastSeenPointsPerPlayerClassMetaUid.Delete(); }, _unsubscriber);
    HearMessage<ResetPreviousLeagueStateLastSeenPointsMessage>(
        [this](auto& message) { ResetPreviousLeagueStateLastSeenPoints(message->PlayerClassMetaUid); }, _unsubscriber);
}

// Earlier builds had only the overall ladder.
void MetaLeagueLastSeenPointsHolder::MigratePreviousLastSeenPoints() const
{
    constexpr const char* previousKey = "last_seen_points";
    auto& store = SettingsStore::Instance();
    if (!store.Has(previousKey))
        return;
    RegisterLastSeenPoints("", store.Get(previousKey, 0));
    store.Delete(previousKey);
    store.Flush();
}

int MetaLeagueLastSeenPointsHolder::GetLastSeenPoints(const std::string& playerClassMetaUid) const
{
    return _storedLastSeenPointsPerPlayerClassMetaUid.ToAutoSaveScope().Data.GetOrAdd(playerClassMetaUid);
}

void MetaLeagueLastSeenPointsHolder::RegisterLastSeenPoints(const std::string& playerClassMetaUid, int points) const
{
    _storedLastSeenPointsPerPlayerClassMetaUid.ToAutoSaveScope().Data.Set(playerClassMetaUid, points);
}

void MetaLeagueLastSeenPointsHolder::ResetPreviousLeagueStateLastSeenPoints(const std::string& playerClassMetaUid) const
{
    // before the server's first answer there is only the overall one
    if (auto* record = StateOf<States::LeagueState>().Value()->PlayerClassToState.Find(playerClassMetaUid))
        RegisterLastSeenPoints(playerClassMetaUid, record->MaxPoints);
}

void MetaLeagueLastSeenPointsHolder::EnsureCorrectPoints(const States::LeagueState& leagueState) const
{
    auto stored = _storedLastSeenPointsPerPlayerClassMetaUid.ToAutoSaveScope();
    for (auto& [id, record] : leagueState.PlayerClassToState)
    {
        auto& seen = stored.Data.GetOrAdd(id);
        seen = std::min(seen, record.MaxPoints);
    }
}

// -- the ladder

void MetaLeagueModel::OnEnabled()
{
    auto& until = _unsubscribeOnDisable;
    FollowState<States::LeagueState>({this, &MetaLeagueModel::OnRefreshLeague}, until);
    HearMessage<RequestLeagueRewardMessage>([this](auto& claim) { OnRequestLeagueReward(claim.LeagueStage); }, until);
    HearMessage<LeagueRewardReceivedMessage>([this](auto&) { UpdateFirstRewardAndUnblockInput(); }, until);
    HearMessage<LeagueCrateRewardReceivedMessage>([this](auto&) { UpdateFirstRewardAndUnblockInput(); }, until);
    HearMessage<LeagueRewardFailedMessage>([this](auto& failure) { OnReceiveLeagueRewardFail(failure.StageId); },
                                           until);
}

void MetaLeagueModel::OnRefreshLeague(const std::shared_ptr<States::LeagueState>& data)
{
    // a claimed currency is shown by its gift alone; a state from before the server's first answer has no classes
    auto* record = data->PlayerClassToState.Find(_playerClassMetaUid);
    if (!record || !std::exchange(data->IsRefresh, true))
        return;

    _metaLeagueLastSeenPointsHolder.EnsureCorrectPoints(*data);
    LastSeenPoints.SetValue(_metaLeagueLastSeenPointsHolder.GetLastSeenPoints(_playerClassMetaUid));
    const auto stages = ListStages(*record);

    // nothing new: he may be looking at another end of the ladder
    const auto prize = &LeagueStageData::PrizeState;
    if (std::exchange(Points, record->MaxPoints) == record->MaxPoints &&
        std::ranges::equal(Leagues, stages, {}, prize, prize))
        return;

    Leagues.Clear();
    for (int index = 1; index < std::ssize(stages); ++index)
        if (LastSeenPoints.Value() >= stages[static_cast<std::size_t>(index)].MinPoints)
            CurrentStageIndex = index;

    const auto opened = std::ranges::find(stages, PrizeState::Opened, &LeagueStageData::PrizeState);
    FirstReadyToOpenStageIndex.SetValue(opened == stages.end() ? -1 : static_cast<int>(opened - stages.begin()));
    Leagues.AddRange(stages);
}

std::vector<LeagueStageData> MetaLeagueModel::ListStages(const States::LeagueState::State& record) const
{
    const int seen = LastSeenPoints;
    auto& ladder = *(record.PlayerClass ? record.PlayerClass->LeagueConfig : CurrentConfig().LeagueConfig);
    std::vector<LeagueStageData> stages;
    for (auto [league, stage] : ladder.GetLeaguesAsLadder())
    {
        if (!stages.empty())
            stages.back().MaxPoints = stage->PointsRequired;

        stages.push_back({
            .PlayerClassMetaUid = _playerClassMetaUid,
            .LeagueIcon = stage == &league->Stages.front() ? league->Icon : nullptr,
            .StageMetaUid = stage->MetaUid,
            .MinPoints = stage->PointsRequired,
            .MaxPoints = stage->PointsRequired,
            .CurrentPoints = seen,
            .RewardAmount = stage->RewardAmount,
            .Reward = stage->Reward.Config(),
            .RewardType = stage->RewardType,
            .PrizeState = record.IsDone(*stage)           ? PrizeState::Got
                          : seen >= stage->PointsRequired ? PrizeState::Opened
                                                          : PrizeState::Locked,
        });
    }
    return stages;
}

void MetaLeagueModel::RegisterStage(int stageIndex, const LeagueStageData& stageSetting)
{
    Leagues.Set(stageIndex, stageSetting);
    LastSeenPoints.SetValue(stageSetting.CurrentPoints);
    CurrentStageIndex = stageIndex;
    _metaLeagueLastSeenPointsHolder.RegisterLastSeenPoints(_playerClassMetaUid, LastSeenPoints);
}

int MetaLeagueModel::FindFirstOpened() const
{
    const auto found = std::ranges::find(Leagues, PrizeState::Opened, &LeagueStageData::PrizeState);
    return found == Leagues.end() ? -1 : static_cast<int>(found - Leagues.begin());
}

void MetaLeagueModel::SetupFirstReadyToOpenStageIndex()
{
    if (const int index = FindFirstOpened(); index >= 0)
        FirstReadyToOpenStageIndex.SetValue(index);
}

// -- claims

void MetaLeagueModel::SetPrizeState(int index, PrizeState state)
{
    auto stage = Leagues[index];
    stage.PrizeState = state;
    Leagues.Set(index, stage);
}

void MetaLeagueModel::OnRequestLeagueReward(const LeagueStageData& stage)
{
    if (const int index = Leagues.IndexOf(stage); index >= 0)
    {
        IsInputBlocked.SetValue(true);
        SetPrizeState(index, PrizeState::Got);
    }
}

void MetaLeagueModel::OnReceiveLeagueRewardFail(const std::string& stageId)
{
    const auto found = std::ranges::find(Leagues, stageId, &LeagueStageData::StageMetaUid);
    if (found != Leagues.end() && IsInputBlocked.Value())
        SetPrizeState(static_cast<int>(found - Leagues.begin()), PrizeState::Opened);
    IsInputBlocked.SetValue(false);
}

void MetaLeagueModel::UpdateFirstRewardAndUnblockInput()
{
    IsInputBlocked.SetValue(false);
    FirstReadyToOpenStageIndex.SetValue(FindFirstOpened());
}

}
