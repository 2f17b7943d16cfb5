#pragma once

#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace Lib::Net::Http
{

// Between records and the bodies that carry them, on the network and offline alike.
struct JsonBodySerializer
{
    static constexpr std::string_view ContentType = "application/json";

    static std::string WriteBody(const HttpRequestBase& request);

    // The status alone picks the class: 200 to 202 are successes.
    static const Engine::ClassInfo& ResponseTypeFor(const HttpRequestBase& request, std::int32_t statusCode);

    // The answer with its status and request. A body that is not of its class, null included, is a FormatError.
    static std::shared_ptr<ServerResponseBase> DecodeResponse(std::shared_ptr<const HttpRequestBase> request,
                                                              std::int32_t statusCode, std::string_view body);
};

}
