#pragma once

#include "screens/leagues/micro/micro_league_list_views.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using StagedModel = std::shared_ptr<const MicroLeaguesWithStagesModel>;

struct MicroLeagueStageItemData
{
    Ref<Lib::Engine::Sprite> LeagueIcon;
    Ref<Lib::Engine::Sprite> StageImage;
    int Stage = 0;
    bool IsSelected = false;
    std::string LeagueText; // a key, as the next
    std::string LeagueAdditionalText;
    TextParameters AdditionalParameters;
    Lib::Engine::Color AdditionalTextColor;
    Lib::Engine::Delegate<void()> SelectStage;
};

// The tile of one stage. The selected one is unfolded, and taller.
class MicroLeagueStageItemView final : public SceneBehaviour, public UI::IInitializable<MicroLeagueStageItemData>
{
public:
    void Init(const MicroLeagueStageItemData& data) override;
    void ChangeFoldingMode(bool fold);

    static void Describe(TypeBuilder<MicroLeagueStageItemView>& type);

private:
    Ref<RectTransform> _folded;
    Ref<RectTransform> _unFolded;
    UI::SpriteInitializableRef _leagueIcon;
    UI::SpriteInitializableRef _stageImage;
    UI::IntInitializableRef _stageNumber;
    UI::StringInitializableRef _leagueText;
    Ref<TextLabel> _leagueAdditionalText;
    UI::ActionInitializableRef _selectButton;
    UI::ColorInitializableRef _additionalColor;
};

// All stages, the highest on top.
class MicroLeagueStagesView final : public SceneBehaviour
{
public:
    void Init(const StagedModel& model);

    static void Describe(TypeBuilder<MicroLeagueStagesView>& type);

private:
    void OnDisabled() override { _unsubscriber.Clear(); }
    void InitStages(const MicroLeaguesWithStagesModel& model, const MicroLeagueWithStage& selected);
    Fiber ScrollToSelected();

    Ref<Lib::Engine::ScrollView> _scroll;
    Ref<UI::View::DynamicListView> _stages;
    Lib::Engine::Color _additionalColorPlayersStage;
    Lib::Engine::Color _additionalColorOtherStage;

    int _selectedIndex = -1;
    Lib::Engine::CompositeDisposable _unsubscriber;
};

// What a stage other than the player's own is like.
class MicroLeagueInfoView final : public SceneBehaviour
{
public:
    void Init(const StagedModel& model);

    static void Describe(TypeBuilder<MicroLeagueInfoView>& type);

private:
    void OnDisabled() override;
    void Show(const MicroLeaguesWithStagesModel& model, const MicroLeagueWithStage& selected);

    Ref<TextLabel> _playersCount;
    Ref<TextLabel> _penalizedPlayerCount;
    Ref<TextLabel> _rewardedPlayersCount;
    Ref<TextLabel> _duration;
    UI::SpriteInitializableRef _stageIcon;
    std::vector<Ref<CrateRewardView>> _rewards;
    UI::BoolInitializableRef _showingStageInfo;

    Unsubscriber _unsubscriber;
};

}
