/*
 * Splits the text at its colon and checks both halves, throwing before an incomplete endpoint can
 * be returned.
 */
#include "config/app_settings/ip_endpoint.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <algorithm>
#include <arpa/inet.h>

namespace App::Settings
{

using Lib::Engine::FormatError;

IpEndpoint IPEndpointHelper::CreateIpEndpoint(std::string_view serverAddress)
{
    // Asking for exactly one colon also turns away IPv6 addresses such as "::1".
    if (std::ranges::count(serverAddress, ':') != 1)
        throw FormatError("Invalid endpoint format");
    const auto colon = serverAddress.find(':');
    IpEndpoint endpoint{std::string(serverAddress.substr(0, colon))};

    in_addr parsed;
    // inet_pton accepts just dotted IPv4 numbers, so a host name fails. `parsed` serves the check
    // alone; the text is what is kept.
    if (inet_pton(AF_INET, endpoint.Address.c_str(), &parsed) != 1)
        throw FormatError("Invalid ip-address");

    const auto port = serverAddress.substr(colon + 1);
    const auto number = Lib::Engine::TryParseInt<std::uint16_t>(port);
    // 70000 doesn't fit 16 bits, and the digit test refuses a sign, as in "+80".
    if (!number || !std::ranges::all_of(port, [](char c) { return c >= '0' && c <= '9'; }))
        throw FormatError("Invalid port");
    endpoint.Port = *number;
    return endpoint;
}

}
