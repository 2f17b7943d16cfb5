/*
 * Sets up a battle without a map and fills it with fighters, monsters, other actors and loot at
 * random places. The constructor starts the world with HuntSystem in its run order; Fill or the
 * single Add methods then people it, and Connect lets a client watch as one of the humans.
 * Fighters enter through the battle, while actors and loot are created directly among its
 * entities. All places are drawn from the shared random numbers, so changing the order or number
 * of additions changes everything that is drawn after them.
 */
#include "tests/whole_match/hunt.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_death_zone.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/create_loot.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/world/run_order.h"
#include "battle/foundation/world/update_time_systems.h"
#include "battle/match/loot/loot_drop_components.h"
#include "config/ab/feature_switcher.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/death_zone_config.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "tests/support/staged/match_world.h"
#include "tests/whole_match/hunt_system.h"

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;
using App::Client::Shared::ABTesting::FeaturesData;
using App::Client::Shared::ABTesting::FeatureSwitcher;
using Lib::Engine::Deref;
using Lib::Engine::Random;
using Lib::Engine::Resources::ResourceProvider;

namespace
{

const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// Deals out the classes in turn: with four of them, player 5 gets the one at index 1. The list
// must not be empty, as its size is the divisor.
Configs::PlayerClassConfig& ClassOf(int player)
{
    auto& classes = Game().Classes->Classes;
    return *classes[std::size_t(player) % classes.size()];
}

Vector2 PlaceIn(Vector2 center, float radius) { return center + radius * Random::InsideUnitCircle(); }

std::vector<ECS::SystemType> RunOrder()
{
    auto order = BattleRunOrder();
    // The hunt runs right after the time has advanced, so the systems further down see the
    // velocities and the health of this same tick. The time system must be in the order, since the
    // place to insert is counted from it.
    auto time = std::ranges::find(order, ECS::SystemType::Of<System::UpdateSimulationTimeSystem>());
    order.insert(time + 1, ECS::SystemType::Of<HuntSystem>());
    return order;
}

}

Hunt::Hunt(Model::IBattleParams& parameters)
    : _parameters(parameters),
      _battle(parameters.Id, parameters.GetScenario(), FeaturesData::Of(FeatureSwitcher(parameters.FlagsProvider)))
{
    // Added before the start, because the run order given there names it. It gets the battle's own
    // identities, so that dropped loot is numbered together with everything else.
    _battle.World.AddSystem<HuntSystem>(_battle.Identities);
    // the hunters find their prey without it
    _battle.HasSight = false;
    _battle.Start(RunOrder());
}

void Hunt::Fill()
{
    // Reads the radius of the same stage that AddDeathZone then creates, so that what is placed
    // fits the circle.
    auto& zone = _parameters.GetDeathZoneConfig();
    int stage = 1;
    auto radius = zone.GetDeathZoneStage(stage).Radius;
    auto center = Configs::DeathZoneConfig::GetDeathZoneFirstStageCenter();
    AddDeathZone(stage);

    // so that everybody has something to hunt at once
    auto placeWithBoars = [&] {
        // The boars are spread around the fighter, not around the centre; next to a fighter at the
        // edge they may stand up to 12 outside the circle.
        auto place = PlaceIn(center, radius);
        AddActors("Boar", 3, place, 12);
        return place;
    };
    for (auto& [id, player] : _parameters.Players)
        AddHuman(id, placeWithBoars());
    // Bots are numbered on from the humans: after 4 humans the first bot is number 4. The number
    // decides his team, class and id.
    for (int i = 0; i < _parameters.GetBotsAmount(); ++i)
        AddBot(int(_parameters.Players.Count()) + i, placeWithBoars());

    // These are 146 actors, in addition to the three boars for each fighter.
    const std::pair<const char*, int> actors[] = {{"Spider", 50}, {"Zombie", 40}, {"Turret", 10},
                                                  {"Ent", 7},     {"Golem", 3},   {"Chest", 20},
                                                  {"Altar", 4},   {"Pillar", 10}, {"Portal", 2}};
    for (auto& [name, count] : actors)
        AddActors(name, count, center, radius);
    AddLoot(150, center, radius);
}

// The id must be one of the parameters' players, which supply team and equipment.
void Hunt::AddHuman(const Guid& id, Vector2 place)
{
    auto& player = Deref(_parameters.Players.Find(id));
    _battle.AddHuman(id, player.TeamId, player.Equipment, place);
}

void Hunt::AddBot(int number, Vector2 place)
{
    // Teams are filled in the order of the numbers. With squads of 3 and 4 humans, bots 4 and 5
    // join team 1, whose first number, 3, is a human's. Bot 6 opens team 2, whose first number, 6,
    // is not below 4, so he is not in a human team.
    int team = number / _parameters.GetSquadCapacity();
    bool isInHumanTeam = team * _parameters.GetSquadCapacity() < int(_parameters.Players.Count());
    auto& playerClass = ClassOf(number);
    auto fighter = CreateBotPlayerSubjectAtPosition(_entities, playerClass.GetStatsForLevel(1),
                                                    _battle.Identities.AllocateIdentity(), place, team, isInHumanTeam);
    InitBotInventory(_entities, fighter.Entity, InventoryHelper::GetDefaultEquippedItems(playerClass),
                     {ResourceId<Configs::PlayerClassConfig>::GetId(&playerClass), 1},
                     InventoryHelper::GetAlbumByClass(playerClass), 0.5f);
    _battle.Enter(IdOfPlayer(number), fighter);
}

// The name is that of an asset below Config/Actors, and an actor config must exist there.
void Hunt::AddActors(std::string_view name, int count, Vector2 center, float radius)
{
    auto path = "Config/Actors/" + std::string(name);
    auto& config = Deref(ResourceProvider::Instance().FindAtPath<Configs::Actor::ActorConfig>(path));
    for (int i = 0; i < count; ++i)
        CreateActorAtPosition(_entities, _battle.Identities, PlaceIn(center, radius), 0, config);
}

void Hunt::AddLoot(int count, Vector2 center, float radius)
{
    // Only loot that stands for an item can be drawn. An index outside the list throws at once,
    // instead of reading beyond it.
    std::vector<const Configs::LootConfig*> items;
    for (auto* config : ResourceProvider::Instance().Resources<Configs::LootConfig>())
        if (config->ItemConfig)
            items.push_back(config);

    for (int i = 0; i < count; ++i)
    {
        auto* item = items.at(std::size_t(Random::Int(0, int(items.size()))));
        auto place = PlaceIn(center, radius);
        // Places are flat: their y becomes the z of the world, and the loot lies at height 0.
        CreateStaticLoot(_entities, _battle.Identities, ResourceId<Configs::LootConfig>::GetId(item),
                         {place.x, 0, place.y}, 0, 1);
    }
}

void Hunt::AddDeathZone(int stage)
{
    auto& config = _parameters.GetDeathZoneConfig();
    auto center = Configs::DeathZoneConfig::GetDeathZoneFirstStageCenter();
    auto& present = config.GetDeathZoneStage(stage);
    // After the last stage there is nothing left to shrink to, hence 0. The centre is the same for
    // now and next, so the circle shrinks without moving.
    auto nextRadius = config.IsThereStage(stage + 1) ? config.GetDeathZoneStage(stage + 1).Radius : 0;
    CreateDeathZone(_entities, stage, present.GetEffectConfig(), center, center, present.Radius, nextRadius);
    // HuntSystem reads this category as a singleton whenever a monster with a drop table has died.
    // So a hunt needs its zone before the first such death, and only one of them.
    _entities.Add(_entities.CreateEntity(), Impl::Server::Component::Loot::LootCategory{present.LootDropCategory});
}

void Hunt::Connect(int human, IPlayerBattleHandler& client)
{
    _battle.Connect(_parameters.Players.EntryAt(std::size_t(human)).Key, client);
}

}
