/*
 * Runs the task screen with its tabs, one for each period. A click on a tab does no more than set
 * the model's Period; the subscriptions made in SubscribeToState answer that by listing the
 * period's tasks, tinting the tabs and reporting the screen. The countdowns are independent of the
 * choice, so the tabs of other periods keep running too.
 */
#include "screens/store/battle_pass/battle_pass_tasks_presenter.h"

#include "app/client/client_app.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/helper.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using Lib::Localization::Helper;
using Statistics::Client::ScreenNames;

EventList<>& TabButtonView::OnClick() const { return _button->OnClick(); }

// Sets both looks explicitly, so it can be called for every tab whatever its state was.
void TabButtonView::ToggleActive(bool isActive)
{
    _bgGraphic->SetColor(isActive ? _bgColorActive : _bgColorInactive);
    for (auto& text : _textElements)
        text->SetColor(isActive ? _textColorActive : _textColorInactive);
}

void TabButtonView::SetTimer(const TimeSpan& time)
{
    WriteValue(_timerText, Helper::ToLocalizedString(time, Helper::TimeUnit::Seconds));
}

void BattlePassTasksPresenter::AwakeImpl()
{
    // Tasks are keyed by slot and not by their index, so the next task of a slot has the same key
    // as the one it replaces.
    _taskInitializer.emplace(_tasksContainer->Node(), _taskViewBlueprint,
                             [](const TaskData& task) { return task.Slot; });
    // These handlers last until the presenter is destroyed, whereas the state subscriptions belong
    // to the disposables passed to SubscribeToState.
    for (auto& [period, tab] : _tabButtons)
        DisposeOnDestroy.Add(tab->OnClick().Add([this, chosen = period] { Model().Period.SetValue(chosen); }));
}

void BattlePassTasksPresenter::SubscribeToState(CompositeDisposable& disposables)
{
    disposables.Add(Model().TasksOfPeriod().Subscribe([this](auto& tasks) { ShowTasks(tasks); }));
    disposables.Add(Model().Period.Subscribe([this](PeriodEnum period) { UpdatePeriod(period); }));
    for (auto period : BattlePassTasksModel::PERIODS)
        if (auto* tab = _tabButtons.Find(period))
            disposables.Add(
                Model().GetTimer(period).Subscribe([tab = *tab](const TimeSpan& left) { tab->SetTimer(left); }));
}

void BattlePassTasksPresenter::ShowTasks(const BattlePassTasksModel::Tasks& tasks)
{
    _taskInitializer->Init(tasks);
    // all_of is true for an empty list, so the notice also appears when the period has no tasks at
    // all.
    ShowPart(_allClaimedNotice, std::ranges::all_of(tasks, [](auto& task) {
                 return task.State == BattlePassTasksModel::TaskState::Done;
             }));
}

// Each period that can be chosen needs a case here; None, or a value added without one, throws.
static std::string_view ScreenOf(BattlePassTasksModel::PeriodEnum period)
{
    using enum BattlePassTasksModel::PeriodEnum;
    switch (period)
    {
    case Day:
        return ScreenNames::Meta::BATTLE_PASS_DAILY_TASKS;
    case Week:
        return ScreenNames::Meta::BATTLE_PASS_WEEKLY_TASKS;
    case Season:
        return ScreenNames::Meta::BATTLE_PASS_SEASON_TASKS;
    default:
        throw OutOfRangeError("There is no screen for these tasks.", "period");
    }
}

void BattlePassTasksPresenter::UpdatePeriod(PeriodEnum period)
{
    // ScreenOf is evaluated first, so a period without a screen throws before a tab is tinted or a
    // screen reported.
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenOf(period));
    // All tabs are visited, because the one active before has to lose its colors.
    for (auto& [tabPeriod, tab] : _tabButtons)
        tab->ToggleActive(tabPeriod == period);
}

void TabButtonView::Describe(TypeBuilder<TabButtonView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_button, .Required = true),
        FIELD(_textElements),
        FIELD(_bgGraphic, .Required = true),
        FIELD(_timerText, .Required = true),
        FIELD(_textColorActive),
        FIELD(_textColorInactive),
        FIELD(_bgColorActive),
        FIELD(_bgColorInactive),
    });
}

void BattlePassTasksPresenter::Describe(TypeBuilder<BattlePassTasksPresenter>& type)
{
    // _allClaimedNotice is the only part that may be left unassigned.
    type.Define<SceneBehaviour>({FIELD(_taskViewBlueprint, .Required = true), FIELD(_tasksContainer, .Required = true),
                                 FIELD(_tabButtons, .Required = true), FIELD(_allClaimedNotice)});
}

}
