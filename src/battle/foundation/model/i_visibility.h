#pragma once

#include "battle/foundation/battle_types.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

// Who knows of whom in a battle: so fighters aim only at what they see.
class IVisibility
{
public:
    virtual ~IVisibility() = default;

    virtual bool IsVisible(Entity origin, Entity target) = 0;

    // none for a player about whom nothing is recorded
    virtual const std::vector<Entity>* GetActorsAroundPlayer(Entity player) = 0;
};

}
