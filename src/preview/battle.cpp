/*
 * Sets up a battle whose fighters the caller adds one at a time. The constructor creates the first
 * entities and then the systems, Start fixes the run order and hands the world to the player loop,
 * and the destructor takes it out again. AddHuman builds an equipped fighter and passes it to
 * Enter, which files it under the player's id. GetPlayerId searches that same table from the other
 * side.
 */
#include "preview/battle.h"

#include "battle/abilities/contacts/death_trigger_system.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/world/world_extensions.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/checked.h"
#include "server/world/fight_systems.h"
#include "server/world/start_content.h"

namespace Mechanic::Battle::Preview
{

using namespace Impl::Shared;

Component::Subject CreateEquippedHuman(ECS::EntityManager& entities, Component::IdentityFabric& identities, int team,
                                       const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment,
                                       Vector2 place)
{
    // The equipment itself decides class and level, and the level picks the stats, so the caller
    // cannot pass stats that disagree with what is worn.
    auto playerClass = InventoryHelper::GetEquippedClassByMetaData(equipment);
    auto& stats = Lib::Engine::Deref(playerClass.Config()).GetStatsForLevel(playerClass.Level);
    auto& config = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig;
    auto fighter =
        CreateHumanPlayerSubjectAtPosition(entities, config, stats, identities.AllocateIdentity(), place, team);
    InitDefaultConsumables(entities, fighter.Entity, false);
    InitEquipment(entities, fighter.Entity, equipment);
    return fighter;
}

Battle::Battle(const std::string& id, const Configs::ScenarioConfig& scenario,
               const App::Client::Shared::ABTesting::FeaturesData& features)
    : World("battle_" + id)
{
    Impl::Server::CreateFirstEntities(World, scenario, features);
    Impl::Server::AddFoundationSystems(World);
    // The battle itself serves as four of the five services. Identities is the same fabric that
    // AddHuman allocates from, so fighters and systems do not number their things separately.
    Impl::Server::AddFightSystems(World, scenario, {*this, *this, *this, Identities, *this}, *this, _areas);
    World.AddSystem<System::DeathTriggerSystem>();
    Impl::Server::AddSnapshotSystem(World, *this, false);
}

Battle::~Battle() { ECS::RemoveWorldFromPlayerLoop(World); }

void Battle::Start(std::vector<ECS::SystemType> runOrder)
{
    World.SetRunOrder(std::move(runOrder));
    // The run order is set before the sort, and the world joins the loop last, so that no frame
    // meets unsorted systems.
    ECS::SortAllSystemAndAddTime(World);
    ECS::AddWorldToPlayerLoop(World);
}

Entity Battle::AddHuman(const Guid& player, int team,
                        const Api::Protocol::Message::HttpResponse::Models::EquipmentData& equipment, Vector2 place)
{
    auto fighter = CreateEquippedHuman(Entities, Identities, team, equipment, place);
    Enter(player, fighter);
    return fighter.Entity;
}

void Battle::Enter(const Guid& player, Subject fighter)
{
    Entities.Add<Component::Stats::InRealWorld>(fighter.Entity);
    _players.Add(player, fighter);
    _fighters.push_back(fighter.Entity);
}

// Goes through all players, as the table is keyed by the id that is wanted here. An identity that
// belongs to no player gives an empty Guid.
Guid Battle::GetPlayerId(std::uint32_t identity) const
{
    for (auto& [id, player] : _players)
        if (player.Id == identity)
            return id;
    return {};
}

}
