#pragma once

namespace Lib::Engine
{

class TypeTable;

}

// Adds the types of all modules and seals the table: the first thing that a program does. The order is
// that of the layers, and everything that counts types depends on it.
void RegisterAllTypes(Lib::Engine::TypeTable& types);
