/*
 * Declares the call that adds the node graph's general classes to a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace Lib::NodeGraph
{

void RegisterNodeGraphTypes(Engine::TypeTable& types);

}
