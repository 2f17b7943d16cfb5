/*
 * Declares the single call that registers the UI framework's types.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Lib::Engine::UI
{

void RegisterUiFrameworkTypes(TypeTable& types);

}
