#pragma once

#include "engine/base/event_list.h"
#include "engine_support/scene/engine_singleton.h"
#include "screens/names.h"

#include <memory>
#include <string>
#include <vector>

namespace App::Client::Meta::Views
{

// An element that the guide of the first hour can find by a name.
class TutorialUITarget final : public SceneBehaviour
{
public:
    class IFocusEventHandler
    {
    public:
        virtual ~IFocusEventHandler() = default;
        virtual void OnInFocus(TutorialUITarget& target) = 0;
        virtual void OnOutOfFocus(TutorialUITarget& target) = 0;
    };

    // the node's own, or a new one on it
    static TutorialUITarget& On(SceneNode& node);

    const std::string& TutorialName() const { return tutorialName; }
    void SetTutorialName(std::string name);

    // where the finger touches it, in parts of its rectangle from the lower left
    Lib::Engine::Vector2 TargetPoint() const;
    float TargetPointerRotation() const { return customPointerPosition ? _pointerRotation : 0; }
    bool IsIgnoreOverrideSorting() const { return _ignoreOverrideSorting; }

    // the first one, which it tells the clicks of, or none
    Ref<Button> OwnButton() const;

    // it can be used now
    void OnTargetReady();

    // While it is in focus its list stands still; its other buttons take no taps.
    void AddScrollDisabler();
    void AddSubButtonDisabler();

    void OnInFocus();
    void OnOutOfFocus();

    static void Describe(TypeBuilder<TutorialUITarget>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnClick();

    template <class T>
    void AddFocusHandler();

    std::string tutorialName;
    bool customPointerPosition = false;
    Lib::Engine::Vector2 targetPoint{0, 0};
    float _pointerRotation = 0;
    bool _disableScrolling = false;
    bool _disableSubButtons = false;
    bool _ignoreOverrideSorting = false;
    Ref<Button> _restingNeighbour; // it takes no taps while this is in focus, and looks so

    std::vector<std::unique_ptr<IFocusEventHandler>> _focusHandlers;
};

// Tells whoever listens what happens to targets.
class TutorialEventSystem final : public Lib::Engine::EngineSingleton<TutorialEventSystem>
{
public:
    using Event = Lib::Engine::EventList<TutorialUITarget&>;

    static bool AllowAutoCreate() { return true; }

    Event OnObjectActivated;
    Event OnObjectDeActivated;
    Event OnObjectClicked;
    Event OnObjectNameChanged;
    Event OnObjectReady;

    void SignalObjectActivates(TutorialUITarget& target) { OnObjectActivated.Raise(target); }
    void SignalObjectDeActivates(TutorialUITarget& target) { OnObjectDeActivated.Raise(target); }
    void SignalObjectClicked(TutorialUITarget& target) { OnObjectClicked.Raise(target); }
    void SignalObjectNameChanged(TutorialUITarget& target) { OnObjectNameChanged.Raise(target); }
    void SignalObjectReady(TutorialUITarget& target) { OnObjectReady.Raise(target); }

    static void Describe(TypeBuilder<TutorialEventSystem>& type);
};

}
