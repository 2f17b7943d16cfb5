#pragma once

#include "engine_support/importable_config.h"

namespace Mechanic
{

// Marks configs that may have A/B variants: type.Define<Asset, IABConfig>({...}). The variant for a flag is an
// asset of the same class whose name is the default's name, "#" and the flag.
struct IABConfig
{
    static void Describe(Lib::Engine::TypeBuilder<IABConfig>& type);
};

}
