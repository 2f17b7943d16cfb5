#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

// The zone at rest around the present safe circle, before it starts towards the next one. The effect is that on
// whoever is in the zone, and may be none.
Entity CreateDeathZone(ECS::EntityManager& entities, std::int32_t iteration, const Configs::EffectConfig* effect,
                       Vector2 center, Vector2 nextCenter, float radius, float nextRadius);

}
