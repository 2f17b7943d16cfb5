/*
 * Hands out identities by counting up within the range of one owner.
 */
#include "battle/foundation/identity/identity_fabric.h"

#include "engine/base/error.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

IdentityFabric::IdentityFabric(std::uint32_t ownerId) : _ownerId(ownerId)
{
    // Ten bits leave room for the owners 0 to 1023.
    if (ownerId >= 1u << Identity::OWNER_BITS)
        throw Lib::Engine::OutOfRangeError("A battle has no owner " + std::to_string(ownerId) + ".", "ownerId");
}

Identity IdentityFabric::AllocateIdentity()
{
    // The last object id is 4194303. Throwing before the increment keeps the count there, so later
    // calls throw too.
    if (_objectCount + 1 >= 1u << Identity::OBJECT_BITS)
        throw Lib::Engine::InvalidOperationError("Owner " + std::to_string(_ownerId) + " has no identities left.");
    return Identity(_ownerId, ++_objectCount);
}

}
