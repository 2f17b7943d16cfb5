#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where statistics go, and how often.
struct StatisticsConfig
{
    std::string EndpointUri;
    float DispatchDelay = 5; // seconds
    std::int32_t MaxEventBatchSize = 1000;

    static void Describe(Lib::Engine::TypeBuilder<StatisticsConfig>& type);
};

}
