#pragma once

#include <cstdint>

namespace Mechanic::Battle::Impl::Server::Component
{

// An opponent whom a stage of the tutorial has brought: its place in the script.
struct StageID
{
    std::int32_t Value;
};

}
