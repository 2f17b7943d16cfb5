#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic
{

// What fighters and monsters are made of: their proxies, equipment and cloth.
void RegisterActorTypes(Lib::Engine::TypeTable& types);

}
