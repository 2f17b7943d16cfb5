#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "engine/base/function_ref.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ACompositeEcsNode;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Calls the node that this entity belongs to, for `caller`. Nothing happens when the entity is gone or its node isn't
// made of parts; an error ends this call only.
void CallNode(EffectSystem& effects, ECS::ISystemEnvironment& caller, Entity entity,
              Lib::Engine::FunctionRef<void(Graph::ACompositeEcsNode&, const Graph::EffectContext&)> call);

}
