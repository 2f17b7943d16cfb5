/*
 * Declares the registration of the input types; the table is only forward-declared.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterInputTypes(TypeTable& types);

}
