#include "engine/input/register_types.h"

#include "engine/describe/type_table.h"
#include "engine/input/input_map.h"

namespace Lib::Engine
{

void RegisterInputTypes(TypeTable& types)
{
    types.Add<Key>();
    types.Add<InputAxis>();
    types.Add<InputButton>();
    types.Add<InputMap>();
}

}
