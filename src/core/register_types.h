/*
 * Declares the core registration; the table is only forward-declared for its reference.
 */
#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace Lib
{

void RegisterCoreTypes(Engine::TypeTable& types);

}
