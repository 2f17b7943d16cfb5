/*
 * Describes the look of a warning area to the type system, which knows just the fields listed: a
 * new member needs an entry here too.
 */
#include "config/battle_rules/casting_spoiler_visual.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void CastingSpoilerVisual::Describe(Lib::Engine::TypeBuilder<CastingSpoilerVisual>& type)
{
    type.Define({
        FIELD(MainColor),
        FIELD(EdgeColor),
        FIELD(Texture),
        FIELD(TileTexture),
        FIELD(Edge),
        FIELD(EdgeWide),
    });
}

}
