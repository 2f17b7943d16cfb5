#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Lib::Engine::UI
{

// references and binders
void RegisterViewTypes(TypeTable& types);

}
