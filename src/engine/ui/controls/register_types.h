#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterControlTypes(TypeTable& types);

}
