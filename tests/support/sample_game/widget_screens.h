#pragma once

#include "engine/describe/type_table.h"

namespace Sample
{

// the screens Lists and Motion, with their routes
void RegisterWidgetScreenTypes(Lib::Engine::TypeTable& types);

}
