/*
 * Keeps the season's reward track in step with the models: the stages, the points reached, the
 * pass images and the reward the player taps. The subscriptions made in OnStarted feed it, and
 * stages and points meet in _track, whose Drawn value holds the points as drawn, which lag behind
 * the real total while a tween counts up. OnOpen chooses where the list stands at an opening, and
 * _keepsPosition lets a tap handler tell the next opening to leave it alone. Counting and opening
 * both move the list through _scrollAnimator, so OnCreated has to build that first.
 */
#include "screens/store/battle_pass/battle_pass_rewards_presenter.h"

#include "app/client/client_app.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "screens/meta_access.h"
#include "screens/store/battle_pass/buy_level_presenter.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using Extensions = BattlePassSeasonConfigExtensions;
using Self = BattlePassRewardsPresenter;
using Statistics::Client::ScreenNames;

void BattlePassRewardsPresenter::Init(const std::shared_ptr<Routes::MetaBattlePassRoute::Rewards>& route)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::BATTLE_PASS_REWARDS, route->Reason());
}

void BattlePassRewardsPresenter::OnCreated()
{
    _scrollAnimator.emplace(*_scroll);
    _scroll->SetDataSource(_track);
    // Drawing starts from the total stored at the last visit, so that points earned since then are
    // counted up from there and not from zero.
    _track->Drawn.SetValue({static_cast<float>(_lastXpStorage.Value())});
}

void BattlePassRewardsPresenter::OnEnabled()
{
    // the track is drawn with its season
    _seasonModel.OnEnabled();
    _uiModel.OnEnabled();
    _model.OnEnabled();
    StartFiber(*this, OnOpen());
}

// The models are asked only now: by then all of the screen is on.
void BattlePassRewardsPresenter::OnStarted()
{
    auto& until = _disposeOnDestroy;
    // first of all, lest an owner's rewards seem to unlock
    until.Add(_model.HasPremium.Subscribe([this](bool hasPremium) { OnHasPremiumChanged(hasPremium); }));
    // Stages come before Xp because SetXp returns early while the track has none, and the points
    // would then stay undrawn until the next Xp.
    until.Add(_model.Stages.Subscribe({this, &Self::SetStages}));
    until.Add(_seasonModel.Season.Subscribe({this, &Self::SetSeason}));
    until.Add(_model.Xp.Subscribe({this, &Self::SetXp}));
    until.Add(_uiModel.SelectedItem.Subscribe([this](auto& reward) { _selectedReward->SetReward(reward); }));
    until.Add(_uiModel.SpecialReward.Subscribe([this](auto& special) { _specialRewardView->SetReward(special); }));
    until.Add(Lib::Basis::MessageAsObservable<RewardItemSelected>(Lib::Basis::MessagePubSub::Instance())
                  .Subscribe([this](auto& tapped) { OnRewardSelected(tapped.Settings); }));
    Lib::Basis::AddListenerWith(_scroll->OnValueChanged, [this](Vector2) { SignalVisibleItems(); }, until);
    // A drag takes over from a running scroll, which would otherwise pull against the finger.
    Lib::Basis::AddListenerWith(_scroll->OnDragBegan, [this] { _scrollAnimator->Stop(); }, until);
    Lib::Basis::AddListenerWith(_buyLevels->OnClick(), {this, &Self::OnBuyLevelButton}, until);
}

void BattlePassRewardsPresenter::OnDisabled()
{
    _scrollAnimator->Stop();
    _uiModel.SelectRewardItem({});
    _uiModel.OnDisabled();
    _model.OnDisabled();
    _seasonModel.OnDisabled();
}

// -- the track

void BattlePassRewardsPresenter::Track::ProvideData(SceneNode& cell, int index)
{
    // The index stays within Stages because DrawStages takes TotalCount from the same vector. The
    // cell gets Drawn as well as its stage, since a count changes the progress without drawing the
    // cells anew.
    cell.FindComponent<StageItemView>()->Init(At(Stages, index), Drawn);
}

void BattlePassRewardsPresenter::SetStages(const std::vector<BattlePassModel::Stage>& stages)
{
    if (stages == _track->Stages)
        return;
    _track->Stages = stages;
    DrawStages();
}

void BattlePassRewardsPresenter::DrawStages()
{
    const int count = static_cast<int>(_track->Stages.size());
    // exchange stores the new count and returns the old one. With an equal count the cells are
    // refreshed where they stand; a different one, such as 50 after 0, needs them filled again.
    if (std::exchange(_scroll->TotalCount, count) == count)
        _scroll->RefreshCells();
    else
        _scroll->RefillCells();
}

void BattlePassRewardsPresenter::SetXp(const XpData& xp)
{
    // before the first state there is nothing to compare with
    if (_track->Stages.empty())
        return;

    _buyLevels->SetInteractable(!xp.IsMaxPointsReached());
    SetOpacity(*_buyLevelButtonText, xp.IsMaxPointsReached() ? 0.5f : 1);

    // The old total is read before it is overwritten, and the new one is stored before the count
    // starts, so a count cut short is not owed again at a later visit.
    const int last = _lastXpStorage.Value();
    _lastXpStorage.SetValue(xp.TotalPoints);
    // Going from 120 to 300 counts up. An equal or lower total is drawn at once, after any running
    // count is killed, as its next step would write over the value.
    if (last < xp.TotalPoints)
        return AnimateXpChange(Extensions::GetXpData(*_seasonModel.Season.Value().Config, last), xp);
    _xpAddAnimation.Kill();
    SetDrawnPoints(static_cast<float>(xp.TotalPoints));
}

void BattlePassRewardsPresenter::AnimateXpChange(const XpData& from, const XpData& to)
{
    // The new tween begins at the points drawn at that moment, not at from.TotalPoints, so a
    // second gain during a count carries on without a jump.
    _xpAddAnimation.Kill();
    _xpAddAnimation.SetTween(TweenTo([track = _track] { return track->Drawn.Value().Points; },
                                     [this](float points) { SetDrawnPoints(points); },
                                     static_cast<float>(to.TotalPoints), _xpAddAnimationTime)
                                 .SetTarget(this)
                                 .SetEase(Ease::Linear));
    // Rising from level 3 to 6 scrolls from index 3 to 5, in the same time as the count. If the
    // level stays at 3, to.Level - 1 is 2, and max keeps the list from running backwards.
    _scrollAnimator->ScrollFromToIndices(from.Level, std::max(from.Level, to.Level - 1), {_xpAddAnimationTime}, {});
}

// Serves each step of a count as well as direct drawing. SetValue replaces points and premium flag
// together, so the flag is read from the model again.
void BattlePassRewardsPresenter::SetDrawnPoints(float points)
{
    _track->Drawn.SetValue({points, _model.HasPremium.Value()});
    if (auto* season = _seasonModel.Season.Value().Config)
        WriteXp(Extensions::GetXpData(*season, static_cast<int>(points)));
}

void BattlePassRewardsPresenter::WriteXp(const XpData& xp)
{
    // Points arrive here cut to whole numbers, so steps at 149.2 and 149.8 give equal data and the
    // texts are left alone.
    if (std::exchange(_written, xp) == xp)
        return;
    WriteText(_levelText, Format("{0} {1}", xp.LevelsDone(), Wrapped("battle_pass.level")));
    WriteValue(_xpText, xp.StageProgress());
    // 30 of 120 points fill a quarter; max prevents a division by zero for a stage of 0 points.
    _xpBar->SetFillAmount(static_cast<float>(xp.Points()) / static_cast<float>(std::max(xp.StagePoints(), 1)));
}

void BattlePassRewardsPresenter::SetSeason(const BattlePassSeasonModel::SeasonDescription& season)
{
    if (season.NoSeason())
        return;
    _selectedReward->SetPromoImage(season.Config->PromoImage);
    _freePassImage->SetSprite(season.Config->FreePassSprite);
    _elitePassImage->SetSprite(season.Config->ElitePassSprite);
}

void BattlePassRewardsPresenter::OnHasPremiumChanged(bool hasPremium)
{
    ShowPart(_buyPremiumButton, !hasPremium);
    // The drawn points are carried over, so a change of the pass does not disturb a running count.
    _track->Drawn.SetValue({_track->Drawn.Value().Points, hasPremium});
}

// -- moving along it

Fiber BattlePassRewardsPresenter::OnOpen()
{
    co_await NextFrame();
    // what came while the list was still off
    DrawStages();

    auto* season = _seasonModel.Season.Value().Config;
    // The flag is tested first so that it is cleared even without a season; it spares one opening
    // only.
    if (std::exchange(_keepsPosition, false) || !season)
        co_return;
    if (_lastOpenedSeason.Value() == season->MetaUid)
        co_return _scrollAnimator->SuggestIndex(_model.Xp.Value().Level);

    // Stored before the sweep starts, so leaving halfway does not bring it back next time. With 50
    // stages it runs from index 0 to 49, and the callback then sets the list to 0.
    _lastOpenedSeason.SetValue(season->MetaUid);
    _scrollAnimator->ScrollFromToIndices(0, static_cast<int>(season->Stages.size()) - 1, FirstShow,
                                         [this] { _scrollAnimator->ForceSetIndex(0); });
}

// A tile counts as seen with more than a fifth of it.
void BattlePassRewardsPresenter::SignalVisibleItems()
{
    constexpr float threshold = 0.8f;
    auto last = _scroll->GetIndexOfLastVisibleItem();
    if (last && *last > 0)
    {
        // The distance between two neighbours gives the cell's width, and beyond is how far the
        // last cell sticks out of the viewport. With cells of 200 in a viewport of 1000, a last
        // cell 570 from the center sticks out by 570 - 400 = 170, more than 160, so the one before
        // it counts as last.
        const float cell = _scroll->WayToCenter(1) - _scroll->WayToCenter(0);
        const float beyond = _scroll->WayToCenter(*last) + (cell - _scroll->Viewport().Size().x) / 2;
        if (beyond >= cell * threshold)
            --*last;
    }
    // Scrolling calls this constantly, so a message goes out only when the index differs from the
    // one last sent.
    if (last && std::exchange(_lastVisibleItem, *last) != *last)
        PublishMessage<VisibleRewardItemsMessage>({*last});
}

// -- taps

void BattlePassRewardsPresenter::OnRewardSelected(const RewardData& reward)
{
    if (SeasonConfig::IsPremiumReward(reward.MetaUid) && !_model.HasPremium.Value())
    {
        const auto route = std::make_shared<Routes::MetaBattlePassPurchaseRoute>();
        route->SetReason("PremiumRewardClicked");
        _keepsPosition = true;
        return MetaFacade::Current().Router.GoTo(route);
    }

    // the tile may be older than the state
    const auto isAvailable = [&](const RewardData& known) {
        return known.MetaUid == reward.MetaUid && known.State == BattlePassModel::RewardState::Available;
    };
    if (std::ranges::none_of(_track->Stages, [&](auto& stage) {
            return isAvailable(stage.FreeReward) || isAvailable(stage.PremiumReward);
        }))
        return _uiModel.SelectRewardItem(reward);

    // A further tap while this reward's request is under way must not send a second one.
    if (OrdersUnderWay().Has<Calls::BattlePassReceiveRewardRequest>(
            [&](auto& order) { return order.Stage == reward.MetaUid; }))
        return;
    _keepsPosition = true;
    PublishMessage<Mechanic::BattlePass::Messages::RequestBattlePassRewardMessage>({reward.MetaUid});
}

void BattlePassRewardsPresenter::OnBuyLevelButton() { UI::ModalWindows::ShowModal<BuyLevelPresenter::BuyLevelPopup>(); }

void BattlePassRewardsPresenter::Describe(TypeBuilder<BattlePassRewardsPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_levelText, .Required = true),
        FIELD(_xpText, .Required = true),
        FIELD(_xpBar, .Required = true),
        FIELD(_selectedReward, .Required = true),
        FIELD(_specialRewardView, .Required = true),
        FIELD(_freePassImage, .Required = true),
        FIELD(_elitePassImage, .Required = true),
        FIELD(_xpAddAnimationTime),
        FIELD(FirstShow),
        FIELD(_scroll, .Required = true),
        FIELD(_buyLevels, .Required = true),
        FIELD(_buyLevelButtonText, .Required = true),
        FIELD(_buyPremiumButton, .Required = true),
    });
}

}
