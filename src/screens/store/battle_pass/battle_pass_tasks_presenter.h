#pragma once

#include "screens/store/battle_pass/battle_pass_task_view.h"
#include "ui/lists/dynamic_list_initializers.h"

namespace App::Client::Meta::Views::BattlePass
{

class TabButtonView final : public SceneBehaviour
{
public:
    Lib::Engine::EventList<>& OnClick() const;
    void ToggleActive(bool isActive);
    void SetTimer(const Lib::Engine::TimeSpan& time);

    static void Describe(TypeBuilder<TabButtonView>& type);

private:
    Ref<Button> _button;
    std::vector<Ref<TextLabel>> _textElements;
    Ref<Lib::Engine::Graphic> _bgGraphic;
    Ref<TextLabel> _timerText;
    Lib::Engine::Color _textColorActive = Lib::Engine::Color::White();
    Lib::Engine::Color _textColorInactive = Lib::Engine::Color::White();
    Lib::Engine::Color _bgColorActive = Lib::Engine::Color::White();
    Lib::Engine::Color _bgColorInactive = Lib::Engine::Color::White();
};

// The tab with the tasks of one period. The chosen period outlasts a visit.
class BattlePassTasksPresenter final : public UI::StatefulUIComponent<BattlePassTasksModel>
{
public:
    static void Describe(TypeBuilder<BattlePassTasksPresenter>& type);

private:
    using PeriodEnum = BattlePassTasksModel::PeriodEnum;

    std::shared_ptr<BattlePassTasksModel> CreateModel() override { return std::make_shared<BattlePassTasksModel>(); }
    void AwakeImpl() override;
    void OnEnableImpl() override { _taskInitializer->Clear(); }
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void ShowTasks(const BattlePassTasksModel::Tasks& tasks);
    void UpdatePeriod(PeriodEnum period);

    Ref<SceneNode> _taskViewBlueprint;
    Ref<Transform> _tasksContainer;
    Lib::Engine::Map<PeriodEnum, Ref<TabButtonView>> _tabButtons;
    Ref<SceneNode> _allClaimedNotice;

    std::optional<UI::Collections::KeyBasedListInitializer<TaskData, std::string>> _taskInitializer;
};

}
