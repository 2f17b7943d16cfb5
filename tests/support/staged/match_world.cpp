/*
 * Builds a playable match from a few numbers. AssignBattle writes the parameters, MatchWorld turns
 * them into an ECS world with its systems, Start fills the map and hands the world to the frame
 * loop, and Deploy adds fighters one at a time. A player's number ties this together: id, class
 * and team are computed from it, so AssignBattle, Deploy and CreateBot agree on who a number is
 * without sharing a table. Participants answers for several server services and learns of a
 * fighter once Deploy enters him.
 */
#include "tests/support/staged/match_world.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/foundation/model/player_data.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/match/visibility/add_visibility_systems.h"
#include "config/ab/feature_switcher.h"
#include "config/ab/features_data.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/astral_world_config.h"
#include "config/scenarios/scenario_config.h"
#include "server/world/fight_systems.h"
#include "server/world/match_systems.h"
#include "server/world/start_content.h"

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;
using namespace Impl::Server;
using App::Client::Shared::ABTesting::FeaturesData;
using App::Client::Shared::ABTesting::FeatureSwitcher;
using Impl::Shared::Component::Subject;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

// Deals the classes out in turn: with 3 classes, player 4 gets the one at index 1. The config must
// hold at least one class, as the remainder would otherwise divide by zero.
static Configs::PlayerClassConfig& ClassOf(int player)
{
    auto& classes = Game().Classes->Classes;
    return *classes[std::size_t(player) % classes.size()];
}

Lib::Engine::Guid IdOfPlayer(int number)
{
    Lib::Engine::Guid id;
    // Only the last byte differs between players, so numbers 0 to 254 give distinct ids; 255 would
    // wrap around to 0.
    id.Digits.back() = static_cast<std::uint8_t>(number + 1);
    return id;
}

std::unique_ptr<Model::BattleParameters> AssignBattle(std::string mode, int leaguePoints, int humans, int squadCapacity)
{
    using namespace Api::Protocol::Message::HttpResponse::Models;

    auto battle =
        std::make_unique<Model::BattleParameters>("staged", std::move(mode), squadCapacity, std::vector<std::string>());
    for (int i = 0; i < humans; ++i)
    {
        PlayerData player;
        player.LeaguePoints = leaguePoints;
        // Whole division fills one team before the next: with a capacity of 2, five humans get the
        // teams 0, 0, 1, 1 and 2. CreateBot divides in the same way, so bots carry on where the
        // humans stop. The capacity must not be 0.
        player.TeamId = i / squadCapacity;
        player.Equipment.emplace().Class = InventoryPlayerClass::FromConfig(ClassOf(i));
        battle->AddPlayerData(IdOfPlayer(i), player);
    }
    return battle;
}

// Members are built in the order of their declaration, not of this list. World comes first and
// Entities is bound to it, so Participants can take Entities here.
MatchWorld::MatchWorld(Model::IBattleParams& parameters, const Ground& ground, IBattleStatisticsEmitter& statistics)
    : World("battle_" + parameters.Id),
      Participants(parameters, Entities),
      _parameters(parameters),
      _lootPositions(ground.Graph)
{
    CreateFirstEntities(World, parameters.GetScenario(), FeaturesData::Of(FeatureSwitcher(parameters.FlagsProvider)));
    AddSystems(ground, statistics);
}

MatchWorld::~MatchWorld()
{
    // The loop must let go of the world before it is disposed, or a later frame would still reach
    // it. World is the first member and would be destroyed last, so leaving its disposal to the
    // compiler would come too late.
    ECS::RemoveWorldFromPlayerLoop(World);
    // while the members that its systems use are still there
    World.Dispose();
}

void MatchWorld::AddSystems(const Ground& ground, IBattleStatisticsEmitter& statistics)
{
    auto& scenario = _parameters.GetScenario();

    AddFoundationSystems(World);
    // This sets _visibility, which the fight and match systems below dereference, so it has to
    // precede them.
    _visibility = &AddVisibilitySystems(World, ground.Hideouts, statistics, _statisticsData);
    AddFightSystems(World, scenario, {statistics, _statisticsData, Participants, Identities, Participants},
                    *_visibility, _areas);

    const MatchServices services{
        .Parameters = _parameters,
        .Ground = ground.Graph,
        .Identities = Identities,
        .LootRegistry = Loot,
        .LootPositions = _lootPositions,
        .Consumers = Participants,
        .Notifications = Participants,
        .PlayerStates = Participants,
        .Results = Participants,
        .Statistics = statistics,
        .StatisticsData = _statisticsData,
        .BattlePass = Participants,
    };
    AddMatchSystems(World, services, *_visibility);
    AddBotSystems(World, services);
    AddSnapshotSystem(World, Participants, false);
}

// The order is taken by value, so a caller can pass a changed copy, such as one in which
// ScriptedFightersSystem::TakePlaceIn has added itself.
void MatchWorld::Start(std::vector<ECS::SystemType> runOrder)
{
    World.SetRunOrder(std::move(runOrder));
    ECS::SortAllSystemAndAddTime(World);
    ECS::AddWorldToPlayerLoop(World);

    EmitActors(Entities, Identities, _parameters.GetScenario(), _parameters.FlagsProvider);
    EmitStaticLoot(Entities, Identities, _parameters.GetScenario(), Loot);
}

Entity MatchWorld::Deploy(int number, Vector2 place)
{
    // a client needs a while to show the battle
    constexpr float LoadingTime = 4;

    auto id = IdOfPlayer(number);
    auto* human = _parameters.Players.Find(id);
    // Only humans are listed in Players, so a number that is not found there becomes a bot.
    auto fighter = human ? CreateEquippedHuman(Entities, Identities.AllocateIdentity(), place, human->TeamId,
                                               human->Equipment, false)
                         : CreateBot(number, place);
    Entities.Add(fighter.Entity,
                 Impl::Shared::Component::Stats::InAstralWorld{Game().AstralWorldConfig->AutoExitTime + LoadingTime});
    // Until this call Participants cannot find the fighter by his id or his identity.
    Participants.Enter(id, fighter);
    return fighter.Entity;
}

Subject MatchWorld::CreateBot(int number, Vector2 place)
{
    int team = number / _parameters.GetSquadCapacity();
    // A team has a human if its first number is a human's, since humans are numbered first. With 4
    // humans and a capacity of 3, bot 5 is in team 1, which starts at 3, and has a human beside
    // him; bot 6 starts team 2 and has none.
    bool isInHumanTeam = team * _parameters.GetSquadCapacity() < int(_parameters.Players.Count());

    auto& playerClass = ClassOf(number);
    auto cards = InventoryHelper::GetAlbumByClass(playerClass);
    // The same cards are registered here and put into his inventory below, so that both tell the
    // same story.
    Participants.HandleBotRegistration(IdOfPlayer(number), cards, team);

    auto bot = CreateBotPlayerSubjectAtPosition(Entities, playerClass.GetStatsForLevel(1),
                                                Identities.AllocateIdentity(), place, team, isInHumanTeam);
    InitBotInventory(Entities, bot.Entity, InventoryHelper::GetDefaultEquippedItems(playerClass),
                     {ResourceId<Configs::PlayerClassConfig>::GetId(&playerClass), 1}, cards, 0.5f);
    return bot;
}

}
