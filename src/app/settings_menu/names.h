#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

// Short names for what the settings and the windows behind them are made of.

namespace Lib::Engine
{
class Button;
class Image;
class Slider;
class TextLabel;
class Toggle;
}

namespace Mechanic::Settings::View
{

using Lib::Basis::Unsubscriber;
using Lib::Engine::Button;
using Lib::Engine::Delegate;
using Lib::Engine::Image;
using Lib::Engine::Ref;
using Lib::Engine::SceneBehaviour;
using Lib::Engine::SceneNode;
using Lib::Engine::Slider;
using Lib::Engine::TextLabel;
using Lib::Engine::Toggle;
using Lib::Engine::TypeBuilder;

}
