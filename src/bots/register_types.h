#pragma once

#include "engine/describe/forward.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

// All that bots' minds are authored of, and the checks of that content.
void RegisterBotTypes(Lib::Engine::TypeTable& types);

}
