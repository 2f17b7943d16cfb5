#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic
{

// The components of the menus.
void RegisterScreenTypes(Lib::Engine::TypeTable& types);

}
