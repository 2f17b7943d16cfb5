#pragma once

#include "engine/describe/forward.h"

namespace Lib::Engine::UI
{

// long lists, layouts, bars, flying items, effects and elements
void RegisterWidgetTypes(TypeTable& types);

}
