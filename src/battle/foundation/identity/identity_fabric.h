#pragma once

#include "battle/foundation/identity/identity.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component
{

// Makes the identities of one owner. The server is one, and so is every connection of a player, so that two
// never make the same.
class IdentityFabric
{
public:
    static constexpr std::uint32_t SERVER_OWNER_ID = 0;

    // an owner whose id needs more bits than there are is an OutOfRangeError
    explicit IdentityFabric(std::uint32_t ownerId);

    // The first has the object id 1. An InvalidOperationError when all are taken: the next one would belong to
    // another owner.
    Identity AllocateIdentity();

private:
    std::uint32_t _ownerId;
    std::uint32_t _objectCount = 0;
};

}
