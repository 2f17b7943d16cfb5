#include "screens/store/loot/meta_loot_box_view.h"

#include "app/meta/loot_box_tracker.h"
#include "app/views/confirmation_popup.h"
#include "config/game_config/game_config.h"
#include "config/meta/reward_config.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "ui/effects/ui_scale_animation.h"
#include "ui/flying/flying_items_component.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;

int MetaLootBoxView::LootBoxCostInPoints() { return CurrentConfig().RewardConfig->LootBoxCostInLootpoints; }

MetaLootBoxView::MinMaxCurrent MetaLootBoxView::ProgressStateFromPoints(int lootPoints)
{
    return {0, LootBoxCostInPoints(), lootPoints};
}

void MetaLootBoxView::OnCreated()
{
    _animatedProgress->Init(ProgressStateFromPoints(_lastShownLootPoints), true, false);
    ShowPart(_chestGlowStart, false);
    ShowPart(_chestGlowLoop, false);
    SetupChestCount(_lastShownLootPoints, LootBoxCostInPoints());
    OpenLootBox->OnClick().Add({this, &MetaLootBoxView::TryOpenLootbox});
}

void MetaLootBoxView::OnEnabled()
{
    if (HasStarted())
        SubscribeToState();
}

void MetaLootBoxView::SubscribeToState()
{
    FollowState<States::LeagueState>([this](auto& state) { ApplyState(*state); }, _unsubscriber);
    FollowState<States::CurrencyState>([this](auto& state) { ApplyState(*state); }, _unsubscriber);
    Lib::Basis::SubscribeWith(
        MetaFacade::Current().IsReady(), [this](bool) { ApplyState(*StateOf<States::CurrencyState>().Value()); },
        _unsubscriber);
}

void MetaLootBoxView::ApplyState(const States::LeagueState& state)
{
    const auto icon = state.GlobalState().CurrentLeagueChestIcon();
    if (icon && CurrentChestImage)
        CurrentChestImage->SetSprite(icon);
}

void MetaLootBoxView::ApplyState(const States::CurrencyState& state)
{
    // until then the record may hold zeros
    if (!MetaFacade::Current().IsReady().Value())
        return;

    const int points = state.PlayerCurrencies.CurrenciesData.LootPoints;
    const int stored = _lastShownLootPoints;
    if (points == stored)
        return;

    const auto progress = ProgressStateFromPoints(points);
    if (points > stored && IsOn())
        // he may open the box before they land
        _flyingItems->Animate(points, {}, {}, {},
                              [this] { AnimateProgress(ProgressStateFromPoints(_lastShownLootPoints)); });
    else
    {
        _animatedProgress->Init(progress, true, false);
        SetupChestCount(points, progress.Max);
    }
    _lastShownLootPoints.SetValue(points);
}

static int Wraps(const MetaLootBoxView::MinMaxCurrent& state) { return state.Max > 0 ? state.Current / state.Max : 0; }

void MetaLootBoxView::AnimateProgress(const MinMaxCurrent& progressState)
{
    _animatedProgress->Animate(progressState, [](auto& last, auto& next) { return Wraps(next) - Wraps(last); },
                               {this, &MetaLootBoxView::SetupChestCount});
}

void MetaLootBoxView::SetupChestCount(int lootPoints, int pointsPerChest)
{
    const int chests = Wraps({0, pointsPerChest, lootPoints});
    const bool hasAny = chests > 0;
    WriteNumber(_currentChests, chests);
    ShowPart(_currentChestsMarker, hasAny);
    ShowPart(_chestGlowStart, hasAny);
    ShowPart(_chestGlowLoop, hasAny);

    if (hasAny && _previousChestCount == 0 && _chestGlowStart)
        if (const auto burst = _chestGlowStart->FindComponent<ParticleSystem>())
        {
            burst->Stop();
            burst->Play();
        }
    if (_scaleAnimation)
        hasAny ? _scaleAnimation->Play(false) : _scaleAnimation->Stop();
    _previousChestCount = chests;
}

void MetaLootBoxView::TryOpenLootbox() const
{
    if (_lastShownLootPoints < LootBoxCostInPoints())
        Shared::Messages::ShowMessage("{{message.popup.lootbox_open.text}}", "{{message.popup.lootbox_open.title}}");
    else
        PublishMessage<OpenLootBoxSceneMessage>();
}

void MetaLootBoxView::Describe(TypeBuilder<MetaLootBoxView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_flyingItems, .Required = true),
        FIELD(_animatedProgress, .Required = true),
        FIELD(OpenLootBox, .Required = true),
        FIELD(CurrentChestImage),
        FIELD(_currentChestsMarker),
        FIELD(_currentChests),
        FIELD(_scaleAnimation),
        FIELD(_chestGlowStart),
        FIELD(_chestGlowLoop),
    });
}

}
