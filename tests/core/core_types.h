#pragma once

#include "core/register_types.h"
#include "engine/assets/register_types.h"
#include "engine/describe/type_table.h"
#include "engine/scene/register_types.h"

// The core library's types with those that they build on. The caller adds its own and seals the table.
inline void AddCoreTypes()
{
    RegisterAssetTypes(Lib::Engine::Types());
    RegisterSceneTypes(Lib::Engine::Types());
    Lib::RegisterCoreTypes(Lib::Engine::Types());
}
