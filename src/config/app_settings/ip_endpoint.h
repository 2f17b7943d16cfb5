#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace App::Settings
{

struct IpEndpoint
{
    std::string Address; // "10.0.0.1"
    std::uint16_t Port = 0;

    bool operator==(const IpEndpoint&) const = default;
};

struct IPEndpointHelper
{
    // Reads "address:port", as the meta server names battle servers. Anything else is a FormatError.
    static IpEndpoint CreateIpEndpoint(std::string_view serverAddress);
};

}
