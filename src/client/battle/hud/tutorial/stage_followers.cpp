#include "client/battle/hud/tutorial/stage_followers.h"

#include "client/battle/hud/controls/joystick_ability_button.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/animation/animation_clip.h"
#include "engine/animation/director.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Battle::Views
{

using Lib::Engine::Director;
using Mechanic::Battle::Tutorial::BattleTutorialManager;

static AnimatedShowing& ShowingOf(const SceneBehaviour& behaviour)
{
    return *behaviour.Node().FindComponent<AnimatedShowing>();
}

void ATutorialStageFollower::OnStarted()
{
    if (BattleTutorialManager::InstanceExists())
        SubscribeAndFireWith(BattleTutorialManager::Instance().CurrentStage(),
                             {this, &ATutorialStageFollower::OnStageChanged}, _unsubscriber);
}

void ATutorialStageFollower::Describe(TypeBuilder<ATutorialStageFollower>& type) { type.Define<SceneBehaviour>({}); }

void TutorialAnimation::OnCreated()
{
    if (!BattleTutorialManager::InstanceExists())
        Node().SetActive(false);
    if (_clipWithKeys && !Lib::Engine::Device::IsTouchDevice)
        Node().FindComponent<Director>()->Clip = _clipWithKeys;
}

void TutorialAnimation::OnStarted()
{
    ShowingOf(*this).SetIsShown(false);
    ATutorialStageFollower::OnStarted();
}

void TutorialAnimation::OnStageChanged(const Stage* stage)
{
    const bool isWanted = stage && stage->Animation == Type;
    ShowingOf(*this).AnimateIsShown(isWanted);
    if (isWanted)
        Node().FindComponent<Director>()->Play();
}

void TutorialAnimation::Describe(TypeBuilder<TutorialAnimation>& type)
{
    type.Define<ATutorialStageFollower>({FIELD(Type), FIELD(_clipWithKeys)});
    type.Needs<AnimatedShowing>();
    type.Needs<Director>();
}

std::optional<TutorialHudElement::ElementId> TutorialHudElement::AutoId() const
{
    using enum ElementId;
    // by action
    static constexpr ElementId ids[] = {Skill1, Skill2, Skill3, Maneuver, AttackButton};

    const auto button = Node().FindComponent<JoystickAbilityButton>();
    if (!button || std::to_underlying(button->GetAbilityActionType()) >= std::size(ids))
        return std::nullopt;
    return ids[std::to_underlying(button->GetAbilityActionType())];
}

void TutorialHudElement::SetId(ElementId id)
{
    if (IsAutoId())
        return Lib::Engine::EngineLog::Error("Failed setting id");
    _id = id;
}

void TutorialHudElement::OnStageChanged(const Stage* stage)
{
    if (!stage)
        return;

    const auto bits = std::to_underlying(Id());
    if ((std::to_underlying(stage->VisibleHUDElements) & bits) == bits)
        ShowingOf(*this).AnimateIsShown(true);
    else
        ShowingOf(*this).SetIsShown(false);
}

void TutorialHudElement::Describe(TypeBuilder<TutorialHudElement>& type)
{
    type.Define<ATutorialStageFollower>({FIELD(_id)});
    type.Needs<AnimatedShowing>();
}

void TutorialAimingModeEnforcer::OnStageChanged(const Stage* stage)
{
    if (!stage)
        return;

    auto modes = stage->AllowedAimingModes;
    // who has keys is told to press, not to drag, so a click counts as well
    if (modes == AllowedAimingModes::ManualTargeting && !Lib::Engine::Device::IsTouchDevice)
        modes = AllowedAimingModes::All;
    Node().FindComponent<JoystickAbilityButton>()->Control->SetButtonState(modes);
}

void TutorialAimingModeEnforcer::Describe(TypeBuilder<TutorialAimingModeEnforcer>& type)
{
    type.Define<ATutorialStageFollower>({});
}

void TutorStageButton::OnCreated()
{
    _mainButton->OnClick().Add({this, &TutorStageButton::OnClick});
    _mainButton->Node().SetActive(false);
}

void TutorStageButton::OnStageChanged(const Stage* stage) { _mainButton->Node().SetActive(stage != nullptr); }

// Between stages the button is hidden, so a second click finds none.
void TutorStageButton::OnClick()
{
    if (!BattleTutorialManager::InstanceExists())
        return;

    auto& tutorial = BattleTutorialManager::Instance();
    if (const auto* stage = tutorial.CurrentStage().Value())
        tutorial.FinishStage(stage);
}

void TutorStageButton::Describe(TypeBuilder<TutorStageButton>& type)
{
    type.Define<ATutorialStageFollower>({FIELD(_mainButton, .Required = true)});
}

}
