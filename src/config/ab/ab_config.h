#pragma once

#include "engine/describe/forward.h"

namespace Mechanic
{

// Marks configs that the spreadsheet import can fill.
struct IImportableConfig
{
    static void Describe(Lib::Engine::TypeBuilder<IImportableConfig>& type);
};

// Marks configs that may have A/B variants: type.Define<Asset, IABConfig>({...}). The variant for a flag is an
// asset of the same class whose name is the default's name, "#" and the flag.
struct IABConfig
{
    static void Describe(Lib::Engine::TypeBuilder<IABConfig>& type);
};

}
