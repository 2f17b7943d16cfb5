#include "server/players/identity_fabric_mapper.h"

#include "battle/foundation/identity/identity.h"
#include "core/logging/debug_logger.h"

namespace Mechanic::Battle::Impl::Server
{

static constexpr std::uint32_t OwnerIds = 1u << Shared::Component::Identity::OWNER_BITS;

std::uint32_t IdentityFabricMapper::GetOwnerId()
{
    if (_identityOwnerIdCount + 1 >= OwnerIds)
        Lib::Engine::Logging::DebugLogger::LogError(Lib::Engine::Format("All {0} owner ids used.", OwnerIds));
    return _identityOwnerIdCount++;
}

std::uint32_t IdentityFabricMapper::GetOwnerId(const Lib::Engine::Guid& player, std::size_t humanCount)
{
    auto stillWithout = humanCount - std::min(humanCount, _lastOwnerIds.Count());
    if (auto* last = _lastOwnerIds.Find(player); last && _identityOwnerIdCount + stillWithout >= OwnerIds)
        return *last;
    return _lastOwnerIds.Set(player, GetOwnerId());
}

}
