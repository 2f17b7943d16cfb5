/*
 * Declares the call that adds the scene colliders to a type table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterPhysicsTypes(TypeTable& types);

}
