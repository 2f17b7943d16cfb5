#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Meta
{

// What the meta services store, the enumerations of their states, and their components.
void RegisterMetaServiceTypes(Lib::Engine::TypeTable& types);

}
