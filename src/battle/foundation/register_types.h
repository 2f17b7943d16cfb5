/*
 * Declares the single call that enters the foundation's types into a TypeTable.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Battle
{

void RegisterFoundationTypes(Lib::Engine::TypeTable& types);

}
