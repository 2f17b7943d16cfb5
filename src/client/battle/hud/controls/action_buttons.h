#pragma once

#include "client/battle/hud/a_view.h"
#include "client/battle/hud/hud_names.h"
#include "client/battle/hud/inventory_view_model.h"
#include "client/battle/input/input_collector.h"

// Buttons that do one thing with each click.
namespace App::Client::Battle::Views
{

// Of the commands that reach the server at once it takes only the last ones, so a click could be lost with its frame.
// This one is repeated until the exit begins, which hides the button.
class ExitAstralWorldButton final : public SceneBehaviour
{
public:
    Battle::InputCollector InputCollector;

    static void Describe(TypeBuilder<ExitAstralWorldButton>& type);

private:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override { _isPressed = false; }

    Ref<Button> _mainButton;
    bool _isPressed = false;
};

// Shows the other weapon. It removes itself where fighters carry only one.
class SwitchWeaponButton final : public AView<InventoryViewModel>
{
public:
    Battle::InputCollector InputCollector;

    static void Describe(TypeBuilder<SwitchWeaponButton>& type);

private:
    void AwakeImpl() override;
    void DataReadyHandler() override;
    void OnClick();

    Ref<Button> _mainButton;
    Ref<Image> _icon;
};

// For developers: its button hides at the start, and nothing in the game shows it again.
class DebugSkillButton final : public SceneBehaviour
{
public:
    Battle::InputCollector InputCollector;

    static void Describe(TypeBuilder<DebugSkillButton>& type);

private:
    void OnStarted() override;
    void OnClick();

    AbilityActionEnum Id = AbilityActionEnum::DebugSkillCard;
    Ref<Button> MainButton;
};

// Choose whom a fallen player watches, and say it.
class SpectatorButtons final : public SceneBehaviour
{
public:
    void ShowWatched(bool isOwnFighter);

    static void Describe(TypeBuilder<SpectatorButtons>& type);

private:
    void OnCreated() override;

    Ref<Button> _spectatePreviousButton;
    Ref<Button> _spectateNextButton;
    Ref<SceneNode> _ownFighterText;
    Ref<SceneNode> _teammateText;
};

class SettingButton final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SettingButton>& type);

private:
    void OnCreated() override;

    Ref<Button> _mainButton;
};

}
