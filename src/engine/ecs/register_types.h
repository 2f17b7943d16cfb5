#pragma once

#include "engine/describe/type_names.h"
#include "engine/describe/type_table.h"
#include "engine/ecs/component_types.h"

namespace Lib::Engine
{

void RegisterEcsTypes(TypeTable& types);

namespace ECS
{

// Classes of nodes that systems find as components, by their short names.
template <class... T>
void AddNodeComponents(TypeTable& types)
{
    (types.Add<T>(), ...);
    (RegisterComponent<T>(ShortNameOf(FullNameOf(typeid(T)))), ...);
}

}

}
