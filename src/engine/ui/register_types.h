/*
 * Declares the function that adds the interface's types to a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterUiTypes(TypeTable& types);

}
