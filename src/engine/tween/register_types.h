#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterTweenTypes(TypeTable& types);

}
