/*
 * Adds InputMap to the type table that the caller hands in.
 */
#include "engine/input/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/input/input_map.h"

namespace Lib::Engine
{

void RegisterInputTypes(TypeTable& types) { types.Add<InputMap>(); }

}
