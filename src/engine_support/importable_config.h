#pragma once

#include "engine/describe/forward.h"

namespace Mechanic
{

// Marks configs that the spreadsheet import can fill.
struct IImportableConfig
{
    static void Describe(Lib::Engine::TypeBuilder<IImportableConfig>& type);
};

}
