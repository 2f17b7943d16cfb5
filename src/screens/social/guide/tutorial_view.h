#pragma once

#include "engine_support/prefs/player_preference.h"
#include "screens/names.h"
#include "ui/effects/video_slide_show.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace App::Client::Meta::Views
{

// Films that explain the game, before the first match that a player joins without the guide. Backing out of the first
// one leaves him where he was; the next time it begins anew.
class TutorialView final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    using Callback = Lib::Engine::Delegate<void()>;

    static const Lib::Engine::Prefs::PlayerPreference<bool> IS_TUTORIAL_COMPLETED;

    static bool ShouldStart();
    static bool IsAnyShown();
    void Show(Callback onCompleted);
    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    UI::VideoSlideShow& SlideShow() const { return *_slideShow; }

    static void Describe(TypeBuilder<TutorialView>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override { _goBackRegistration->Dispose(); }

    void Hide();
    void OnNextButton();
    void OnSlideHandleClick(int slide);
    void OnCompleteButton();
    void CancelTutorial();

    // the current slide's
    void TutorialStepStart();
    void TutorialStepFinish();
    std::string SlideName() const;

    Ref<Button> _nextButton;
    Ref<Button> _completeButton;
    Ref<UI::VideoSlideShow> _slideShow;
    Ref<SceneNode> _view;

    static inline Ref<SceneNode> _latestShown;
    Callback _onCompleted;
    std::shared_ptr<Lib::Engine::Disposable> _goBackRegistration;
};

}
