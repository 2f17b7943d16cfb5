#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace Mechanic::Battle::Tutorial
{

// also the checks of scripts
void RegisterTutorialTypes(Lib::Engine::TypeTable& types);

}
