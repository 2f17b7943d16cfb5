/*
 * Declares the call that adds the particle types to a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterParticleTypes(TypeTable& types);

}
