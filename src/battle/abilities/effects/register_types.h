#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Battle::Impl::Shared::Graph
{

// The ports. A port that carries a new type needs its line here.
void RegisterGraphTypes(Lib::Engine::TypeTable& types);

}
