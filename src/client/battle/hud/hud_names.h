/*
 * Gathers the includes, forward declarations and short names shared by the HUD's headers, so that
 * they can name engine types without qualifying them.
 */
#pragma once

#include "battle/foundation/model/ability_action.h"
#include "config/forward.h"
#include "engine/base/color.h"
#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
// Only declared, which is enough for holding references. A source file that calls their members
// has to include the real header, as the feed's views do for Image and TextLabel.
class Button;
class CanvasGroup;
class Image;
class RectTransform;
class Sprite;
class TextLabel;
}

namespace Lib::Engine::UI::AnimatedElements
{
class AnimatedShowing;
}

// What nearly every part of the HUD names.
namespace App::Client::Battle::Views
{

namespace Configs = Mechanic::Battle::Impl::Shared::Configs;

using Lib::Engine::Button;
using Lib::Engine::CanvasGroup;
using Lib::Engine::Color;
using Lib::Engine::Image;
using Lib::Engine::RectTransform;
using Lib::Engine::Ref;
using Lib::Engine::SceneBehaviour;
using Lib::Engine::SceneNode;
using Lib::Engine::Sprite;
using Lib::Engine::TextLabel;
using Lib::Engine::TypeBuilder;
using Lib::Engine::Vector2;
using Lib::Engine::UI::AnimatedElements::AnimatedShowing;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

}
