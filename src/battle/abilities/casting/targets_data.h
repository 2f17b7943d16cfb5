#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// What a search for targets has found for a fighter.
struct TargetsData
{
    Entity PrimaryTarget = Entity::Null;
    Entity TargetBehindCollider = Entity::Null;

    bool IsEmpty() const { return PrimaryTarget == Entity::Null && TargetBehindCollider == Entity::Null; }
};

}
