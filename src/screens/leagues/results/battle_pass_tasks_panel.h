#pragma once

#include "engine_support/pooling/object_pool.h"
#include "screens/names.h"
#include "screens/store/battle_pass/battle_pass_tasks_model.h"
#include "ui/animated/animated_progress.h"
#include "ui/lists/dynamic_list_view.h"

namespace App::Client::Meta::Views
{

class ScrollSnapRect;

// The pass's tasks that have begun and are still to be claimed, some on a page.
class BattlePassTasksPanelPresenter final : public UI::StatefulUIComponent<BattlePass::BattlePassTasksModel>
{
public:
    static void Describe(TypeBuilder<BattlePassTasksPanelPresenter>& type);

private:
    using TasksModel = BattlePass::BattlePassTasksModel;

    std::shared_ptr<TasksModel> CreateModel() override { return std::make_shared<TasksModel>(); }
    void StartImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;
    void UpdateTaskData(const TasksModel::Tasks& tasks);

    Ref<ScrollSnapRect> _scrollView;
    Ref<UI::View::DynamicListView> _elementView; // the template of a page
    int _elementsCount = 2;                      // on a page

    TasksModel::Tasks _shown;
};

// One of them. What it has gained runs along its bar.
class BattlePassTaskSimpleView final : public SceneBehaviour,
                                       public UI::IInitializable<BattlePass::BattlePassTasksModel::TaskData>
{
public:
    void Init(const BattlePass::BattlePassTasksModel::TaskData& task) override;

    static void Describe(TypeBuilder<BattlePassTaskSimpleView>& type);

private:
    void OnCreated() override;

    UI::BoolInitializableRef _isPremium; // and he lacks the elite pass
    Ref<TextLabel> _rewardPointsText;
    Ref<TextLabel> _descriptionText;
    Ref<Image> _battlePassSeasonIcon;
    Ref<UI::AnimatedProgress> _progressFill;
    Ref<Button> _activateButton;
};

}
