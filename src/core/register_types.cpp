#include "core/register_types.h"

#include "core/struct/ranges.h"
#include "engine/describe/type_table.h"

namespace Lib
{

void RegisterCoreTypes(Engine::TypeTable& types)
{
    types.Add<Struct::FloatRange>();
    types.Add<Struct::IntRange>();
}

}
