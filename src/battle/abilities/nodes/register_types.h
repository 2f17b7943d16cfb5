#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Battle::Impl::Shared::Graph
{

// All classes of nodes and their parts, after the ports.
void RegisterNodeTypes(Lib::Engine::TypeTable& types);

}
