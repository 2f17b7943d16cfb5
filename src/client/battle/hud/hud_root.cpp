/*
 * Describes the HUD's root as a behaviour without fields that needs a Canvas.
 */
#include "client/battle/hud/hud_root.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas.h"

namespace App::Client::Battle::Views
{

void HudRoot::Describe(Lib::Engine::TypeBuilder<HudRoot>& type)
{
    type.Needs<Lib::Engine::Canvas>();
    type.Define<SceneBehaviour>({});
}

}
