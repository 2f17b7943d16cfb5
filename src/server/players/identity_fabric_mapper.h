#pragma once

#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Server
{

// Hands out the owner ids of one battle: the first to the server, and a fresh one whenever a client starts anew.
class IdentityFabricMapper
{
public:
    std::uint32_t GetOwnerId();

    // There are few, and a client may ask as often as he likes. So one is kept for each of the battle's humans who has
    // none yet; when only those are left, a player gets his last one again.
    std::uint32_t GetOwnerId(const Lib::Engine::Guid& player, std::size_t humanCount);

private:
    std::uint32_t _identityOwnerIdCount = 0;
    Lib::Engine::Map<Lib::Engine::Guid, std::uint32_t> _lastOwnerIds;
};

}
