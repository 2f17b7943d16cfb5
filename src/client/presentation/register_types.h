#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic
{

// Classes of nodes that show a battle. Entities carry them as components.
void RegisterPresentationTypes(Lib::Engine::TypeTable& types);

}
