#include "engine/assets/register_types.h"

#include "engine/assets/asset.h"
#include "engine/describe/type_table.h"

namespace Lib::Engine
{

void RegisterAssetTypes(TypeTable& types)
{
    types.Add<Object>();
    types.Add<Asset>();
}

}
