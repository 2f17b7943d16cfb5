/*
 * Declares the call that adds the text types to a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterTextTypes(TypeTable& types);

}
