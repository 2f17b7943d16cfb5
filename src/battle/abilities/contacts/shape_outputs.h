#pragma once

#include "battle/abilities/effects/effect_context.h"
#include "engine/base/function_ref.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ShapeCommonPart;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Calls outputs of the shape's node, for `caller`. Nothing happens when the shape is gone or its node is none of a
// shape; an error ends this call only.
void CallShape(EffectSystem& effects, ECS::ISystemEnvironment& caller, Entity shape,
               Lib::Engine::FunctionRef<void(const Graph::ShapeCommonPart&, const Graph::EffectContext&)> call);

}
