#include "screens/leagues/results/battle_pass_tasks_panel.h"

#include "config/meta/battle_pass_config.h"
#include "core/basis/sequences.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/main/widgets/scroll_snap_rect.h"
#include "screens/store/battle_pass/battle_pass_task_view.h"
#include "screens/view_parts.h"
#include "telemetry/client/stat_event_behaviours.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using BattlePass::BattlePassTasksModel;

void BattlePassTasksPanelPresenter::StartImpl()
{
    _scrollView->InitComponent();
    ShowPart(_scrollView, false);
}

void BattlePassTasksPanelPresenter::SubscribeToState(CompositeDisposable& disposables)
{
    disposables.Add(Model().AllTasks().Subscribe([this](auto& tasks) { UpdateTaskData(tasks); }));
}

void BattlePassTasksPanelPresenter::UpdateTaskData(const TasksModel::Tasks& tasks)
{
    TasksModel::Tasks begun;
    std::ranges::copy_if(tasks, std::back_inserter(begun),
                         [](auto& task) { return task.Current > 0 && task.State != TasksModel::TaskState::Done; });
    if (std::exchange(_shown, begun) == begun)
        return;

    std::vector<Ref<SceneNode>> pages;
    for (auto& page : Lib::Basis::ChunkBy(begun, _elementsCount))
    {
        auto& view = Pooling::ObjectPool::Take(_elementView, nullptr);
        view.Init(page);
        pages.emplace_back(&view.Node());
    }
    ShowPart(_scrollView, !pages.empty());
    _scrollView->InitContent(std::move(pages));
}

// -- a task

void BattlePassTaskSimpleView::OnCreated()
{
    _activateButton->OnClick().Add([this] {
        BattlePassTasksModel::UnlockPremium(
            Statistics::Client::ButtonExtensions::GetReasonForAnalytics(*_activateButton));
    });
}

void BattlePassTaskSimpleView::Init(const BattlePassTasksModel::TaskData& task)
{
    const bool isLocked = task.State == BattlePassTasksModel::TaskState::NotActivated;
    _battlePassSeasonIcon->SetSprite(Deref(task.Season).PremiumIconSprite);
    _isPremium.Init(task.IsPremium && isLocked);
    ShowPart(_activateButton, isLocked);
    WriteNumber(_rewardPointsText, task.RewardPoints);
    BattlePass::WriteDescription(*_descriptionText, task);
    _progressFill->Init({0, task.Goal, 0}, true, true);
    _progressFill->Animate({0, task.Goal, task.Current});
}

void BattlePassTasksPanelPresenter::Describe(TypeBuilder<BattlePassTasksPanelPresenter>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_scrollView, .Required = true), FIELD(_elementView, .Required = true), FIELD(_elementsCount)});
}

void BattlePassTaskSimpleView::Describe(TypeBuilder<BattlePassTaskSimpleView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_isPremium),
        FIELD(_rewardPointsText, .Required = true),
        FIELD(_descriptionText, .Required = true),
        FIELD(_battlePassSeasonIcon, .Required = true),
        FIELD(_progressFill, .Required = true),
        FIELD(_activateButton, .Required = true),
    });
}

}
