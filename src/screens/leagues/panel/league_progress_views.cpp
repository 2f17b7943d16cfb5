#include "screens/leagues/panel/league_progress_views.h"

#include "app/meta/meta_routes.h"
#include "config/classes/player_class_config.h"
#include "config/meta/crate_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace Mechanic::League::Messages
{
void Describe(Lib::Engine::EnumBuilder<PrizeState>& values)
{
    values.Define({VALUE(Locked), VALUE(Opened), VALUE(Got)});
}
}

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using States::LeagueState;

UI::AnimatedProgress::GoOverCount LadderWraps(bool hasNextStage)
{
    return [hasNextStage](const MinMaxCurrent& last, const MinMaxCurrent& next) {
        const bool hasReachedStage = next.Current >= std::max(last.Max, 1); // 0 before the first showing
        return hasNextStage ? hasReachedStage + (next.Max >= 1 ? next.Current / next.Max : 0) : 0;
    };
}

MinMaxCurrent ProgressOf(const LeagueState::State& state)
{
    auto* next = state.LadderPosition().NextStage;
    return {0, next ? next->PointsRequired : state.CurrentPoints, state.CurrentPoints};
}

// -- on the screen of classes

void LeagueRewardProgressPanelPresenter::Init(const MetaInventoryPlayerClass* const& selectedClass)
{
    _classId = selectedClass ? selectedClass->Config->MetaUid : "";
    HandleState();
}

void LeagueRewardProgressPanelPresenter::OnCreated()
{
    _button->OnClick().Add({this, &LeagueRewardProgressPanelPresenter::OnButtonClick});
}

void LeagueRewardProgressPanelPresenter::OnEnabled()
{
    FollowState<LeagueState>([this](auto&) { HandleState(); }, _disposable);
}

void LeagueRewardProgressPanelPresenter::HandleState()
{
    const auto state = StateOf<LeagueState>().Value();
    auto* record = state->PlayerClassToState.Find(_classId);
    ShowPart(_contentSceneNode, record && record->PlayerClass);
    if (!record || !record->PlayerClass)
        return;

    const auto position = record->LadderPosition();
    auto *current = position.CurrentStage, *next = position.NextStage;
    _progressSlider->SetValue(!current ? 0
                              : !next  ? 1
                                       : UI::AnimatedProgress::RemapProgress(current->PointsRequired,
                                                                             next->PointsRequired, record->MaxPoints));
    ShowStage(_rewardImageCurrent, next ? current : position.LastStage, *record);
    ShowStage(_rewardImageNext, next ? next : current, *record);
    WriteNumber(_maxPointsText, record->MaxPoints);
}

void LeagueRewardProgressPanelPresenter::ShowStage(const Ref<Image>& image,
                                                   const LeagueState::LeagueConfig::Stage* stage,
                                                   const LeagueState::State& record) const
{
    ShowPart(image, stage);
    if (!stage)
        return;
    const auto state = record.MaxPoints < stage->PointsRequired ? PrizeState::Locked
                       : record.IsDone(*stage)                  ? PrizeState::Got
                                                                : PrizeState::Opened;
    const auto found = std::ranges::find(_spritePerStateList, state, &PrizeStateSprite::State);
    image->SetSprite(found != _spritePerStateList.end() ? found->Sprite : nullptr);
}

void LeagueRewardProgressPanelPresenter::OnButtonClick()
{
    if (_classId.empty())
        return;
    const auto route = std::make_shared<Routes::MetaLeagueRoute>();
    route->PlayerClassMetaUid = _classId;
    MetaFacade::Current().Router.GoTo(route);
}

// -- after a match

void LeagueProgressView::ApplyState(const LeagueState::State& state, Ref<Sprite> currentStateIcon)
{
    const auto position = state.LadderPosition();
    _currentStateIcon->SetSprite(currentStateIcon);
    _isAtTop.Init(!position.NextStage);
    if (!position.NextStage)
        return;

    _leagueAnimatedProgress->Animate(ProgressOf(state), LadderWraps(true), {});
    ShowNextReward(position);
    _rewardLocked.Init(IsRewardLocked(state));
    _rewardUnlocked.Init(IsRewardLocked(state));
}

void LeagueProgressView::ShowNextReward(const LeagueState::LeagueConfig::LadderPosition& position)
{
    const auto type = position.NextStage->RewardType;
    auto* crate = position.NextStageLeague ? position.NextStageLeague->GetCrateConfig() : nullptr;
    if (type == Mechanic::Store::Model::StoreProductType::Crate && crate && crate->LeagueChestIcon)
        _nextRewardIcon->SetSprite(crate->LeagueChestIcon);
    else if (auto* icon = _newRewardIcons.Find(type))
        _nextRewardIcon->SetSprite(*icon);
    else
        Logging::DebugLogger::LogWarning("LeagueProgressView",
                                         Format("No reward in view for this reward type: {0}", type));
}

bool LeagueProgressView::IsRewardLocked(const LeagueState::State& state)
{
    auto* next = state.LadderPosition().NextStage;
    return next && next->PointsRequired >= state.MaxPoints;
}

void LeagueRewardProgressPanelPresenter::PrizeStateSprite::Describe(TypeBuilder<PrizeStateSprite>& type)
{
    type.Define({FIELD(State), FIELD(Sprite)});
}

void LeagueRewardProgressPanelPresenter::Describe(TypeBuilder<LeagueRewardProgressPanelPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_contentSceneNode), FIELD(_progressSlider, .Required = true),
                                 FIELD(_rewardImageCurrent, .Required = true),
                                 FIELD(_rewardImageNext, .Required = true), FIELD(_maxPointsText),
                                 FIELD(_button, .Required = true), FIELD(_spritePerStateList)});
}

void LeagueProgressView::Describe(TypeBuilder<LeagueProgressView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_leagueAnimatedProgress, .Required = true),
                                 FIELD(_currentStateIcon, .Required = true), FIELD(_nextRewardIcon, .Required = true),
                                 FIELD(_rewardLocked), FIELD(_rewardUnlocked), FIELD(_isAtTop),
                                 FIELD(_newRewardIcons)});
}

}
