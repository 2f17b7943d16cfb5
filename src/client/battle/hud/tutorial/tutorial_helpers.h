#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine/assets/authored_event.h"

namespace App::Client::Battle::Views
{

// On the ground beside the own fighter: shows the way to the stage's target. His opponent has the same blueprint.
class TutorialPointerToTarget final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<TutorialPointerToTarget>& type);

private:
    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

    bool IsOfOwnFighter() const;

    Ref<SceneNode> View;
};

// Tells its file's listeners when the stick on its node was tapped, or aimed and let go.
class JoystickButtonListener final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<JoystickButtonListener>& type);

private:
    void OnCreated() override;
    void OnClick() { OnAnyAction.Invoke(); }
    void OnConfirmed(Vector2) { OnAnyAction.Invoke(); }

    Lib::Engine::AuthoredEvent OnAnyAction;
};

class HideInBattleTutorial final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<HideInBattleTutorial>& type);

private:
    void OnCreated() override;

    Ref<SceneNode> ObjectToHide; // none for its own node
};

}
