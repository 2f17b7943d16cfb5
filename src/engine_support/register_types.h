/*
 * Offers the single call that enters this layer's classes into a type table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterEngineSupportTypes(TypeTable& types);

}
