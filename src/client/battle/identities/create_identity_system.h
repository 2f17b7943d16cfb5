#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/base/event_list.h"
#include "net/battle/protocol/battle_player_info.h"

namespace Mechanic::Battle::Impl::Shared
{
class WorldPositionManager;
}

namespace Mechanic::Battle::Impl::Client
{

// by the value of each player's identity
using PlayerInfoMapping = std::unordered_map<std::uint32_t, Server::BattlePlayerInfo>;

}

namespace Mechanic::Battle::Impl::Client::System
{

class DestroyIdentitiesSystem;

// Gives each battle object that the server tells of a view: a pooled node with an entity of its own, which lasts until
// DestroyIdentitiesSystem takes it away. view_makers.cpp has the kinds.
//
// What can't be made now is tried again with the object's next data: a player waits for his name, an effect for its
// target's view, and all wait for the camera.
class CreateIdentitySystem final : public ECS::System
{
    // effects come and go in every second of a fight
    std::pmr::unsynchronized_pool_resource _memory;

public:
    // No server shows so many. All go then, and those that still exist come back with the next snapshot.
    static constexpr std::size_t MOST_VIEWS = 2000;

    Client::IdentityMap IdentityMap{MOST_VIEWS, &_memory};
    Client::PlayerInfoMapping PlayerInfoMapping;
    Lib::Engine::EventList<> OnMainPlayerCreated;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<SynchronizationSystemGroup>(); }

    explicit CreateIdentitySystem(std::shared_ptr<Shared::WorldPositionManager> worldPositions)
        : _worldPositions(std::move(worldPositions))
    {}

    // Null without one
    Entity FindView(std::uint32_t identity) const { return Client::FindView(IdentityMap, identity); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct View
    {
        Lib::Engine::SceneNode& Node;
        ECS::Entity Entity;
    };

    void CreateView(Entity data, std::uint32_t identity);
    void CreatePlayer(Entity data, std::uint32_t identity);
    void CreateFeedback(Entity data, std::uint32_t identity);
    void CreateStatusFeedback(Entity data, std::uint32_t identity);
    void CreateActor(Entity data, std::uint32_t identity);
    void CreateLoot(Entity data, std::uint32_t identity);
    void CreateSpoiler(Entity data, std::uint32_t identity);
    void CreateSound(Entity data, std::uint32_t identity);

    // takes a copy of the template and registers it
    View CreateGo(std::uint32_t identity, const Lib::Engine::SceneNode* blueprint);

    // A node that can't be a view goes back to its pool, with an error.
    View Register(std::uint32_t identity, Lib::Engine::SceneNode& node);

    const std::shared_ptr<Shared::WorldPositionManager> _worldPositions;
    ECS::Query _shown;
};

}
