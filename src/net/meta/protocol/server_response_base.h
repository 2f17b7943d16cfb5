#pragma once

#include "engine/describe/type_builder.h"
#include "net/meta/protocol/http_request_base.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Net::Http
{

// An answer of the meta server. Listeners pick theirs by its class and, where requests share one, by its request.
class ServerResponseBase
{
public:
    std::uint32_t ErrorCode = 0;
    std::string ErrorMessage;

    std::shared_ptr<const HttpRequestBase> Request; // none for a call that was refused before it left
    std::int32_t StatusCode = 0;                    // 0 without an answer
    bool WasResent = false;                         // the request: the server may have done it before this answer

    virtual ~ServerResponseBase() = default;

    // The server took the request, and never answered.
    bool WasSilent() const { return Request && StatusCode == 0; }

    virtual bool HasResult() const { return true; }

    virtual void ApplyStatusCode(std::int32_t statusCode) { StatusCode = statusCode; }

    static void Describe(Engine::TypeBuilder<ServerResponseBase>& type);

    // of answers without members of their own
    template <class T>
    static void Describe(Engine::TypeBuilder<T>& type)
    {
        type.template Define<ServerResponseBase>({});
    }

protected:
    ServerResponseBase() = default;

    [[noreturn]] void ThrowOtherRequest() const;
    [[noreturn]] void ThrowNoResult() const;
};

template <class TRequest>
class ServerResponseBaseWithRequest : public ServerResponseBase
{
public:
    // None without a request; one of another class is a CastError.
    const TRequest* TypedRequest() const
    {
        auto* request = dynamic_cast<const TRequest*>(Request.get());
        if (Request && !request)
            ThrowOtherRequest();
        return request;
    }
};

// An answer with the member "result". With a request's class it also knows that.
template <class TResult, class TRequest = void>
class ServerResponseBaseWithResult
    : public std::conditional_t<std::is_void_v<TRequest>, ServerResponseBase, ServerResponseBaseWithRequest<TRequest>>
{
public:
    using ResultData = TResult;

    // Nothing makes the server send one.
    std::optional<TResult> Result;

    bool HasResult() const override { return Result.has_value(); }

    // Without one an InvalidOperationError.
    const TResult& GetResult() const
    {
        if (!Result)
            this->ThrowNoResult();
        return *Result;
    }

    template <class T>
    static void Describe(Engine::TypeBuilder<T>& type)
    {
        type.template Define<ServerResponseBase>({FIELD(Result, .Json = "result")});
    }
};

// Status 401, or a call that the client refused itself.
struct UnauthorizedResponse final : ServerResponseBase
{};

// Any error of a request that names no class for its errors.
struct GenericErrorResponse final : ServerResponseBase
{};

// Made here, in place of an answer that could not be decoded, or never came: whoever waits for that has failed.
struct UnreadableResponse final : ServerResponseBase
{};

}

namespace Api::Protocol::Message::HttpResponse
{

using Lib::Net::Http::ServerResponseBase;
using Lib::Net::Http::ServerResponseBaseWithRequest;
using Lib::Net::Http::ServerResponseBaseWithResult;

}
