/*
 * Sets up a world with the server's fight systems and plays the match around them itself, by
 * passing itself as the interfaces they ask for. Build it, add further systems, then call Start;
 * fighters join through AddHuman or Enter, which fill the lists that the interfaces answer from.
 */
#include "tests/support/staged/battle.h"

#include "battle/abilities/contacts/death_trigger_system.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/world/world_extensions.h"
#include "config/scenarios/scenario_config.h"
#include "server/world/fight_systems.h"
#include "server/world/start_content.h"

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;

Battle::Battle(const std::string& id, const Configs::ScenarioConfig& scenario,
               const App::Client::Shared::ABTesting::FeaturesData& features)
    : World("battle_" + id)
{
    Impl::Server::CreateFirstEntities(World, scenario, features);
    Impl::Server::AddFoundationSystems(World);
    Impl::Server::AddFightSystems(World, scenario, {*this, *this, *this, Identities, *this}, *this, _areas);
    World.AddSystem<System::DeathTriggerSystem>();
    Impl::Server::AddSnapshotSystem(World, *this, false);
}

// Runs before the members are destroyed, so the world leaves the loop while it is still whole.
Battle::~Battle() { ECS::RemoveWorldFromPlayerLoop(World); }

void Battle::Start(std::vector<ECS::SystemType> runOrder)
{
    // The order has to be set before the systems are sorted, and both before the loop runs them.
    World.SetRunOrder(std::move(runOrder));
    ECS::SortAllSystemAndAddTime(World);
    ECS::AddWorldToPlayerLoop(World);
}

Entity Battle::AddHuman(const Guid& player, int team,
                        const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment, Vector2 place)
{
    auto fighter = CreateEquippedHuman(Entities, Identities.AllocateIdentity(), place, team, equipment, false);
    Enter(player, fighter);
    return fighter.Entity;
}

void Battle::Enter(const Guid& player, Subject fighter)
{
    Entities.Add<Component::Stats::InRealWorld>(fighter.Entity);
    _players.Add(player, fighter);
    // This list is the answer for every actor who asks who is around, so it includes the asker.
    // Nothing takes a fighter out of it again.
    _fighters.push_back(fighter.Entity);
}

Guid Battle::GetPlayerId(std::uint32_t identity) const
{
    // Searches by value, as the map is keyed by guid. An identity that no player has gives a
    // default guid.
    for (auto& [id, player] : _players)
        if (player.Id == identity)
            return id;
    return {};
}

}
