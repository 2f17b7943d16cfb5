#pragma once

#include "config/resources/resource_id.h"
#include "config/stats/stat_config.h"

namespace App::Settings::Resource
{

// What one stat gains or loses by an exchange of items.
struct ItemDiff
{
    float Value = 0;
    Lib::Engine::Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::StatConfig> StatId{};
    Mechanic::Battle::Impl::Shared::Configs::StatConfig::ModifierOperation Operation{};

    static void Describe(Lib::Engine::TypeBuilder<ItemDiff>& type);
};

}
