#pragma once

#include "screens/leagues/micro/micro_league_list_views.h"
#include "ui/modals/a_animated_modal_setting.h"

// The standings after a match, in which the player's row climbs to its new place.

namespace App::Client::Meta::Views::MicroLeagues
{

// The list's column places the row. What moves and widens is its face, so no layout pulls it back.
class LeaderboardItemFromPopup final : public SceneBehaviour, public UI::IInitializable<LeaderboardItemModel>
{
public:
    void Init(const LeaderboardItemModel& data) override;
    const LeaderboardItemModel& Data() const { return _data; }

    void ResetFace();
    // The face stays where it is seen.
    void StandAt(Lib::Engine::Vector2 place);
    Lib::Engine::Tween MoveFace(float way, double seconds);
    Lib::Engine::Tween PulseWidth(float duration, float inOutTime);

    static void Describe(TypeBuilder<LeaderboardItemFromPopup>& type);

private:
    Ref<Leaderboard::LeaderboardItemView> _leaderboardItem; // on the face
    float _widening = 0;
    LeaderboardItemModel _data;
};

// Beside the list's scroll view.
class LeaderboardAnimator final : public SceneBehaviour
{
public:
    static constexpr const char* TWEEN_ID = "micro_league_leaderboard_animator";

    void ScrollToPlayer();
    void StartAnimation(int toPlace, int newPoints);
    void TestAnimation() { StartAnimation(_animateToPlace, CurrentPlayer()->Data().Points); }

    static void Describe(TypeBuilder<LeaderboardAnimator>& type);

private:
    void OnDisabled() override { Stop(); }
    void Stop();

    Lib::Engine::ScrollView& Scroll() const;
    Ref<LeaderboardItemFromPopup> Item(int index) const;
    Ref<LeaderboardItemFromPopup> CurrentPlayer() const;
    int ItemCount() const;

    Fiber Climb(Ref<LeaderboardItemFromPopup> item, int targetIndex, float duration);
    static void ChangePlaces(LeaderboardItemFromPopup& item, LeaderboardItemFromPopup& passed);
    void UpdatePlacesFromSiblingIndices();

    float _maxDuration = 2;
    float _stepDuration = 0.2f;
    float _widthAnimationTimeMultiplier = 0.3f;
    std::int32_t _animateToPlace = 1;
    AudioKey* _stepSound = nullptr;
    FiberHandle _animation;
};

class MicroLeaguePopupPresenter final : public SceneBehaviour
{
public:
    void Init(std::shared_ptr<UI::ModalWindows::IModalSetting> modalSettings, int prevPoints);
    void Hide();

    static void Describe(TypeBuilder<MicroLeaguePopupPresenter>& type);

private:
    Fiber Animate(int newPlace, int newPoints);

    UI::IntInitializableRef _place;
    Ref<UI::View::DynamicListView> _leaderboard;
    Ref<LeaderboardAnimator> _animator;
    UI::ActionInitializableRef _closeButton;
    float _pause = 0; // before the climb
    std::shared_ptr<UI::ModalWindows::IModalSetting> _modalSettings;
};

class MicroLeaguePopupSetting final : public UI::ModalWindows::AAnimatedModalSetting<MicroLeaguePopupPresenter>
{
public:
    explicit MicroLeaguePopupSetting(int prevPoints) : _prevPoints(prevPoints) {}

private:
    std::string BlueprintName() const override { return "MicroLeaguePopup"; }
    void InitView(MicroLeaguePopupPresenter& view) override { view.Init(Shared(), _prevPoints); }

    int _prevPoints;
};

}
