/*
 * Leads the player through a row of slides and reports each to the statistics when it is shown and
 * when it is left. A change of slide is wrapped in TutorialStepFinish before and TutorialStepStart
 * after it, as both read the current slide. Only the complete button stores the preference and
 * runs the callback; backing out just hides the view, so ShouldStart can hold again.
 */
#include "screens/social/guide/tutorial_view.h"

#include "app/client/client_app.h"
#include "app/meta/meta_tutorial_flag.h"
#include "config/meta/screen_names.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace UI::Navigation;

const Prefs::PlayerPreference<bool> TutorialView::IS_TUTORIAL_COMPLETED{"TutorialView#IsCompleted", false};

bool TutorialView::ShouldStart() { return IS_TUTORIAL_FINISHED.Value() && !IS_TUTORIAL_COMPLETED.Value(); }

// The node is shared by all instances and Hide doesn't clear it, so its activity has to be checked
// too.
bool TutorialView::IsAnyShown() { return _latestShown && _latestShown->IsActiveInHierarchy(); }

void TutorialView::OnCreated()
{
    _nextButton->OnClick().Add({this, &TutorialView::OnNextButton});
    _completeButton->OnClick().Add({this, &TutorialView::OnCompleteButton});
    _slideShow->AddSlideHandleClickListeners({this, &TutorialView::OnSlideHandleClick});
    _goBackRegistration = GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this);
}

void TutorialView::Show(Callback onCompleted)
{
    _onCompleted = std::move(onCompleted);
    _latestShown = _view;
    _view->SetActive(true);
    _slideShow->PlaySlide(0);
    ClientApp::Instance().ClientStatistics().ScreenOpen(Statistics::Client::ScreenNames::Meta::TUTORIAL);
    TutorialStepStart();
}

void TutorialView::Hide() { _view->SetActive(false); }

void TutorialView::OnNextButton()
{
    // This has to come before the slide changes, or the new slide would be reported as hidden
    // instead of the old one.
    TutorialStepFinish();
    _slideShow->PlayNextSlide();
    TutorialStepStart();
}

void TutorialView::OnSlideHandleClick(int slide)
{
    TutorialStepFinish();
    _slideShow->PlaySlide(slide);
    TutorialStepStart();
}

void TutorialView::OnCompleteButton()
{
    TutorialStepFinish();
    // The preference is set before the callback, so that code run by it already gets false from
    // ShouldStart. The view is still up during the callback.
    IS_TUTORIAL_COMPLETED.SetValue(true);
    _onCompleted();
    Hide();
}

void TutorialView::GoBack(GoBackEventData& eventData)
{
    // The registration lasts as long as the component, so calls also come while the view is
    // hidden. Then the event is left for others.
    if (!_view->IsActiveInHierarchy())
        return;
    eventData.StopPropogation();
    if (_slideShow->IsOnFirstSlide())
        return CancelTutorial();
    TutorialStepFinish();
    _slideShow->PlayPreviousSlide();
    TutorialStepStart();
}

void TutorialView::CancelTutorial()
{
    // Neither the callback nor the preference is touched here: whoever called Show hears nothing
    // of a cancel.
    TutorialStepFinish();
    Hide();
}

std::string TutorialView::SlideName() const { return Format("slide{0}", _slideShow->CurrentSlideId()); }

void TutorialView::TutorialStepStart()
{
    // Just one of the two buttons is visible at a time; with a single slide it is the complete
    // button from the start.
    const bool isLast = _slideShow->IsOnLastSlide();
    _nextButton->Node().SetActive(!isLast);
    _completeButton->Node().SetActive(isLast);
    ClientApp::Instance().ClientStatistics().TutorialShow(SlideName());
}

void TutorialView::TutorialStepFinish()
{
    // The second argument is true when the slide was left before it had played to its end.
    ClientApp::Instance().ClientStatistics().TutorialHide(SlideName(), !_slideShow->CurrentSlideFullyPlayed());
}

void TutorialView::Describe(TypeBuilder<TutorialView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_nextButton, .Required = true), FIELD(_completeButton, .Required = true),
                                 FIELD(_slideShow, .Required = true), FIELD(_view, .Required = true)});
}

}
