/*
 * Registers the names of the collision enums and turns a set of projectile flags into a mask of
 * the engine's layers. ProjectileCollision is described as bits because its values can be
 * combined, CollisionType as single values.
 */
#include "battle/foundation/components/collision_type.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine_support/scene/layer_holder.h"

namespace Mechanic::Battle::Impl::Shared::Component::ShapeData
{

using Lib::Engine::LayerHolder;
using Lib::Engine::LayerMask;

void Describe(Lib::Engine::EnumBuilder<CollisionType>& values)
{
    values.Define({VALUE(Any), VALUE(Enemy), VALUE(Friend), VALUE(Players)});
}

void Describe(Lib::Engine::EnumBuilder<ProjectileCollision>& values)
{
    values.DefineBits({VALUE(StaticObstacles), VALUE(Characters), VALUE(ForceFields)});
}

std::uint32_t SkipBlockEnumToLayerConverter::ConvertToLayerMask(ProjectileCollision flags)
{
    static constexpr struct
    {
        ProjectileCollision Flag;
        std::string_view Layer;
    } layers[] = {
        {ProjectileCollision::StaticObstacles, LayerHolder::STATIC_OBSTACLES_LAYER_NAME},
        {ProjectileCollision::Characters, LayerHolder::SERVER_CHARACTERS_LAYER_NAME},
        {ProjectileCollision::ForceFields, LayerHolder::FORCE_FIELDS_LAYER_NAME},
    };

    // Each known flag is struck off as its layer is added, so whatever remains is unknown. Flags 5
    // give the layers of StaticObstacles and ForceFields and leave 0; flags 8 add no layer, leave
    // 8 and throw. No flags give an empty mask.
    auto left = static_cast<std::uint32_t>(flags);
    std::uint32_t mask = 0;
    for (auto& [flag, layer] : layers)
        if (auto bit = static_cast<std::uint32_t>(flag); left & bit)
        {
            left &= ~bit;
            mask |= LayerMask({layer});
        }
    if (left != 0)
        throw Lib::Engine::OutOfRangeError("flags");
    return mask;
}

}
