/*
 * Gives configs short names for references to sprites and scene nodes, which forward declarations
 * suffice for.
 */
#pragma once

#include "engine/assets/ref.h"

namespace Lib::Engine
{

class SceneNode;
class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Image = Lib::Engine::Ref<Lib::Engine::Sprite>;
using Template = Lib::Engine::Ref<Lib::Engine::SceneNode>;

}
