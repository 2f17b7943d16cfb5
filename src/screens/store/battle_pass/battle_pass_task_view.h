#pragma once

#include "engine/ui/canvas/graphic.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/store/battle_pass/battle_pass_tasks_model.h"
#include "screens/store/battle_pass/reward_views.h"
#include "ui/views/i_initializable.h"

namespace App::Client::Meta::Views::BattlePass
{

using TaskData = BattlePassTasksModel::TaskData;

// what is to be done, and how often
void WriteDescription(const TextLabel& label, const TaskData& task);

// The card of a task. It switches its parent off once its points are claimed, so it stands in a slot of its own.
class BattlePassTaskView final : public SceneBehaviour,
                                 public UI::IInitializable<TaskData>,
                                 public Lib::Engine::Pooling::ITearDown
{
public:
    struct BgDef
    {
        Ref<Lib::Engine::Graphic> Graphic;
        Lib::Engine::Color ColorNormal;
        Lib::Engine::Color ColorPremium;

        static void Describe(TypeBuilder<BgDef>& type);
    };

    void Init(const TaskData& newTaskData) override;
    void TearDown() override;

    // another task is about to take its place
    void KeepSlot() { _mark.Stop(); }

    static void Describe(TypeBuilder<BattlePassTaskView>& type);

private:
    using TaskState = BattlePassTasksModel::TaskState;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void SetPremiumMode(bool isPremium);
    void SetTaskState(TaskState state);
    void WriteTask();
    void HideSlot();

    std::vector<BgDef> _bgDefs;
    Ref<SceneNode> _iconNormal;
    Ref<SceneNode> _iconPremium;
    Ref<TextLabel> _rewardPointsText;
    Ref<TextLabel> _descriptionText;
    Ref<Image> _progressFill;
    Ref<TextLabel> _progressLabel;
    Ref<Image> _claimedMark;
    Ref<Button> _activateButton;
    Ref<Button> _claimRewardButton;
    Ref<TextLabel> _claimText;
    Ref<SceneNode> _claimSpinner;
    Ref<SceneNode> _flairEffect;

    TaskData _taskData;
    DrawnMark _mark;
    Unsubscriber _unsubscriber;
};

// Where one slot's tasks stand. A new task slides in from the left, in place of the one before.
class AnimatedTaskSlotView final : public SceneBehaviour,
                                   public UI::IInitializable<TaskData>,
                                   public Lib::Engine::Pooling::ITearDown
{
public:
    void Init(const TaskData& state) override;
    void TearDown() override;

    static void Describe(TypeBuilder<AnimatedTaskSlotView>& type);

private:
    void OnCreated() override;
    void OnDisabled() override;

    void SetOrAnimateState(const TaskData& state);
    void AnimateTransition(const TaskData& state);
    void SetState(const TaskData& state);
    void PutBack();

    Ref<BattlePassTaskView> _taskView;
    Ref<RectTransform> _animatedRectTransform;
    Ref<CanvasGroup> _animatedCanvasGroup;
    float _translationPadding = 50;
    float _translationDuration = 0.5f;
    float _disappearDuration = 0.2f;

    Lib::Engine::WeakSequencePtr _sequencePtr;
    Lib::Engine::Vector2 _initialTransformPosition{0, 0};
    std::optional<TaskData> _nextStateToAnimate;
    TaskData _currState;
};

}
