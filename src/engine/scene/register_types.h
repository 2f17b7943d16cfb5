/*
 * Declares the call that enters scene types into a TypeTable.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterSceneTypes(TypeTable& types);

}
