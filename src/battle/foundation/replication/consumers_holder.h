#pragma once

#include "battle/foundation/identity/subject.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <cstdint>

namespace Mechanic::Battle
{

class IPlayerBattleHandler;

}

namespace Mechanic::Battle::Impl::Server
{

// The participants of a match, as the systems of its world see them.
class IConsumersHolder
{
public:
    virtual ~IConsumersHolder() = default;

    // the humans who are connected
    virtual const Lib::Engine::Map<Lib::Engine::Guid, IPlayerBattleHandler*>& Consumers() const = 0;
    // everybody who has or had a fighter: humans, bots and dummies
    virtual const Lib::Engine::Map<Lib::Engine::Guid, Shared::Component::Subject>& Players() const = 0;
    // zero when nobody has this identity
    virtual Lib::Engine::Guid GetPlayerId(std::uint32_t identity) const = 0;

    // Sends the fighter's inventory to its player, if he is connected.
    virtual void UpdateInventoryByPlayerEntity(Entity playerEntity) = 0;
};

}
