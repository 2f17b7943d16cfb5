/*
 * Turns the battle pass state into what the task screens need: a sorted list of tasks, the part of
 * it that belongs to the chosen Period, and the time left in each period. The streams compute
 * their values anew from the latest state and hold no tasks of their own. Actions go the other
 * way, as a message for a claim or a route to the purchase screen, and change nothing here.
 */
#include "screens/store/battle_pass/battle_pass_tasks_model.h"

#include "app/meta/meta_routes.h"
#include "config/meta/battle_pass_task_config.h"
#include "engine/loop/streams/combine.h"
#include "engine/loop/streams/timers.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using States::BattlePassState;
using Self = BattlePassTasksModel;

// States without a season are held back, since TimeFromState dereferences the season.
static Stream<std::shared_ptr<BattlePassState>> StatesWithSeason()
{
    return Lib::Basis::ToObservable(StateOf<BattlePassState>()).Filter([](auto& state) { return !state->NoSeason(); });
}

Stream<Self::Tasks> BattlePassTasksModel::AllTasks() const
{
    return StatesWithSeason().Map([](auto& state) { return GetTasksFromState(*state); });
}

Stream<Self::Tasks> BattlePassTasksModel::TasksOfPeriod() const
{
    // Either side triggers a new choice, so switching the period needs no new state. The order
    // from GetTasksFromState is kept.
    return CombineLatest(AllTasks(), Period).Map([](const Tasks& tasks, PeriodEnum period) {
        Tasks chosen;
        std::ranges::copy_if(tasks, std::back_inserter(chosen), [&](auto& task) { return task.Period == period; });
        return chosen;
    });
}

Stream<TimeSpan> BattlePassTasksModel::GetTimer(PeriodEnum period) const
{
    return CombineLatest(StatesWithSeason(), TickerNow(1)).Map([period](auto& state, Unit) {
        return TimeFromState(*state, period);
    });
}

void BattlePassTasksModel::ClaimPoints(const std::string& slotId)
{
    PublishMessage<Mechanic::BattlePass::Messages::BattlePassClaimTaskMessage>({slotId});
}

void BattlePassTasksModel::UnlockPremium(std::string reason)
{
    const auto route = std::make_shared<Routes::MetaBattlePassPurchaseRoute>();
    route->SetReason(std::move(reason));
    MetaFacade::Current().Router.GoTo(route);
}

static Self::TaskState StateOfTask(const BattlePassState& state, const BattlePassState::Task& task)
{
    // The order of the checks matters: a claimed task stays Done even without the pass, while a
    // finished but unclaimed premium task counts as NotActivated until the pass is owned.
    if (task.Data.IsClaimed)
        return Self::TaskState::Done;
    if (task.Slot->IsPremium && !state.HasPremium)
        return Self::TaskState::NotActivated;
    return task.IsDone() ? Self::TaskState::RewardAvailable : Self::TaskState::InProgress;
}

Self::Tasks BattlePassTasksModel::GetTasksFromState(const BattlePassState& state)
{
    Tasks tasks;
    for (auto& task : state.Tasks)
        tasks.push_back({
            .Slot = task.Slot->MetaUid,
            .Index = task.Data.TaskIndex,
            .Period = task.Slot->Period,
            .IsPremium = task.Slot->IsPremium,
            .RewardPoints = task.TaskConfig->Reward,
            .Goal = task.Data.Goal,
            .Current = task.Data.Current,
            .DescriptionKey = task.TaskConfig->DescriptionKey(),
            .State = StateOfTask(state, task),
            .Season = state.Season,
        });
    // false sorts before true, so a claimable free task precedes a premium one in progress. The
    // slot settles ties, which keeps the cards' order independent of the state's.
    std::ranges::stable_sort(tasks, {}, [](auto& task) {
        return std::tuple(task.State != TaskState::RewardAvailable, !task.IsPremium, task.Slot);
    });
    return tasks;
}

TimeSpan BattlePassTasksModel::TimeFromState(const BattlePassState& state, PeriodEnum period)
{
    auto& season = Deref(state.Season);
    const auto length = season.ToSeconds(period) * TimeSpan::TicksPerSecond;
    // The remainder keeps the sign of the elapsed time. With a period of 24 hours, 30 hours after
    // the start leave 6 over and 18 to go; 2 hours before the start give -2, hence 2 hours until
    // it begins.
    const auto over = (DateTime::UtcNow() - season.Start()).Ticks % length;
    return TimeSpan(over > 0 ? length - over : -over);
}

}
