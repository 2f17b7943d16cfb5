#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Statistics
{

// All events, what is stored of them, and the components that report them.
void RegisterTelemetryTypes(Lib::Engine::TypeTable& types);

}
