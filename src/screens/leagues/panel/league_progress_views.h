#pragma once

#include "config/meta/store_config.h"
#include "meta/states/league_state.h"
#include "screens/cards/class_views.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "ui/animated/animated_progress.h"
#include "ui/views/initializable_ref.h"

// The way to a ladder's next stage, outside the league screen.

namespace App::Client::Meta::Views
{

using MinMaxCurrent = UI::AnimatedProgress::MinMaxCurrent;

// to the ladder's next stage, from 0 on, as the text beside the bar counts
MinMaxCurrent ProgressOf(const States::LeagueState::State& state);

// How often a bar fills up on its way. At the top of a ladder it never does.
UI::AnimatedProgress::GoOverCount LadderWraps(bool hasNextStage);

// On the screen of classes, for the selected one.
class LeagueRewardProgressPanelPresenter final : public SceneBehaviour,
                                                 public UI::IInitializable<const MetaInventoryPlayerClass*>
{
public:
    struct PrizeStateSprite
    {
        PrizeState State{};
        Ref<Lib::Engine::Sprite> Sprite;

        static void Describe(TypeBuilder<PrizeStateSprite>& type);
    };

    void Init(const MetaInventoryPlayerClass* const& selectedClass) override;

    static void Describe(TypeBuilder<LeagueRewardProgressPanelPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _disposable.UnsubscribeAll(); }

    void HandleState();
    void ShowStage(const Ref<Image>& image, const States::LeagueState::LeagueConfig::Stage* stage,
                   const States::LeagueState::State& record) const;
    void OnButtonClick();

    Ref<SceneNode> _contentSceneNode;
    Ref<Lib::Engine::Slider> _progressSlider;
    Ref<Image> _rewardImageCurrent;
    Ref<Image> _rewardImageNext;
    Ref<TextLabel> _maxPointsText;
    Ref<Button> _button;
    std::vector<PrizeStateSprite> _spritePerStateList;

    std::string _classId; // empty for none
    Unsubscriber _disposable;
};

// After a match: the present points, and the reward that comes next.
class LeagueProgressView final : public SceneBehaviour
{
public:
    void InitState(const MinMaxCurrent& initialValue) { _leagueAnimatedProgress->Init(initialValue, true, true); }
    void ApplyState(const States::LeagueState::State& state, Ref<Lib::Engine::Sprite> currentStateIcon);

    static bool IsRewardLocked(const States::LeagueState::State& state);

    static void Describe(TypeBuilder<LeagueProgressView>& type);

private:
    void ShowNextReward(const States::LeagueState::LeagueConfig::LadderPosition& position);

    Ref<UI::AnimatedProgress> _leagueAnimatedProgress;
    Ref<Image> _currentStateIcon;
    Ref<Image> _nextRewardIcon;
    UI::BoolInitializableRef _rewardLocked;
    UI::BoolInitializableRef _rewardUnlocked;
    UI::BoolInitializableRef _isAtTop; // a text takes the place of bar and reward
    Lib::Engine::Map<Mechanic::Store::Model::StoreProductType, Ref<Lib::Engine::Sprite>> _newRewardIcons;
};

}

namespace Mechanic::League::Messages
{
void Describe(Lib::Engine::EnumBuilder<PrizeState>& values);
}
