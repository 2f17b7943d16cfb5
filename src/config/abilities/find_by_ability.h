#pragma once

#include "config/forward.h"
#include "config/resources/resource_provider.h"
#include "engine/base/error.h"

#include <optional>
#include <unordered_map>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Configs
{

template <class TConfig>
using ByAbility = std::optional<std::unordered_map<const AbilityConfig*, TConfig*>>;

// The config that gives the ability, or none. The table is made at the first question, of the configs that count; of
// several with one ability it holds the last.
template <class TConfig, class Counts>
TConfig* FindByAbility(ByAbility<TConfig>& table, const AbilityConfig* ability, Counts counts)
{
    if (!ability)
        throw Lib::Engine::ArgumentNullError("ability");

    if (!table)
    {
        std::unordered_map<const AbilityConfig*, TConfig*> configs;
        for (TConfig* config : Lib::Engine::Resources::ResourceProvider::Instance().Resources<TConfig>())
            if (auto* given = config->Ability.Config(); given && counts(*config))
                configs[given] = config;
        table = std::move(configs);
    }

    auto found = table->find(ability);
    return found == table->end() ? nullptr : found->second;
}

}
