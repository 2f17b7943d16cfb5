/*
 * Gives the JSON names of the start-up messages, and turns the HTTP status of a version check into
 * a flag.
 */
#include "net/meta/protocol/start_up_api.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void RegionResult::Describe(Lib::Engine::TypeBuilder<RegionResult>& type)
{
    type.Define({FIELD(Region, .Json = "geo_location")});
}

}

namespace Api::Protocol::Message::HttpResponse
{

void CheckVersionResponse::ApplyStatusCode(std::int32_t statusCode)
{
    // The base must still keep the status, since WasSilent reads a 0 there as no answer.
    ServerResponseBase::ApplyStatusCode(statusCode);
    // Just 200 counts: a 204 would leave this false.
    IsSuccess = statusCode == 200;
}

void CheckVersionFailedResponse::ApplyStatusCode(std::int32_t statusCode)
{
    using namespace Lib::Engine;
    ServerResponseBase::ApplyStatusCode(statusCode);
    // 400 sets the flag. Any other status, such as 500, leaves it false and is logged.
    IsOldVersion = statusCode == 400;
    if (!IsOldVersion)
        Logging::DebugLogger::LogError(
            Format("{0} received unsupported status code: {1}", TypeOf(*this).Name, statusCode));
}

}

namespace Api::Protocol::Message::HttpCalls
{

CheckVersionRequest::CheckVersionRequest(std::string version) : Version(std::move(version)) {}

void CheckVersionRequest::Describe(Lib::Engine::TypeBuilder<CheckVersionRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Version, .Json = "version")});
}

}
