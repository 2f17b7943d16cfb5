#pragma once

#include <cstdint>
#include <string>

namespace App::Client::Meta::States
{

// How many ads were watched for the crate, and how many it takes.
struct AdsMegacrateState
{
    std::int32_t ImpressionsCount = 0;
    std::int32_t ImpressionsRequired = 0;
    std::string CrateMetaUid;
};

}
