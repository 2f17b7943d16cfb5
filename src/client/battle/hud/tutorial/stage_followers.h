#pragma once

#include "client/battle/hud/hud_names.h"
#include "core/bus/unsubscriber.h"
#include "server/tutorial/tutorial_controls.h"

#include <optional>

namespace Lib::Engine
{
class AnimationClip;
}

namespace Mechanic::Battle::Tutorial
{
class ABattleTutorialStage;
}

// Parts of the HUD that follow the tutorial's script. In other battles they do nothing.
namespace App::Client::Battle::Views
{

// Hears of the current stage at its start and of every later one, also while it is off.
class ATutorialStageFollower : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<ATutorialStageFollower>& type);

protected:
    using Stage = Mechanic::Battle::Tutorial::ABattleTutorialStage;

    void OnStarted() override;

private:
    // none between two stages
    virtual void OnStageChanged(const Stage* stage) = 0;

    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    Lib::Basis::Unsubscriber _unsubscriber;
};

// A hand that shows a control in the stages that ask for it.
class TutorialAnimation final : public ATutorialStageFollower
{
public:
    using AnimationType = Mechanic::Battle::Tutorial::TutorialAnimationType;

    static void Describe(TypeBuilder<TutorialAnimation>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnStageChanged(const Stage* stage) override;

    AnimationType Type = AnimationType::None;
    Lib::Engine::Ref<Lib::Engine::AnimationClip> _clipWithKeys; // who has keys is told to press, not to drag
};

// Is shown only in stages that allow it. Between stages it stays as it is.
class TutorialHudElement final : public ATutorialStageFollower
{
public:
    using ElementId = Mechanic::Battle::Tutorial::HudElementId;

    // That of an ability's button on its node, else the authored one. Only the latter can be set.
    ElementId Id() const { return AutoId().value_or(_id); }
    bool IsAutoId() const { return AutoId().has_value(); }
    void SetId(ElementId id);

    static void Describe(TypeBuilder<TutorialHudElement>& type);

private:
    void OnStageChanged(const Stage* stage) override;
    std::optional<ElementId> AutoId() const;

    ElementId _id = ElementId::None;
};

// Lets the ability's button on its node be only tapped, or only dragged, as the stage says. Who has keys may always
// press it.
class TutorialAimingModeEnforcer final : public ATutorialStageFollower
{
public:
    static void Describe(TypeBuilder<TutorialAimingModeEnforcer>& type);

private:
    void OnStageChanged(const Stage* stage) override;
};

// For developers: skips the stage, whose marker and monsters stay behind.
class TutorStageButton final : public ATutorialStageFollower
{
public:
    static void Describe(TypeBuilder<TutorStageButton>& type);

private:
    void OnCreated() override;
    void OnStageChanged(const Stage* stage) override;
    void OnClick();

    Ref<Button> _mainButton; // on a child
};

}
