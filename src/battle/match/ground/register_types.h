#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace Mechanic::Battle
{

// What the scene of a map holds.
void RegisterGroundTypes(Lib::Engine::TypeTable& types);

}
