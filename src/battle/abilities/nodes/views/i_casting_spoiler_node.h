#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "config/battle_rules/casting_spoiler.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Says in an effect's graph where the ability will hit. Clients ask while nobody uses the ability: the context has no
// effect.
class ICastingSpoilerNode
{
public:
    virtual ~ICastingSpoilerNode() = default;

    virtual Configs::ICastingSpoiler GetCastingSpoiler(const EffectContext& context) = 0;
};

}
