#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Battle::Impl::Server::Bots
{

// The tasks of bots and squads with all that they are made of, and the checks of their content.
void RegisterPlanTypes(Lib::Engine::TypeTable& types);

}
