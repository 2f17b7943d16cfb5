#include "client/battle/hud/tutorial/tutorial_helpers.h"

#include "battle/foundation/components/client_components.h"
#include "client/battle/hud/controls/joystick_button.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/ecs/world.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"
#include "server/tutorial/battle_tutorial_manager.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Mechanic::Battle::Tutorial::BattleTutorialManager;

void TutorialPointerToTarget::OnEnabled()
{
    View->SetActive(false);
    if (!BattleTutorialManager::InstanceExists())
        SetEnabled(false);
}

void TutorialPointerToTarget::OnDisabled()
{
    if (View)
        View->SetActive(false);
}

bool TutorialPointerToTarget::IsOfOwnFighter() const
{
    auto* world = ECS::World::Default();
    const auto link = Node().FindComponentAbove<ECS::SceneNodeEntity>();
    return world && link &&
           world->EntityManager().Has<Mechanic::Battle::Impl::Client::Component::TagClientSidePredicted>(
               link->Entity());
}

void TutorialPointerToTarget::OnLateUpdate()
{
    const auto target =
        BattleTutorialManager::InstanceExists() ? BattleTutorialManager::Instance().TargetPosition : std::nullopt;

    View->SetActive(target && IsOfOwnFighter());
    if (auto& view = View->GetTransform(); View->IsActive())
        view.LookAt({target->x, view.Position().y, target->y});
}

void TutorialPointerToTarget::Describe(TypeBuilder<TutorialPointerToTarget>& type)
{
    type.Define<SceneBehaviour>({FIELD(View, .Required = true)});
}

void JoystickButtonListener::OnCreated()
{
    auto& stick = *Node().FindComponent<JoystickButton>();
    stick.OnJoystickConfirmed.Add({this, &JoystickButtonListener::OnConfirmed});
    stick.OnClick.Add({this, &JoystickButtonListener::OnClick});
}

void JoystickButtonListener::Describe(TypeBuilder<JoystickButtonListener>& type)
{
    type.Define<SceneBehaviour>({FIELD(OnAnyAction)});
    type.Needs<JoystickButton>();
}

void HideInBattleTutorial::OnCreated()
{
    if (!BattleTutorialManager::InstanceExists())
        return;

    EngineLog::Info("Hiding {0} in tutorial", Name());
    (ObjectToHide ? *ObjectToHide : Node()).SetActive(false);
}

void HideInBattleTutorial::Describe(TypeBuilder<HideInBattleTutorial>& type)
{
    type.Define<SceneBehaviour>({FIELD(ObjectToHide)});
}

}
