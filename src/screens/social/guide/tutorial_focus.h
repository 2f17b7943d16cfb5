#pragma once

#include "screens/social/guide/tutorial_ui_target.h"

#include <optional>

namespace Lib::Engine::UI::AnimatedElements
{
class AnimatedShowing;
}

namespace Lib::Engine::UI::Elements
{
class BlockingPanel;
}

namespace App::Client::Meta::Views
{

// The finger. It follows a point of a node, in parts of its rectangle.
class TutorialPointer final : public SceneBehaviour
{
public:
    void PointTo(SceneNode& node, const Lib::Engine::Vector2& point, float rotation);
    void Hide();

    static void Describe(TypeBuilder<TutorialPointer>& type);

private:
    void OnLateUpdate() override { UpdatePos(); }
    void UpdatePos();

    Ref<SceneNode> _trackedObject;
    Lib::Engine::Vector2 _pos{0, 0};
    float _rotation = 0;
};

// Lifts the target of a name in front of a panel, so that it alone takes taps.
//
// - While no active target has the name, it is waited for. One that goes, or is renamed, is let go and waited for anew.
// - Targets tell of themselves: nothing is searched for in between.
class TutorialFocus final : public SceneBehaviour
{
public:
    const std::optional<std::string>& Target() const { return _targetName; }
    void SetTarget(std::optional<std::string> name);

    // whether it is lifted now
    bool HoldsTarget() const { return _isHolding; }

    // Nobody can press the button that is lifted.
    bool HoldsDeadButton() const;

    // The finger, which points at no dead button.
    bool PointerEnabled() const { return _pointerEnabled; }
    void SetPointerEnabled(bool isEnabled);

    // counts from the next target on
    void SetDarkened(bool isDarkened);

    void ShowBlockingPanel();
    void HideBlockingPanel();
    bool IsBlocking() const;

    // how often the screens were searched for a target
    int Searches() const { return _searches; }

    // the first active one, or none
    static Ref<TutorialUITarget> FindTarget(std::string_view name);

    static void Describe(TypeBuilder<TutorialFocus>& type);

private:
    void OnCreated() override;
    void OnLateUpdate() override;

    void Show();
    void Block(Ref<SceneNode> except, bool ignoreOverrideSorting = false);
    void ClearTarget();
    void SetupPointer();
    void OnTargetCame(TutorialUITarget& target);
    void OnTargetWent(TutorialUITarget& target);
    bool IsTargetValid() const;

    Ref<UI::Elements::BlockingPanel> _blockingPanel; // unseen
    Ref<UI::AnimatedElements::AnimatedShowing> _shade;
    Ref<TutorialPointer> _pointer;

    std::optional<std::string> _targetName;
    Ref<TutorialUITarget> _targetObject;
    bool _isHolding = false; // also when the object has been destroyed since
    bool _targetStateChanged = false;
    int _searches = 0;
    bool _pointerEnabled = true;
    bool _isDarkened = true;
    Unsubscriber _unsubscriber;
};

}
