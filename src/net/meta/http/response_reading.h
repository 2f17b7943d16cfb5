#pragma once

#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <memory>
#include <string_view>

namespace Lib::Net::Http
{

// What listeners get for a body: its record, or after a line in the log an UnreadableResponse.
std::shared_ptr<ServerResponseBase> ReadResponse(const std::shared_ptr<const HttpRequestBase>& request,
                                                 std::int32_t statusCode, std::string_view body);

std::shared_ptr<ServerResponseBase> MakeUnreadableResponse(std::shared_ptr<const HttpRequestBase> request,
                                                           std::int32_t statusCode);

}
