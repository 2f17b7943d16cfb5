#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/scene/scene_behaviour.h"

// Short names for what all screens of the menus are made of.

namespace App::Client::Battle::Audio
{
class AudioKey;
}

namespace Lib::Engine
{
class Button;
class CanvasGroup;
class Image;
class RectTransform;
class TextLabel;
class Transform;
}

namespace Lib::Engine::UI::AnimatedElements
{
class AnimatedShowing;
}

namespace App::Client::Meta::Views
{

namespace UI = Lib::Engine::UI;

using App::Client::Battle::Audio::AudioKey;
using Lib::Basis::Unsubscriber;
using Lib::Engine::Button;
using Lib::Engine::CanvasGroup;
using Lib::Engine::Fiber;
using Lib::Engine::FiberHandle;
using Lib::Engine::Image;
using Lib::Engine::RectTransform;
using Lib::Engine::Ref;
using Lib::Engine::SceneBehaviour;
using Lib::Engine::SceneNode;
using Lib::Engine::TextLabel;
using Lib::Engine::Transform;
using Lib::Engine::TypeBuilder;
using UI::AnimatedElements::AnimatedShowing;

}
