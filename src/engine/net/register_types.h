#pragma once

namespace Lib::Engine
{

class TypeTable;

// the enumerations whose names are logged
void RegisterNetTypes(TypeTable& types);

}
