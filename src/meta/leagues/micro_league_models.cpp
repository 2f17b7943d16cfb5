#include "meta/leagues/micro_league_models.h"

#include "config/battle_rules/name_dictionary_config.h"
#include "config/game_config/game_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/micro_league_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "core/basis/string_enum.h"
#include "engine/describe/type_builder.h"
#include "meta/notifications/i_notification_manager.h"

namespace Mechanic::MicroLeague
{

using namespace Lib::Engine;
using namespace Meta;

void MicroLeagueModel::Data::Describe(TypeBuilder<Data>& type)
{
    type.Define<UserStamps>({
        FIELD(StartTimeLocal),
        FIELD(StartPlayerPoints),
        FIELD(CurrentPlayerPoints),
        FIELD(IsRewardTaken),
        FIELD(Competitors),
    });
}

bool MicroLeagueModel::Data::IsDecided() const
{
    // not yet, if only a clock that was ahead has passed it
    const auto duration = CurrentConfig().MicroLeagueConfig->Duration();
    return TimeFromMicroLeagueStart() > duration && !Competitors.empty() && Competitors[0].LastTimeUpdate > duration;
}

// the same on all devices of the player
static std::vector<MicroLeagueCompetitor> MakeCompetitors(const Models::MicroLeagueData& data)
{
    auto& config = *CurrentConfig().MicroLeagueConfig;
    RandomStream random(data.StartTime.ToUtc().ToUnixSeconds());
    std::vector<MicroLeagueCompetitor> competitors;
    for (auto& rival : data.Competitors)
    {
        const auto index = competitors.size();
        auto* scenario = index < config.ObligatoryScenarios.size()
                             ? config.ObligatoryScenarios[index]
                             : At(config.Scenarios, random.Next(0, std::int32_t(config.Scenarios.size())));
        auto name = rival.IsBot ? Configs::RandomNameProvider::Instance().GetRandomName(rival.Seed) : rival.Name;
        competitors.emplace_back(std::move(name), rival.StartPoints, Deref(scenario), random);
    }
    return competitors;
}

void MicroLeagueModel::SetData(const Models::MicroLeagueData& data)
{
    const auto stored = Data::Instance();
    if (const auto start = data.StartTime.ToUtc(); stored->StartTimeUtc() != start)
    {
        stored->Competitors = MakeCompetitors(data);
        stored->StartTimeLocal = DateTimeOffset(start.ToLocal(), start.ToLocal() - start);
    }
    if (!stored->IsDecided())
        stored->StartPlayerPoints = data.StartPoints;
    stored->IsRewardTaken = data.IsRewardTaken;
    stored->Save();
}

auto MicroLeagueModel::UpdateCurrentState(State state) -> State
{
    const auto stored = Data::Instance();
    const bool isDecided = stored->IsDecided();
    if (isDecided)
        stored->StartPlayerPoints += state.CurrentPoints - stored->CurrentPlayerPoints;
    stored->CurrentPlayerPoints = state.CurrentPoints;

    state.Competitors.clear();
    for (auto& competitor : stored->Competitors)
    {
        if (!isDecided)
            competitor.UpdateToCurrentTime(state.CurrentPoints - stored->StartPlayerPoints,
                                           stored->TimeFromMicroLeagueStart());
        state.Competitors.push_back(competitor.AsPlayer());
    }
    stored->Save();

    state.StartPoints = stored->StartPlayerPoints;
    state.StartTimeUtc = stored->StartTimeUtc();
    state.EndTimeUtc = state.StartTimeUtc + CurrentConfig().MicroLeagueConfig->Duration();
    state.IsRewardTaken = stored->IsRewardTaken;
    state.IsInitiated = state.Exists = true;
    return state;
}

void MicroLeagueWithStagesModel::SetData(const Models::MicroLeagueDataWithStages& data)
{
    auto& config = CurrentConfig();

    State told;
    told.IsInitiated = told.Exists = true;
    told.CurrentMicroLeagueWithStage = {data.CurrentLeagueName, data.CurrentStage};
    told.NextMicroLeagueWithStage = {data.NextLeagueName, data.NextStage};
    told.Reward = data.HasReward ? config.CratesConfig->GetConfigByMetaUid(data.CrateName) : nullptr;
    told.CurrentPoints = data.CurrentPoints;
    told.EndTimeUtc = data.EndTimeUtc.ToUtc();
    told.StartTimeUtc = told.EndTimeUtc - config.MicroLeagueWithStagesConfig->GetDuration();

    for (auto& rival : data.Competitors)
        told.Competitors.push_back({rival.Name, rival.CurrentPoints, false, 0});

    // unknown names are skipped; of two with one name the last counts
    for (auto& notification : data.Notifications)
        for (auto group : App::Notifications::GetAllMicroLeagueNotifications())
            if (Lib::Basis::StringEnum::GetStringValue(group) == notification.Name)
                told.ServerNotificationToUtcTime.Set(group, notification.Time.ToUtc());

    _told = std::move(told);
}

auto MicroLeagueWithStagesModel::UpdateCurrentState(State state) -> State
{
    auto next = _told;
    next.Name = std::move(state.Name);
    return next;
}

}
