#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/subject.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <functional>
#include <string>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Component
{

// Names a battle object in all worlds of one battle, as entities are known to their own world only.
// Its upper bits say who made it: the server or a client.
struct Identity
{
    static constexpr std::int32_t OWNER_BITS = 10;
    static constexpr std::int32_t OBJECT_BITS = 22;

    std::uint32_t Value;

    Identity() = default;
    constexpr explicit Identity(std::uint32_t value) : Value(value) {}
    // unchecked: parts that need more bits than theirs name somebody else's object
    constexpr Identity(std::uint32_t ownerId, std::uint32_t objectId) : Value(objectId | ownerId << OBJECT_BITS) {}

    Subject CreateSubject(Entity entity) const { return {entity, Value}; }
    // Nobody, with identity 0, for an entity that is gone or has no identity.
    static Subject SubjectOf(const ECS::EntityManager& entities, Entity entity);

    void Serialize(INetworkStream& stream) { stream.Process(Value); }

    // "owner:object"
    std::string ToString() const;

    bool operator==(const Identity&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<Identity>& type);
};

}

template <>
struct std::hash<Mechanic::Battle::Impl::Shared::Component::Identity>
{
    std::size_t operator()(Mechanic::Battle::Impl::Shared::Component::Identity identity) const noexcept
    {
        return identity.Value;
    }
};
