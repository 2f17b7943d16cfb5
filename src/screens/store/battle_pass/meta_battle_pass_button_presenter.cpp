#include "screens/store/battle_pass/meta_battle_pass_button_presenter.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

#include <limits>

namespace App::Client::Meta::Views::BattlePass
{

using Self = MetaBattlePassButtonPresenter;

void MetaBattlePassButtonPresenter::OnCreated()
{
    _animatedProgress->Init(_lastProgressStateStorage.Value(), false, false);
}

void MetaBattlePassButtonPresenter::OnEnabled()
{
    _model.OnEnabled();
    _seasonModel.OnEnabled();
    _subscriptions.Add(_model.Xp.Subscribe({this, &Self::SetXp}));
    _subscriptions.Add(_seasonModel.Season.Subscribe({this, &Self::SetSeason}));
}

void MetaBattlePassButtonPresenter::OnDisabled()
{
    _subscriptions.Clear();
    _model.OnDisabled();
    _seasonModel.OnDisabled();
}

void MetaBattlePassButtonPresenter::SetXp(const BattlePassModel::XpData& xp)
{
    // before the first state there is nothing to compare with
    if (_model.Stages.Value().empty())
        return;
    WriteNumber(_pointsText, xp.LevelsDone());
    UpdateXpBar(xp);
}

void MetaBattlePassButtonPresenter::UpdateXpBar(const BattlePassModel::XpData& xp)
{
    const auto last = _lastProgressStateStorage.Value();
    UI::AnimatedProgress::MinMaxCurrent next{xp.StageStartPoints, xp.StageTotalPoints, xp.TotalPoints};
    if (xp.IsMaxPointsReached())
        next = {0, std::numeric_limits<int>::max(), std::numeric_limits<int>::max() - 1}; // at its max it begins anew
    if (next == last)
        return;
    if (last.Current < next.Current)
        _animatedProgress->Animate(next);
    else
        _animatedProgress->Init(next, false, false);
    _lastProgressStateStorage.SetValue(next);
}

void MetaBattlePassButtonPresenter::SetSeason(const BattlePassSeasonModel::SeasonDescription& season)
{
    ShowPart(_objectToDisable, !season.NoSeason());
    if (season.NoSeason())
        return;
    _seasonIcon->SetSprite(season.Config->PremiumIconSprite);
    if (_seasonIconFlareMask)
        _seasonIconFlareMask->SetSprite(season.Config->PremiumIconSprite);
}

void MetaBattlePassButtonPresenter::Describe(TypeBuilder<MetaBattlePassButtonPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_pointsText, .Required = true), FIELD(_animatedProgress, .Required = true),
                                 FIELD(_seasonIcon, .Required = true), FIELD(_seasonIconFlareMask),
                                 FIELD(_objectToDisable, .Required = true)});
}

}
