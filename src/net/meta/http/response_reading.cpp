#include "net/meta/http/response_reading.h"

#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "net/meta/protocol/json_body_serializer.h"

namespace Lib::Net::Http
{

std::shared_ptr<ServerResponseBase> ReadResponse(const std::shared_ptr<const HttpRequestBase>& request,
                                                 std::int32_t statusCode, std::string_view body)
{
    try
    {
        return JsonBodySerializer::DecodeResponse(request, statusCode, body);
    }
    catch (const Engine::Error&)
    {
        Engine::Logging::DebugLogger::LogException(std::current_exception());
        return MakeUnreadableResponse(request, statusCode);
    }
}

std::shared_ptr<ServerResponseBase> MakeUnreadableResponse(std::shared_ptr<const HttpRequestBase> request,
                                                           std::int32_t statusCode)
{
    auto response = std::make_shared<UnreadableResponse>();
    response->ApplyStatusCode(statusCode);
    response->Request = std::move(request);
    return response;
}

}
