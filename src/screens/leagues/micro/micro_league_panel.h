#pragma once

#include "engine/loop/streams/observable_value.h"
#include "engine_support/prefs/player_preference.h"
#include "meta/states/micro_league_result.h"
#include "screens/names.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Meta::Views::MicroLeagues
{

// The micro-league as its panel shows it. Without one it has only its click.
struct MicroLeaguePanelState
{
    bool IsValid = false;
    std::int32_t Place = 0;
    Lib::Engine::DateTime StartTimeUtc;
    Lib::Engine::DateTime EndTimeUtc;
    bool IsRewardPopupShown = false;
    bool HasReward = false;
    std::string Name;
    std::int32_t PointsFromMicroLeagueStart = 0;
    std::int32_t StartPoints = 0;
    Lib::Engine::Delegate<void()> Click;
    Mechanic::MicroLeague::MicroLeagueWithStage CurrentMicroLeagueWithStage;
    Mechanic::MicroLeague::MicroLeagueWithStage NextMicroLeagueWithStage;
    Mechanic::Battle::Impl::Shared::Configs::CrateConfig* Reward = nullptr;

    bool IsActive() const;
};

// The points with which the standings were last shown, on this device.
class StoredStandings
{
public:
    void Update(const MicroLeaguePanelState& state) const;

    // none in another micro-league
    std::optional<int> GetLastPointsFromMicroLeagueStart(const MicroLeaguePanelState& state) const;

private:
    Lib::Engine::Prefs::PlayerPreference<std::int32_t> _pointsFromMicroLeagueStart{"MicroLeaguePanel#LastLeaguePoints",
                                                                                   0};
    Lib::Engine::Prefs::PlayerPreference<std::string> _lastLeagueStartTimeUtc{"MicroLeaguePanel#LastLeagueTime", ""};
};

// It is on while a micro-league runs, and after its end until the next state or as long as its prize waits.
class MicroLeaguePanelView final : public SceneBehaviour, public UI::IInitializable<MicroLeaguePanelState>
{
public:
    void Init(const MicroLeaguePanelState& state) override;
    void ShowEndTexts(const MicroLeaguePanelState& state);

    static void Describe(TypeBuilder<MicroLeaguePanelView>& type);

private:
    UI::IntInitializableRef _place;
    UI::InitializableRef<Lib::Engine::DateTime> _timeLeft;
    Ref<SceneNode> _timeLeftVisible;
    Ref<SceneNode> _claimTextVisible;
    Ref<SceneNode> _noRewardTextVisible;
    UI::ActionInitializableRef _button;
};

// The micro-league on the main screen, and its popups: the standings once for each change of the player's points, the
// result once, or as long as its prize waits.
class MicroLeaguePanelPresenter final : public SceneBehaviour
{
public:
    // a task of the main screen's queue
    static Fiber TryShowPopups();

    static void Describe(TypeBuilder<MicroLeaguePanelPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

    MicroLeaguePanelState State();
    void OnState();
    void ShowScreen();

    Ref<MicroLeaguePanelView> _view;
    Unsubscriber _unsubscriber;
    std::optional<Lib::Engine::DateTime> _end; // until its texts are shown
};

}
