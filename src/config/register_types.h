#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic
{

void RegisterConfigTypes(Lib::Engine::TypeTable& types);

}
