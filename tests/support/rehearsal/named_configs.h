#pragma once

#include "config/resources/resource_provider.h"
#include "engine/base/error.h"
#include "engine/base/nearest_names.h"

namespace Rehearsal
{

// The preloaded config of that class and name. An unknown one is an ArgumentError, which tells the nearest names.
template <class TConfig>
TConfig& ConfigNamed(const std::string& name)
{
    std::vector<std::string> known;
    for (auto* config : Lib::Engine::Resources::ResourceProvider::Instance().Resources<TConfig>())
    {
        if (config->Name() == name)
            return *config;
        known.push_back(config->Name());
    }
    throw Lib::Engine::ArgumentError("there is no " + Lib::Engine::QuotedWithNearest(name, known));
}

}
