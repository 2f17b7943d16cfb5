#pragma once

#include "battle/foundation/battle_types.h"
#include "config/battle_rules/casting_spoiler.h"
#include "config/forward.h"
#include "engine/ecs/system.h"

#include <unordered_map>

namespace Mechanic::Battle::Impl::Shared::System
{

// In a client's world: knows the shape of each ability's warning. It asks the effects' graphs once, when it is made.
class CastingSpoilerSystem final : public ECS::System
{
public:
    // Writes the shape at this preparation, from 0 to 1; the empty one for an ability without a warning. An ability
    // that it doesn't know is logged and changes nothing.
    void GetCastingSpoiler(const Configs::AbilityConfig* abilityConfig, float preparation,
                           Configs::ICastingSpoiler& castingSpoiler) const;

protected:
    void OnCreate() override;
    void OnUpdate() override {}

private:
    struct Shapes
    {
        Configs::ICastingSpoiler Min, Max;
    };

    Shapes ResolveSpoilerShapes(const Configs::AbilityConfig& ability);

    std::unordered_map<const Configs::AbilityConfig*, Shapes> _abilityToShapes;
};

}
