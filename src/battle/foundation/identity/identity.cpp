#include "battle/foundation/identity/identity.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

std::string Identity::ToString() const
{
    return std::to_string(Value >> OBJECT_BITS) + ":" + std::to_string(Value & ((1u << OBJECT_BITS) - 1));
}

}
