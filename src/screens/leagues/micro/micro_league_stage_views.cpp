#include "screens/leagues/micro/micro_league_stage_views.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/helper.h"
#include "engine_support/localization/localization_manager.h"
#include "ui/loop_scroll/scroll_rect_extensions.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;

void MicroLeagueStageItemView::Init(const MicroLeagueStageItemData& data)
{
    _leagueIcon.Init(data.LeagueIcon);
    _stageImage.Init(data.StageImage);
    _stageNumber.Init(data.Stage);
    _leagueText.Init(data.LeagueText);
    WriteText(_leagueAdditionalText, Wrapped(data.LeagueAdditionalText), data.AdditionalParameters);
    _additionalColor.Init(data.AdditionalTextColor);
    _selectButton.Init(data.SelectStage);
    ChangeFoldingMode(!data.IsSelected);
}

void MicroLeagueStageItemView::ChangeFoldingMode(bool fold)
{
    ShowPart(_folded, fold);
    ShowPart(_unFolded, !fold);
    RectOf(*this).SetSize(RectAxis::Vertical, (fold ? _folded : _unFolded)->Size().y);
}

// -- the list

void MicroLeagueStagesView::Init(const StagedModel& model)
{
    _unsubscriber.Clear();
    _unsubscriber.Add(
        model->SelectedMicroLeagueWithStage.Subscribe([this, model](auto& selected) { InitStages(*model, selected); }));
    StartFiber(*this, ScrollToSelected());
}

void MicroLeagueStagesView::InitStages(const MicroLeaguesWithStagesModel& model, const MicroLeagueWithStage& selected)
{
    std::vector<MicroLeagueStageItemData> tiles;
    for (auto& league : model.Config.Leagues)
        for (int number = 0; auto& stage : league.Stages)
        {
            const MicroLeagueWithStage position{league.MetaUid, ++number};
            const bool isOwn = position == model.CurrentPlayerMicroLeagueWithStage;
            tiles.push_back({
                .LeagueIcon = league.Icon,
                .StageImage = stage.Image,
                .Stage = number,
                .IsSelected = position == selected,
                .LeagueText = stage.LocalizationKey,
                .LeagueAdditionalText = isOwn ? "microseason.stage.current.desc" : "microseason.stage.other.desc",
                .AdditionalParameters =
                    isOwn ? TextParameters() : TextParameters{{"[COUNT]", std::to_string(stage.PlayersReachedPercent)}},
                .AdditionalTextColor = isOwn ? _additionalColorPlayersStage : _additionalColorOtherStage,
                .SelectStage = [selection = model.SelectedMicroLeagueWithStage,
                                position] { selection.SetValue(position); },
            });
        }
    std::ranges::reverse(tiles);
    const auto found = std::ranges::find(tiles, true, &MicroLeagueStageItemData::IsSelected);
    _selectedIndex = found == tiles.end() ? -1 : static_cast<int>(found - tiles.begin());
    _stages->Init(tiles);
}

Fiber MicroLeagueStagesView::ScrollToSelected()
{
    co_await NextFrame();
    if (_selectedIndex >= 0)
        UI::ScrollRectExtensions::ScrollToCenter(
            *_scroll, *_scroll->Content()->Node().Child(_selectedIndex).FindComponent<RectTransform>(),
            RectAxis::Vertical);
}

// -- the information

void MicroLeagueInfoView::Init(const StagedModel& model)
{
    _unsubscriber.UnsubscribeAll();
    _unsubscriber.Add(
        model->SelectedMicroLeagueWithStage.Subscribe([this, model](auto& selected) { Show(*model, selected); }));
    AddTo(Lib::Localization::LocalizationManager::Instance().CurrentLanguageChanged.Add(
              [this, model] { Show(*model, model->SelectedMicroLeagueWithStage.Value()); }),
          _unsubscriber);
}

void MicroLeagueInfoView::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    _showingStageInfo.Init(false);
}

void MicroLeagueInfoView::Show(const MicroLeaguesWithStagesModel& model, const MicroLeagueWithStage& selected)
{
    using Lib::Localization::Helper;
    if (selected == model.CurrentPlayerMicroLeagueWithStage)
        return _showingStageInfo.Init(false);
    auto* league = FindLeague(model.Config, selected, "MicroLeagueInfoView",
                              "Tried to get league with name {0} {1} from {2}, but couldn't find it.");
    if (!league)
        return;

    _showingStageInfo.Init(true);
    WriteNumber(_playersCount, league->PlayerCount);
    WriteValue(_penalizedPlayerCount,
               model.Config.IsLowestStage(selected) ? "-" : std::to_string(league->PenalizedPlayerCount));
    WriteValue(_rewardedPlayersCount,
               model.Config.IsTopStage(selected) ? "-" : std::to_string(league->RewardedPlacesCount));
    WriteValue(_duration,
               Helper::ToLocalizedString(TimeSpan::FromSeconds(league->DurationSeconds), Helper::TimeUnit::Minute));
    _stageIcon.Init(league->Stages.at(static_cast<std::size_t>(selected.Stage - 1)).ImageZoomed);
    for (int place = 0; auto& slot : _rewards)
        slot->Init(model.RewardForPlace(*league, ++place));
}

void MicroLeagueStageItemView::Describe(TypeBuilder<MicroLeagueStageItemView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_folded, .Required = true), FIELD(_unFolded, .Required = true),
                                 FIELD(_leagueIcon), FIELD(_stageImage), FIELD(_stageNumber), FIELD(_leagueText),
                                 FIELD(_leagueAdditionalText), FIELD(_selectButton), FIELD(_additionalColor)});
}

void MicroLeagueStagesView::Describe(TypeBuilder<MicroLeagueStagesView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_scroll, .Required = true), FIELD(_stages, .Required = true),
                                 FIELD(_additionalColorPlayersStage), FIELD(_additionalColorOtherStage)});
}

void MicroLeagueInfoView::Describe(TypeBuilder<MicroLeagueInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_playersCount), FIELD(_penalizedPlayerCount), FIELD(_rewardedPlayersCount),
                                 FIELD(_duration), FIELD(_stageIcon), FIELD(_rewards, .Required = true),
                                 FIELD(_showingStageInfo)});
}

}
