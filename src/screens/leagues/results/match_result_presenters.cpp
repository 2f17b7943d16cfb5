#include "screens/leagues/results/match_result_presenters.h"

#include "app/client/client_app.h"
#include "config/classes/player_class_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using States::LeagueState;

static void ShowSprite(const Ref<Image>& image, const Ref<Sprite>& sprite)
{
    image->SetSprite(sprite);
    ShowPart(image, bool(sprite));
}

void PlayerResultInfoView::Init(const PlayerResultInfoViewModel& model)
{
    _killCountRef.Init(model.Kills);
    _placeRef.Init(model.Place);
    _ratingRef.Init(model.LeaguePoints);
}

void LootPointsInfoView::Init(const LootPointsInfoModel& model)
{
    _lootPointsRef.Init(model.LootPoints);
    _bonusLootPointsRef.Init(model.HasPremium ? _activeBonusText + std::to_string(model.BonusLootPoints)
                                              : _defaultBonusText);
    _claimButton.Init(model.HasPremium);
    _titlePanel.Init(model.HasPremium);
    _canvasGroup->SetAlpha(model.HasPremium ? 1 : 0.5f);
    ShowSprite(_battlePassIcon, model.Season ? model.Season->PremiumIconSprite : nullptr);
}

void MatchResultProgressPresenter::Init(const std::shared_ptr<Routes::MetaMatchResultProgressRoute>& route)
{
    _unsubscriber.UnsubscribeAll();
    _hasLeagues = false;
    _playerResultInfoView->Init({route->Kills, route->Place, route->LeaguePoints});

    auto applyPass = [this, route](auto& pass) {
        _lootPointsInfoView->Init({route->LootPoints, route->BonusLootPoints, pass->HasPremium, pass->Season});
    };
    FollowState<States::BattlePassState>(applyPass, _unsubscriber);
    FollowState<LeagueState>([this, route](auto& league) { ApplyLeagueState(*league, *route); }, _unsubscriber);
}

// The server tells only what he has now. This device may remember the highest points that he has seen on the ladder.
static LeagueState::State BeforeMatch(LeagueState::State ladder, int gain, int mostSeen)
{
    const bool isHighest = ladder.CurrentPoints == ladder.MaxPoints;
    ladder.CurrentPoints = std::max(std::min(ladder.CurrentPoints - gain, ladder.MaxPoints), 0);
    if (isHighest) // maybe by this match
        ladder.MaxPoints = std::max(std::min(mostSeen, ladder.MaxPoints), ladder.CurrentPoints);
    return ladder;
}

void MatchResultProgressPresenter::ApplyLeagueState(const LeagueState& league,
                                                    const Routes::MetaMatchResultProgressRoute& route)
{
    // only the server's answers have the classes' ladders
    if (league.PlayerClassToState.Count() < 2)
        return;

    const bool isFirst = !std::exchange(_hasLeagues, true);
    const auto show = [&](LeagueProgressView& view, const std::string& ladder, const Ref<Sprite>& icon) {
        auto* now = league.PlayerClassToState.Find(ladder);
        if (!now)
            return;
        if (isFirst)
            view.InitState(ProgressOf(
                BeforeMatch(*now, route.LeaguePoints, MetaLeagueLastSeenPointsHolder().GetLastSeenPoints(ladder))));
        view.ApplyState(*now, icon);
    };
    show(*_globalLeagueProgressView, "", Deref(league.Global().LadderPosition().CurrentLeague).Icon);
    if (route.PlayerClass)
        show(*_classLeagueProgressView, route.PlayerClass->MetaUid, route.PlayerClass->SquareIcon);
}

// -- the plain screen

void MatchRewardInfoView::Init(const MatchRewardInfoViewModel& model)
{
    _leaguePointsText.Init(model.LeaguePoints);
    WriteNumber(_lootPointsText, model.LootPoints);
    WriteValue(_lootPointsBonusText, Format("+{0}", model.LootPointsBonus));
    _hasPremiumCanvasGroupAlphaView.Init(model.HasPremiumPass);
    ShowSprite(_battlePassSeasonIcon, model.BattlePassIcon);
    ShowPart(_bonusBlockGo, model.ShowBonus);
    for (auto& incentive : _premiumIncentiveObjects)
        ShowPart(incentive, !model.HasPremiumPass);
}

void MatchRewardPresenter::Init(const std::shared_ptr<Routes::MetaMatchRewardRoute>& route)
{
    _stateDisposable.Clear();
    _stateDisposable.Add(Lib::Basis::ToObservable(StateOf<States::BattlePassState>())
                             .First([](auto& pass) { return pass && pass->IsActual; })
                             .Subscribe([this, route](auto& pass) { ApplyState(*pass, *route); }));
}

void MatchRewardPresenter::ApplyState(const States::BattlePassState& battlePass,
                                      const Routes::MetaMatchRewardRoute& route)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(GetScreenName(battlePass.HasPremium));
    ShowPart(_rewardInfoViewWon, route.IsVictory);
    ShowPart(_rewardInfoViewLost, !route.IsVictory);
    (route.IsVictory ? _rewardInfoViewWon : _rewardInfoViewLost)
        ->Init({
            .LeaguePoints = route.LeaguePoints,
            .LootPoints = route.LootPoints,
            .ShowBonus = route.BonusLootPoints >= 1 && !battlePass.NoSeason(),
            .LootPointsBonus = route.BonusLootPoints,
            .HasPremiumPass = battlePass.HasPremium,
            .BattlePassIcon = battlePass.Season ? battlePass.Season->MatchRewardSprite : nullptr,
        });
}

void PlayerResultInfoView::Describe(TypeBuilder<PlayerResultInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_killCountRef), FIELD(_placeRef), FIELD(_ratingRef)});
}

void LootPointsInfoView::Describe(TypeBuilder<LootPointsInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_lootPointsRef), FIELD(_bonusLootPointsRef), FIELD(_claimButton),
                                 FIELD(_titlePanel), FIELD(_battlePassIcon, .Required = true), FIELD(_defaultBonusText),
                                 FIELD(_activeBonusText), FIELD(_canvasGroup, .Required = true),
                                 FIELD(_testLootPoints)});
}

void MatchResultProgressPresenter::Describe(TypeBuilder<MatchResultProgressPresenter>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_playerResultInfoView, .Required = true), FIELD(_lootPointsInfoView, .Required = true),
         FIELD(_globalLeagueProgressView, .Required = true), FIELD(_classLeagueProgressView, .Required = true)});
}

void MatchRewardInfoView::Describe(TypeBuilder<MatchRewardInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_leaguePointsText), FIELD(_lootPointsText), FIELD(_lootPointsBonusText),
                                 FIELD(_hasPremiumCanvasGroupAlphaView), FIELD(_bonusBlockGo),
                                 FIELD(_premiumIncentiveObjects), FIELD(_battlePassSeasonIcon, .Required = true)});
}

void MatchRewardPresenter::Describe(TypeBuilder<MatchRewardPresenter>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_rewardInfoViewWon, .Required = true), FIELD(_rewardInfoViewLost, .Required = true)});
}

}
