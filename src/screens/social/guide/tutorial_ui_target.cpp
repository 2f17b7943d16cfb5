/*
 * Reports to the listeners of TutorialEventSystem when a named element comes up, goes away, is
 * renamed, clicked or ready, and quiets what is around it while it is in focus. The quieting is
 * done by the handlers in _focusHandlers. They note in OnInFocus what they switch off and put it
 * back in OnOutOfFocus, so the two calls have to come in pairs.
 */
#include "screens/social/guide/tutorial_ui_target.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/controls/button.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace App::Client::Meta::Views
{

using Lib::Engine::Graphic;

namespace
{

class ScrollingDisabler final : public TutorialUITarget::IFocusEventHandler
{
public:
    void OnInFocus(TutorialUITarget& target) override
    {
        const auto list = target.Node().FindComponentAbove<UI::LoopScroll::LoopScrollRect>();
        // Only a list that is enabled now is remembered, so one that was already off stays off
        // afterwards.
        _stopped = list && list->IsEnabled() ? list : nullptr;
        if (_stopped)
            _stopped->SetEnabled(false);
    }

    // the target may have gone back to its pool meanwhile
    void OnOutOfFocus(TutorialUITarget&) override
    {
        // The exchange forgets the list, so a second call without a new focus changes nothing.
        if (const auto list = std::exchange(_stopped, nullptr))
            list->SetEnabled(true);
    }

private:
    Ref<UI::LoopScroll::LoopScrollRect> _stopped;
};

class SubButtonDisabler final : public TutorialUITarget::IFocusEventHandler
{
public:
    void OnInFocus(TutorialUITarget& target) override
    {
        std::vector<Button*> buttons;
        target.Node().FindComponentsBelow(buttons);
        // The target's own button leaves the list, as it has to stay clickable for the step to go
        // on.
        std::erase(buttons, target.OwnButton().Get());
        for (auto* button : buttons)
        {
            const auto graphic = button->Node().FindComponent<Graphic>();
            // The state is saved before Apply switches the button off. The other way round both
            // flags would be saved as false and the button would stay dead after the focus.
            _states.push_back({button, graphic, button->IsInteractable(), graphic && graphic->TakesHits()});
            Apply({button, graphic, false, false});
        }
    }

    // Taking the whole vector out leaves _states empty, so the next focus starts afresh and
    // doesn't restore old states.
    void OnOutOfFocus(TutorialUITarget&) override { std::ranges::for_each(std::exchange(_states, {}), &Apply); }

private:
    struct ButtonState
    {
        Ref<Button> Control;
        Ref<Graphic> Face;
        bool Interactable;
        bool RayCastTarget;
    };

    // Works both ways: with false for both flags it switches a button off, with the saved ones it
    // brings it back. Face is empty for a button that has no graphic on its node.
    static void Apply(const ButtonState& state)
    {
        if (state.Control)
            state.Control->SetInteractable(state.Interactable);
        if (state.Face)
            state.Face->SetTakesHits(state.RayCastTarget);
    }

    std::vector<ButtonState> _states;
};

}

TutorialUITarget& TutorialUITarget::On(SceneNode& node)
{
    const auto own = node.FindComponent<TutorialUITarget>();
    return own ? *own : *node.AddComponent<TutorialUITarget>();
}

void TutorialUITarget::SetTutorialName(std::string name)
{
    if (name == tutorialName)
        return;
    // The name is stored before the signal, because listeners read it from the target to compare
    // it with the one they wait for.
    tutorialName = std::move(name);
    TutorialEventSystem::Instance().SignalObjectNameChanged(*this);
}

Lib::Engine::Vector2 TutorialUITarget::TargetPoint() const
{
    // Without a position of its own the finger goes to the lower right part: on an element of 300
    // by 120 that is 250 from the left and 20 from the bottom.
    return customPointerPosition ? targetPoint : Lib::Engine::Vector2(5.0f / 6, 1.0f / 6);
}

Ref<Button> TutorialUITarget::OwnButton() const { return Node().FindComponentBelow<Button>(); }

void TutorialUITarget::OnTargetReady()
{
    // The neighbour is switched off early only if somebody listens, since it is OnOutOfFocus that
    // turns it on again, and without a listener no focus may follow.
    auto& events = TutorialEventSystem::Instance();
    // Who waits for it takes it into focus in the next frame, and for this one its neighbour would light up.
    if (_restingNeighbour && events.OnObjectReady.Count() > 0)
        _restingNeighbour->SetInteractable(false);
    events.SignalObjectReady(*this);
}

template <class T>
void TutorialUITarget::AddFocusHandler()
{
    // One handler of each kind is enough. A second SubButtonDisabler would save the buttons as the
    // first one left them, switched off, and restore that last.
    if (std::ranges::none_of(_focusHandlers, [](auto& handler) { return dynamic_cast<T*>(handler.get()); }))
        _focusHandlers.push_back(std::make_unique<T>());
}

void TutorialUITarget::AddScrollDisabler() { AddFocusHandler<ScrollingDisabler>(); }

void TutorialUITarget::AddSubButtonDisabler() { AddFocusHandler<SubButtonDisabler>(); }

void TutorialUITarget::OnInFocus()
{
    for (auto& handler : _focusHandlers)
        handler->OnInFocus(*this);
    if (_restingNeighbour)
        _restingNeighbour->SetInteractable(false);
}

void TutorialUITarget::OnOutOfFocus()
{
    for (auto& handler : _focusHandlers)
        handler->OnOutOfFocus(*this);
    // No earlier state is kept for the neighbour: after the focus it is on, whatever it was
    // before.
    if (_restingNeighbour)
        _restingNeighbour->SetInteractable(true);
}

void TutorialUITarget::OnCreated()
{
    if (_disableScrolling)
        AddScrollDisabler();
    if (_disableSubButtons)
        AddSubButtonDisabler();
    // A target without a button below it gets no click handler, so a wait for its click would not
    // end by a tap.
    if (const auto button = OwnButton())
        button->OnClick().Add({this, &TutorialUITarget::OnClick});
}

void TutorialUITarget::OnEnabled() { TutorialEventSystem::Instance().SignalObjectActivates(*this); }

void TutorialUITarget::OnDisabled()
{
    // When everything is torn down the event system may go first, and asking for its instance then
    // could create a new one.
    if (TutorialEventSystem::InstanceExists())
        TutorialEventSystem::Instance().SignalObjectDeActivates(*this);
}

void TutorialUITarget::OnClick() { TutorialEventSystem::Instance().SignalObjectClicked(*this); }

void TutorialUITarget::Describe(TypeBuilder<TutorialUITarget>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(tutorialName, .IsMain = true),
        FIELD(customPointerPosition),
        FIELD(targetPoint),
        FIELD(_pointerRotation),
        FIELD(_disableScrolling),
        FIELD(_disableSubButtons),
        FIELD(_ignoreOverrideSorting),
        FIELD(_restingNeighbour),
    });
}

void TutorialEventSystem::Describe(TypeBuilder<TutorialEventSystem>& type) { type.Define<SceneBehaviour>({}); }

}
