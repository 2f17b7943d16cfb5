#include "client/battle/hud/controls/action_buttons.h"

#include "app/settings_menu/settings_menu_modal_view.h"
#include "battle/foundation/components/spectation_components.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/weapon_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Battle::Views
{

static void Fire(InputCollector& collector, AbilityActionEnum action)
{
    collector.FireAbilityUse(action, std::nullopt, AbilityActionEventEnum::Inactive);
}

void ExitAstralWorldButton::OnCreated()
{
    _mainButton->OnClick().Add([this] { _isPressed = true; });
}

void ExitAstralWorldButton::OnUpdate()
{
    if (_isPressed)
        Fire(InputCollector, AbilityActionEnum::ExitAstralWorld);
}

void ExitAstralWorldButton::Describe(TypeBuilder<ExitAstralWorldButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mainButton, .Required = true)});
}

void SwitchWeaponButton::AwakeImpl()
{
    if (!Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        return Destroy(Node());
    _mainButton->OnClick().Add({this, &SwitchWeaponButton::OnClick});
}

void SwitchWeaponButton::DataReadyHandler()
{
    if (const auto* weapon = ViewModel().InactiveWeaponConfig)
        _icon->SetSprite(weapon->Placeholder);
}

void SwitchWeaponButton::OnClick() { Fire(InputCollector, AbilityActionEnum::SwitchWeapon); }

void SwitchWeaponButton::Describe(TypeBuilder<SwitchWeaponButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mainButton, .Required = true), FIELD(_icon, .Required = true)});
}

void DebugSkillButton::OnStarted()
{
    MainButton->OnClick().Add({this, &DebugSkillButton::OnClick});
    MainButton->Node().SetActive(false);
}

void DebugSkillButton::OnClick() { Fire(InputCollector, Id); }

void DebugSkillButton::Describe(TypeBuilder<DebugSkillButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(Id), FIELD(MainButton, .Required = true)});
}

void SpectatorButtons::OnCreated()
{
    using Mechanic::Battle::Impl::Shared::Component::Spectation::ScrollDirection;

    _spectatePreviousButton->OnClick().Add([] { InputCollector::FireScrollSpectator(ScrollDirection::Backward); });
    _spectateNextButton->OnClick().Add([] { InputCollector::FireScrollSpectator(ScrollDirection::Forward); });
}

void SpectatorButtons::ShowWatched(bool isOwnFighter)
{
    _ownFighterText->SetActive(isOwnFighter);
    _teammateText->SetActive(!isOwnFighter);
}

void SpectatorButtons::Describe(TypeBuilder<SpectatorButtons>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_spectatePreviousButton, .Required = true),
        FIELD(_spectateNextButton, .Required = true),
        FIELD(_ownFighterText, .Required = true),
        FIELD(_teammateText, .Required = true),
    });
    type.Needs<Lib::Engine::ECS::SceneNodeEntity>();
}

static void ShowSettings()
{
    const auto window = std::make_shared<Mechanic::Settings::View::SettingsMenuModalView::Setting>();
    window->AccountTabAvailable = false;
    window->Show();
}

void SettingButton::OnCreated() { _mainButton->OnClick().Add(&ShowSettings); }

void SettingButton::Describe(TypeBuilder<SettingButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mainButton, .Required = true)});
}

}
