#include "engine_support/register_types.h"

#include "engine/describe/type_table.h"
#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"

namespace Lib::Engine
{

void RegisterEngineSupportTypes(TypeTable& types) { types.Add<Prefs::UserStamps>(); }

}
