#pragma once

#include "engine_support/prefs/player_preference.h"
#include "meta/states/currency_state.h"
#include "meta/states/league_state.h"
#include "screens/names.h"
#include "ui/animated/animated_progress.h"

namespace Lib::Engine
{
class ParticleSystem;
}

namespace Lib::Engine::UI
{
class UIScaleAnimation;
}

namespace Lib::Engine::UI::FlyingItems
{
class FlyingItemsComponent;
}

namespace App::Client::Meta::Views::MetaLootBox
{

// The chest that fills with loot points, and the number of boxes that these pay for. Points that came since it was last
// seen, also between runs, fly to it.
class MetaLootBoxView final : public SceneBehaviour
{
public:
    using MinMaxCurrent = UI::AnimatedProgress::MinMaxCurrent;

    static int LootBoxCostInPoints();
    static MinMaxCurrent ProgressStateFromPoints(int lootPoints);

    static void Describe(TypeBuilder<MetaLootBoxView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { SubscribeToState(); }
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void SubscribeToState();
    void ApplyState(const States::LeagueState& state);
    void ApplyState(const States::CurrencyState& state);
    void AnimateProgress(const MinMaxCurrent& progressState);
    void SetupChestCount(int lootPoints, int pointsPerChest);
    void TryOpenLootbox() const;

    Ref<UI::FlyingItems::FlyingItemsComponent> _flyingItems;
    Ref<UI::AnimatedProgress> _animatedProgress;
    Ref<Button> OpenLootBox;
    Ref<Image> CurrentChestImage;
    Ref<SceneNode> _currentChestsMarker;
    Ref<TextLabel> _currentChests;
    Ref<UI::UIScaleAnimation> _scaleAnimation;
    Ref<SceneNode> _chestGlowStart;
    Ref<SceneNode> _chestGlowLoop;

    int _previousChestCount = 0;
    Lib::Engine::Prefs::PlayerPreference<int> _lastShownLootPoints{"MetaLootBoxView#LootPoints", 0};
    Unsubscriber _unsubscriber;
};

}
