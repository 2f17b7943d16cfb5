#pragma once

#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/leagues/panel/league_progress_views.h"
#include "ui/flying/flying_items_component.h"

namespace App::Client::Meta::Views
{

// The overall ladder on the main screen. At each visit it shows what it showed last, asks the server, and counts up to
// the answer.
class LeaguePanelPresenter final : public SceneBehaviour
{
public:
    using StateData = States::LeagueState::LeagueConfig::StateData;

    static constexpr const char* LAST_PROGRESS_PREFS_NAME = "MetaLeaguePanel#LastStageProgress";

    void StateUpdated(const StateData& state);
    void OpenLadder();

    // trophies that fly before the bar moves: none for a loss or a lower stage
    static int UnitsToFly(const UI::AnimatedProgress::MinMaxCurrent& last,
                          const UI::AnimatedProgress::MinMaxCurrent& next)
    {
        return next.Current <= last.Current || next.Min < last.Min ? 0 : next.Current - last.Current;
    }

    // For developers who watch it move: it shows points of its own, not the server's.
    void Plus1() { TestUpdate(1); }
    void Plus10() { TestUpdate(10); }
    void Plus100() { TestUpdate(100); }
    void Minus1() { TestUpdate(-1); }
    void Minus10() { TestUpdate(-10); }
    void Minus100() { TestUpdate(-100); }
    void UpdateBy(int delta);

    static void Describe(TypeBuilder<LeaguePanelPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void ShowLeague(const StateData& state);
    void SetRewardIcon(const StateData& state);
    void AnimateLeaguePointsText(int currentLeaguePoints);
    void TestUpdate(int delta);

    Ref<UI::FlyingItems::FlyingItemsComponent> _flyingItems;
    Ref<TextLabel> _leaguePointsText;
    Ref<Image> _crateIcon;
    Ref<Image> _hardCurrencyIcon;
    Ref<Image> _softCurrencyIcon;
    bool _usePanelIcons = false;
    Ref<Image> _leagueIcon;
    Ref<TextLabel> _leagueNameText;
    Ref<UI::AnimatedProgress> _animatedProgress;

    const Lib::Engine::Prefs::PlayerPreference<std::int32_t> _lastCurrentLeaguePointsStorage{
        "MetaLeaguePanel#LastCurrentLeaguePoints", 0};
    const UI::AnimatedProgress::MinMaxCurrentPlayerPreference _lastProgressStateStorage{LAST_PROGRESS_PREFS_NAME};
    Lib::Engine::WeakTweenPtr<> _counting;
    int _testCurrent = 19;
    int _testMax = 25;
    Unsubscriber _unsubscriber;
};

}
