#pragma once

#include "client/battle/hud/hud_names.h"

namespace App::Client::Battle::Views
{
class OnScreenArrow;
}

namespace Mechanic::Battle::Impl::Client::Component
{

// Fills the screen, and holds the arrows that lie below the HUD.
class ArrowContainerProxy final : public App::Client::Battle::Views::SceneBehaviour
{
public:
    using OnScreenArrow = App::Client::Battle::Views::OnScreenArrow;

    Lib::Engine::Ref<OnScreenArrow> IconArrowToSafeZone; // the only one, not a template
    Lib::Engine::Ref<OnScreenArrow> IconArrowBlueprint;
    Lib::Engine::Ref<OnScreenArrow> TeammateIconArrowBlueprint;
    Lib::Engine::Ref<OnScreenArrow> CapturedActorIconArrowBlueprint;
    Lib::Engine::Ref<Lib::Engine::RectTransform> AboveUiArrowsRoot;

    static void Describe(Lib::Engine::TypeBuilder<ArrowContainerProxy>& type);
};

}
