#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterEcsTypes(TypeTable& types);

}
