/*
 * Turns the events of targets into a flag that a script can ask for with IsOver. The constructors
 * choose the events to listen to, and ListenTo compares the names.
 */
#include "screens/social/guide/tutorial_waits.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "screens/social/guide/tutorial_focus.h"

namespace App::Client::Meta::Views
{

void AWaitForTutorialTarget::ListenTo(TutorialEventSystem::Event& event)
{
    // The flag is only ever raised: with a plain assignment the next target of another name would
    // lower it again.
    Lib::Basis::AddListenerWith(
        event, [this](TutorialUITarget& target) { _eventSignaled |= target.TutorialName() == _targetName; },
        _unsubscriber);
}

WaitForTutorialTargetActivates::WaitForTutorialTargetActivates(std::string targetName)
    : AWaitForTutorialTarget(std::move(targetName))
{
    auto& events = TutorialEventSystem::Instance();
    ListenTo(events.OnObjectActivated);
    // A target that is already active may take on the awaited name later, which raises no
    // activation.
    ListenTo(events.OnObjectNameChanged);
    // One that came up before this wait was made has sent its signal already, so it is looked up.
    _eventSignaled = static_cast<bool>(TutorialFocus::FindTarget(TargetName()));
}

WaitForTutorialTargetClicked::WaitForTutorialTargetClicked(std::string targetName)
    : AWaitForTutorialTarget(std::move(targetName))
{
    ListenTo(TutorialEventSystem::Instance().OnObjectClicked);
}

WaitForTutorialTargetReady::WaitForTutorialTargetReady(std::string targetName)
    : AWaitForTutorialTarget(std::move(targetName))
{
    ListenTo(TutorialEventSystem::Instance().OnObjectReady);
}

}
