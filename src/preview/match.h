#pragma once

#include "battle/abilities/collision/colliders_fabric.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "config/forward.h"
#include "engine/ecs/world.h"

#include <memory>
#include <string>
#include <string_view>

namespace Mechanic::Battle::Preview
{

using Lib::Engine::Guid;
using Lib::Engine::Map;

// A battle as the meta server would assign it: so many humans, who all have the same league points.
std::unique_ptr<Model::BattleParameters> AssignBattle(std::string mode, int leaguePoints, int humans);

// A match for developers, as long as there is no battle server: made of the game's content, and run by those systems of
// a server's world that exist already. HuntSystem plays what is missing.
//
// Its chances come from the process's random numbers: the same seed gives the same match.
class Match final : public Impl::Server::IConsumersHolder
{
public:
    // An empty map. The match runs with the frame loop, and needs the parameters until its end.
    explicit Match(Model::IBattleParams& parameters);
    ~Match() override;

    // All players of the battle, its bots, 200 monsters, chests and loot, within a safe circle that has shrunk.
    void Fill();

    // of the battle's parameters, and not yet there
    void AddHuman(const Guid& id, Vector2 place);
    void AddActors(std::string_view name, int count, Vector2 center, float radius);
    void AddLoot(int count, Vector2 center, float radius);
    void AddDeathZone(int stage);

    // Humans are numbered from 0, in the order of the parameters.
    void Connect(int human, IPlayerBattleHandler& client);

    // no monster is left to hunt
    bool IsOver() { return _prey.IsEmpty(); }

    const Map<Guid, IPlayerBattleHandler*>& Consumers() const override { return _consumers; }
    const Map<Guid, Impl::Shared::Component::Subject>& Players() const override { return _players; }
    Guid GetPlayerId(std::uint32_t identity) const override;
    void UpdateInventoryByPlayerEntity(Entity) override {}

private:
    void AddBot(int number, Vector2 place);

    const Model::IBattleParams& _parameters;
    Map<Guid, IPlayerBattleHandler*> _consumers;
    Map<Guid, Impl::Shared::Component::Subject> _players;
    Impl::Shared::Component::IdentityFabric _identities{Impl::Shared::Component::IdentityFabric::SERVER_OWNER_ID};
    Impl::Shared::CollidersFabric _areas;
    ECS::World _world;
    ECS::EntityManager& _entities = _world.EntityManager();
    ECS::Query _prey;
};

}
