#pragma once

#include "battle/foundation/replication/consumers_holder.h"

namespace Lib::Engine::ECS::Serialization::Tests
{

// Players of a match whose world a test makes by hand.
struct Participants final : Mechanic::Battle::Impl::Server::IConsumersHolder
{
    Map<Guid, Mechanic::Battle::IPlayerBattleHandler*> Handlers;
    Map<Guid, Mechanic::Battle::Impl::Shared::Component::Subject> Subjects;

    const Map<Guid, Mechanic::Battle::IPlayerBattleHandler*>& Consumers() const override { return Handlers; }
    const Map<Guid, Mechanic::Battle::Impl::Shared::Component::Subject>& Players() const override { return Subjects; }
    Guid GetPlayerId(std::uint32_t identity) const override
    {
        for (auto& [id, subject] : Subjects)
            if (subject.Id == identity)
                return id;
        return {};
    }
    void UpdateInventoryByPlayerEntity(Entity) override {}
};

}
