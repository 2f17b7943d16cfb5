#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterRenderTypes(TypeTable& types);

}
