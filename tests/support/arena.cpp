/*
 * Builds a battle whose fighters act on recorded input and whose random numbers depend on a seed.
 * The constructor adds three systems of its own, and RunOrder slots them into the usual order of a
 * battle: reseeding right after the simulation time, input right after the commands system, the
 * witness right after collisions.
 */
#include "tests/support/arena.h"

#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/foundation/world/update_time_systems.h"
#include "config/classes/player_class_config.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/checked.h"
#include "server/world/commands_process_system.h"

#include <algorithm>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using Lib::Engine::Resources::ResourceProvider;

CommandsSnapshot& InputSystem::RecordOf(Entity fighter)
{
    auto known = std::ranges::find(_records, fighter, &std::pair<Entity, CommandsSnapshot>::first);
    // A new fighter may make the vector move its records, so a reference taken earlier is good
    // only until then.
    return known != _records.end() ? known->second : _records.emplace_back(fighter, CommandsSnapshot()).second;
}

void InputSystem::OnCreate()
{
    _commands = &Lib::Engine::Deref(World().FindSystem<Impl::Shared::System::CommandsProcessSystem>());
}

void InputSystem::OnUpdate()
{
    for (auto& [fighter, record] : _records)
        _commands->ProcessInput(fighter, record);
}

static std::vector<ECS::SystemType> RunOrder()
{
    auto order = BattleRunOrder();
    // Searches the order as it stands now, since an insert can make older iterators invalid. The
    // system must be in the list, because one past its end is no place to insert.
    auto placeAfter = [&](ECS::SystemType system) { return std::ranges::find(order, system) + 1; };
    order.insert(placeAfter(ECS::SystemType::Of<System::UpdateSimulationTimeSystem>()),
                 ECS::SystemType::Of<ChanceSystem>());
    order.insert(placeAfter(ECS::SystemType::Of<System::CommandsProcessSystem>()), ECS::SystemType::Of<InputSystem>());
    order.insert(placeAfter(ECS::SystemType::Of<System::CollisionSystemGroup>()), ECS::SystemType::Of<WitnessSystem>());
    return order;
}

Arena::Arena(const std::string& id, std::uint64_t seed, const std::function<void(Staged::Battle&)>& addSystems)
    : Battle(id, *ResourceProvider::Instance().Resources<Configs::ScenarioConfig>().front(), {}),
      _input(Battle.World.AddSystem<InputSystem>()),
      _witness(Battle.World.AddSystem<WitnessSystem>()),
      _effects(Entities.MakeQuery().All<Component::Effect::EffectComponent>().IncludeDisabled())
{
    // With seed 0 the first tick draws from seed 1 and the second from seed 2.
    Battle.World.AddSystem<ChanceSystem>(seed);
    if (addSystems)
        addSystems(Battle);
    Battle.Start(RunOrder());
}

Entity Arena::AddFighter(const Configs::PlayerClassConfig& playerClass, Vector2 place)
{
    using namespace Api::Protocol::Message::HttpResponse::Models;

    int number = ++_fighterCount;
    EquipmentData equipment;
    equipment.Class = InventoryPlayerClass::FromConfig(playerClass);
    Staged::Guid player;
    // One byte holds the number, so the ids of up to 256 fighters differ; the 257th would be 1
    // again.
    player.Digits.back() = static_cast<std::uint8_t>(number);
    return Battle.AddHuman(player, number, equipment, place);
}

}
