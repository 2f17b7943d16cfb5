/*
 * Gathers the look of a warning area, apart from its shape and size.
 */
#pragma once

#include "engine/assets/ref.h"
#include "engine/base/color.h"
#include "engine/base/vectors.h"
#include "engine/describe/forward.h"

namespace Lib::Engine
{

// Declaring the class is enough to name it in a Ref, and spares those who include this header the
// texture's own.
class Texture;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How the ground shows where an ability will hit.
struct CastingSpoilerVisual
{
    Lib::Engine::Color MainColor = Lib::Engine::Color::White();
    Lib::Engine::Color EdgeColor = Lib::Engine::Color::White();
    // The member bears the name of its type, so the type is written in full.
    Lib::Engine::Ref<Lib::Engine::Texture> Texture;
    Lib::Engine::Vector2 TileTexture{1, 1};
    float Edge = 0.7f; // both from 0 to 1
    float EdgeWide = 0.7f;

    static void Describe(Lib::Engine::TypeBuilder<CastingSpoilerVisual>& type);
};

}
