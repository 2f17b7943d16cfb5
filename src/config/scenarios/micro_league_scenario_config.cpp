/*
 * Turns the battle plan of a simulated competitor into the list of battles for one day, and
 * describes the competitor and the asset that groups such competitors to the type system. The
 * described fields supply the plan, while the caller supplies the shift and the day number.
 * BattlesWithOffset builds a new list at each call and leaves the plan as it was.
 */
#include "config/scenarios/micro_league_scenario_config.h"

#include "config/ab/ab_config.h"
#include "config/scenarios/micro_league_scenarios_config.h"
#include "core/basis/formats.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

std::vector<MicroLeague::ScenarioConfig::Battle>
MicroLeague::ScenarioConfig::BattlesWithOffset(Lib::Engine::TimeSpan offset, std::int32_t dayNum) const
{
    std::vector<Battle> battles;
    // The opening battle goes in first and stays at time zero whatever the offset, because it is
    // added before the shifting loop.
    if (dayNum == 0)
        battles.push_back({{}, StartPlace});
    // With an offset of 3 hours, a battle at 22:00 comes out at 01:00 but keeps its place in the
    // list, so callers can't rely on the times rising.
    for (auto& battle : Battles)
        battles.push_back({Lib::Basis::CycleTo24Hour(battle.Time + offset), battle.Place});
    return battles;
}

void MicroLeague::ScenarioConfig::Battle::Describe(TypeBuilder<Battle>& type)
{
    type.Define({
        FIELD(Time),
        FIELD(Place),
    });
}

void MicroLeague::ScenarioConfig::Describe(TypeBuilder<ScenarioConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(StartPlace, .Json = "_startPlace",
              .Tooltip = "Place in very first battle of stage at time 0 of first day"),
        FIELD(Battles, .Json = "_battles"),
        FIELD(CompetesWithPlayer, .Json = "_competesWithPlayer",
              .Tooltip = "Competing bot if player has more points than the bot will create overtakes to chase player."),
        FIELD(OvertakeFinishTimeMinutes, .Json = "_overtakeFinishTimeMinutes"),
        FIELD(Cheater, .Json = "_cheater",
              .Tooltip = "Cheater after overtake finished will set his points to player points and only after it add "
                         "points for place."),
        FIELD(PlacesTakenWhenCompetesWithPlayer, .Json = "_placesTakenWhenCompetesWithPlayer"),
    });
}

void MicroLeagueScenariosConfig::Describe(TypeBuilder<MicroLeagueScenariosConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(Scenarios),
        FIELD(ObligatoryScenarios),
    });
}

}
