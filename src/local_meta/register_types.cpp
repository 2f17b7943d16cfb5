#include "local_meta/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "local_meta/account.h"
#include "local_meta/fixture.h"

namespace App::LocalMeta
{

void RegisterLocalMetaTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Account>();
    types.Add<FixtureAccount>();
    types.Seal();
}

}
