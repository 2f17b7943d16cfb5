#include "meta/register_types.h"

#include "engine/describe/type_table.h"
#include "meta/leagues/micro_league_models.h"
#include "meta/states/matching_info_state.h"

namespace Mechanic::Meta
{

void RegisterMetaServiceTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Matching::Model::MatchingState>();
    types.Add<MicroLeague::MicroLeagueCompetitor::Overtake>();
    types.Add<MicroLeague::MicroLeagueCompetitor>();
    types.Add<MicroLeague::MicroLeagueModel::Data>();
}

}
