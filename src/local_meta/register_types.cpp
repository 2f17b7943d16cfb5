#include "local_meta/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "local_meta/account.h"
#include "local_meta/fixture.h"

namespace App::LocalMeta
{

void RegisterLocalMetaTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Ladder>();
    types.Add<TaskProgress>();
    types.Add<PassProgress>();
    types.Add<OfferPurchase>();
    types.Add<MicroLeagueStage>();
    types.Add<Account>();
    types.Add<FixtureAccount::Item>();
    types.Add<FixtureAccount::PlayerClass>();
    types.Add<FixtureAccount>();
    types.Seal();
}

}
