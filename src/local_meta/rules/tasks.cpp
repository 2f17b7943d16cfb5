/*
 * Finds the battle pass task that each season slot has open, and records progress, claims and
 * endings for it. TaskAt works the task out from a time and the account's lap start, and adds the
 * stored progress if that belongs to the same window. A Task holds a copy of this progress, so a
 * change lasts only once it is written to account.Pass.Tasks. Events reported by battles and those
 * counted here both go through Advance.
 */
#include "local_meta/rules/tasks.h"

#include "config/meta/battle_pass_config.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/battle_pass_task_config.h"
#include "engine/base/checked.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"

#include <algorithm>
#include <optional>

namespace App::LocalMeta
{

using namespace Configs;
using Lib::Engine::DateTime;

namespace
{

struct Task
{
    // The references into the season's config make a Task copyable but not assignable, so a vector
    // of them can be filled and searched but not sorted.
    const BattlePassSeasonConfig::TaskSlot& Slot;
    const BattlePassTaskConfig& Config;
    std::int32_t Index;
    std::int64_t EndsAt;
    TaskProgress Progress;

    const ABattlePassEvent& Event() const { return *Config.EventConfig->EventData; }
    bool IsDone() const { return Progress.Current >= Config.Goal; }
};

}

const BattlePassSeasonConfig* CurrentSeasonOf(const Account& account)
{
    for (auto& season : Lib::Engine::Deref(GameOf(account).BattlePassConfig).Seasons)
    {
        // asked in this order, a lap that ends meanwhile is still found
        const auto start = season->Start();
        if (const auto now = DateTime::UtcNow(); start <= now && now < season->End())
            return season.Config();
    }
    return nullptr;
}

// none after the slot's last one
static std::optional<Task> TaskAt(std::int64_t time, const Account& account, const BattlePassSeasonConfig& season,
                                  const BattlePassSeasonConfig::TaskSlot& slot)
{
    const auto lapStart = account.Pass.LapStart, lapEnd = lapStart + season.Duration * SecondsPerDay;
    const auto length = season.ToSeconds(slot.Period);
    // With a LapStart of 0 and windows of 86400 seconds, time 200000 gives index 2: the window
    // starts at 172800 and ends at 259200, or at the lap's end if that is sooner.
    const auto index = Sum((time - lapStart) / length);
    if (index >= std::ssize(slot.Tasks))
        return {};

    const auto start = lapStart + index * length;
    // Progress from another window is passed over and a fresh one begins, without a change to the
    // account.
    auto* stored = account.Pass.Tasks.Find(slot.MetaUid);
    return Task{slot, *Lib::Engine::At(slot.Tasks, index), index, std::min(start + length, lapEnd),
                stored && stored->WindowStart == start ? *stored : TaskProgress{start}};
}

static std::vector<Task> OpenTasksOf(const Account& account)
{
    std::vector<Task> tasks;
    if (auto* season = CurrentSeasonOf(account))
        for (auto& slot : season->Slots)
            if (auto task = TaskAt(Now(), account, *season, slot))
                tasks.push_back(*std::move(task));
    return tasks;
}

std::vector<Models::BattlePassViewResult::TaskData> ViewTasks(const Account& account)
{
    std::vector<Models::BattlePassViewResult::TaskData> view;
    for (auto& task : OpenTasksOf(account))
        view.push_back({task.Progress.IsClaimed, task.Progress.Current, task.Config.Goal,
                        Lib::Engine::DateTimeOffset::FromUnixSeconds(task.EndsAt), task.Config.MetaUid,
                        task.Slot.MetaUid, task.Index});
    return view;
}

void ClaimTaskPoints(Account& account, std::string_view slot)
{
    auto tasks = OpenTasksOf(account);
    auto task = std::ranges::find_if(tasks, [&](auto& open) { return open.Slot.MetaUid == slot; });
    if (task == tasks.end())
        throw Refusal("There is no such task.");
    // Comes before the other checks, so that a repeated claim ends quietly instead of being
    // refused.
    if (task->Progress.IsClaimed)
        return;
    if (!task->IsDone())
        throw Refusal("The task isn't done.");
    if (task->Slot.IsPremium && !account.Pass.HasPremium)
        throw Refusal("The task needs the pass.");

    task->Progress.IsClaimed = true;
    account.Pass.Tasks.Set(task->Slot.MetaUid, task->Progress);
    account.Pass.Points = Sum(account.Pass.Points, task->Config.Reward);
}

void CloseEndedTasks(Account& account)
{
    auto& pass = account.Pass;
    // This is the pass's own season, as the current one may already be another. LapStart must
    // still belong to it too, because TaskAt counts windows from there: call this before the pass
    // moves to a new lap.
    auto* season = GameOf(account).BattlePassConfig->GetConfigByMetaUid(pass.Season);
    if (!season)
        return;
    for (auto& slot : season->Slots)
    {
        auto* stored = pass.Tasks.Find(slot.MetaUid);
        // The stored start, not the present time, leads back to the task that the progress was
        // made for.
        const auto task = stored ? TaskAt(stored->WindowStart, account, *season, slot) : std::nullopt;
        if (!task || Now() < task->EndsAt)
            continue;
        if (task->IsDone() && !task->Progress.IsClaimed && (!slot.IsPremium || pass.HasPremium))
            pass.Points = Sum(pass.Points, task->Config.Reward);
        pass.Tasks.Remove(slot.MetaUid);
    }
}

static void Advance(Account& account, Task& task, std::int32_t times)
{
    if (times <= 0)
        return;
    // With a goal of 10, progress 8 and 5 more make 10. Task and account are both updated, so
    // further events in the same loop build on the new value.
    task.Progress.Current = std::min(Sum(task.Progress.Current, times), task.Config.Goal);
    account.Pass.Tasks.Set(task.Slot.MetaUid, task.Progress);
}

bool FinishTask(Account& account, std::string_view slot)
{
    auto tasks = OpenTasksOf(account);
    const auto task = std::ranges::find_if(tasks, [&](auto& open) { return open.Slot.MetaUid == slot; });
    if (task == tasks.end())
        return false;
    // A whole goal is enough from any progress, as Advance stops there. The points still have to
    // be claimed.
    Advance(account, *task, task->Config.Goal);
    return true;
}

void CountReported(Account& account, std::span<const BattlePassEventModel> events)
{
    for (auto& task : OpenTasksOf(account))
    {
        auto& kind = task.Event();
        if (!dynamic_cast<const ABattleEvent*>(&kind) || dynamic_cast<const SquadModeVictoriesEvent*>(&kind))
            continue;
        for (auto& event : events)
            if (event.Event == kind.MetaUid())
                Advance(account, task, event.Value);
    }
}

void Count(Account& account, const std::type_info& kind, std::int32_t times)
{
    for (auto& task : OpenTasksOf(account))
        if (auto& event = task.Event(); typeid(event) == kind)
            Advance(account, task, times);
}

}
