/*
 * Turns requests into JSON text and response bodies into typed records. Decoding goes from the
 * status code to a class, from the class to a fresh record and from the parsed body into its
 * fields; the status and the request are attached last.
 */
#include "net/meta/protocol/json_body_serializer.h"

#include "engine/base/format.h"
#include "engine/describe/values.h"
#include "net/meta/protocol/record_json.h"

namespace Lib::Net::Http
{

using namespace Engine;
using namespace Api::Protocol::Message::JsonSerializers;

std::string JsonBodySerializer::WriteBody(const HttpRequestBase& request) { return TextOfRecord(request); }

const ClassInfo& JsonBodySerializer::ResponseTypeFor(const HttpRequestBase& request, std::int32_t statusCode)
{
    if (statusCode >= 200 && statusCode <= 202)
        return request.ResponseType();
    // Tested before the request's own error class, so 401 wins even where there is one; 404, and
    // 204 too, go on to the lines below.
    if (statusCode == 401)
        return TypeOf<UnauthorizedResponse>();
    auto* errorType = request.ErrorResponseType();
    return errorType ? *errorType : TypeOf<GenericErrorResponse>();
}

std::shared_ptr<ServerResponseBase> JsonBodySerializer::DecodeResponse(std::shared_ptr<const HttpRequestBase> request,
                                                                       std::int32_t statusCode, std::string_view body)
{
    const auto& type = ResponseTypeFor(*request, statusCode);
    void* record = Create(type);
    // The record gets its owner before parsing, so a throw below does not leak it. ReadValue still
    // takes the raw pointer, which goes with the concrete type.
    std::shared_ptr<ServerResponseBase> response(
        static_cast<ServerResponseBase*>(Cast({record, &type}, TypeOf<ServerResponseBase>())));
    try
    {
        const auto json = ParseMessage(body);
        // Thrown inside the try, so a null body leaves as the same FormatError as a malformed one.
        if (json.IsNull())
            throw SerializationError(JsonErrorCode::UnexpectedToken, "Expected an object.");
        ReadValue(record, *type.Type, json);
    }
    catch (const SerializationError& error)
    {
        throw FormatError(
            Format("Error parsing response of type {0}: \"{1}\" [{2}]", type.Name, error.Message(), error.Code()));
    }
    response->ApplyStatusCode(statusCode);
    response->Request = std::move(request);
    return response;
}

}
