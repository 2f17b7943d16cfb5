/*
 * Declares the one call that makes the animation types known.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterAnimationTypes(TypeTable& types);

}
