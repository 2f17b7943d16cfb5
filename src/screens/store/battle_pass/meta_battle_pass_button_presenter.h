#pragma once

#include "screens/store/battle_pass/battle_pass_models.h"
#include "ui/animated/animated_progress.h"

namespace App::Client::Meta::Views::BattlePass
{

// The way into the pass on the main screen. Its bar runs on from what it showed last, also between runs.
class MetaBattlePassButtonPresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MetaBattlePassButtonPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void SetXp(const BattlePassModel::XpData& xp);
    void UpdateXpBar(const BattlePassModel::XpData& xp);
    void SetSeason(const BattlePassSeasonModel::SeasonDescription& season);

    Ref<TextLabel> _pointsText;
    Ref<UI::AnimatedProgress> _animatedProgress;
    Ref<Image> _seasonIcon;
    Ref<Image> _seasonIconFlareMask;
    Ref<SceneNode> _objectToDisable;

    BattlePassModel _model;
    BattlePassSeasonModel _seasonModel;
    const UI::AnimatedProgress::MinMaxCurrentPlayerPreference _lastProgressStateStorage{"MetaBattlePass#LastPoints"};
    Lib::Engine::CompositeDisposable _subscriptions;
};

}
