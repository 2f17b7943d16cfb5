#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

// The warning on the ground while an ability is being prepared.
namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

struct SpoilerComponent
{
    Entity Owner;
    ResourceId<Configs::AbilityConfig> _ability;

    SpoilerComponent() = default;
    SpoilerComponent(ResourceId<Configs::AbilityConfig> ability, Entity owner) : Owner(owner), _ability(ability) {}

    ResourceId<Configs::AbilityConfig> Ability() const { return _ability; }

    void Serialize(INetworkStream& stream) { _ability.Serialize(stream); }
};

// on the caster; only by this do clients know whose it is
struct ReferenceToSpoilerComponent
{
    Entity Value;
    std::uint32_t Identity;

    void Serialize(INetworkStream& stream) { stream.Process(Identity); }
};

}
