#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Meta
{

// What the meta services store, and the enumerations of their states.
void RegisterMetaServiceTypes(Lib::Engine::TypeTable& types);

}
