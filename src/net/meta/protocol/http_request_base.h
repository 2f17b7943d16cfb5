#pragma once

#include "engine/describe/type_table.h"
#include "engine/net/http_message.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lib::Net::Http
{

// How far a login has come, and how far a request needs it to be.
enum class AuthorizationState : std::int32_t
{
    Unregistered = 0,
    RegistrationInProgress = 1,
    RegistrationCompleted = 2,
};
void Describe(Engine::EnumBuilder<AuthorizationState>& values);

// A request to the meta server. The members in its type table are its body; others feed the path or stay here.
class HttpRequestBase
{
public:
    virtual ~HttpRequestBase() = default;

    virtual Engine::HttpMethod RequestMethod() const = 0;

    // Appended to an address that ends in a slash. Where it begins with one, the server is sent both.
    virtual std::string RequestPath() const = 0;

    virtual const Engine::ClassInfo& ResponseType() const = 0;
    // none: errors are a GenericErrorResponse
    virtual const Engine::ClassInfo* ErrorResponseType() const { return nullptr; }

    virtual bool HasBody() const { return true; }
    virtual AuthorizationState AuthorizationStateRequirement() const
    {
        return AuthorizationState::RegistrationCompleted;
    }

    // Changes nothing that others ask for or change: neither waits for the other.
    virtual bool StandsAlone() const { return false; }

    // keeps its answers out of the developers' log
    virtual bool DisableLogging() const { return false; }

    bool RequiresAuthorization() const { return AuthorizationStateRequirement() != AuthorizationState::Unregistered; }

    static void Describe(Engine::TypeBuilder<HttpRequestBase>& type);

    // of requests whose body has no members
    template <class T>
    static void Describe(Engine::TypeBuilder<T>& type)
    {
        type.template Define<HttpRequestBase>({});
    }
};

// The usual request: always the same method and the same classes of answers.
template <Engine::HttpMethod Method, class TResponse, class TErrorResponse, class TBase = HttpRequestBase>
class HttpRequestOf : public TBase
{
public:
    using TBase::TBase;

    Engine::HttpMethod RequestMethod() const override { return Method; }
    const Engine::ClassInfo& ResponseType() const override { return Engine::TypeOf<TResponse>(); }

    const Engine::ClassInfo* ErrorResponseType() const override
    {
        if constexpr (std::is_void_v<TErrorResponse>)
            return nullptr;
        else
            return &Engine::TypeOf<TErrorResponse>();
    }
};

template <class TResponse, class TErrorResponse = void>
using GetRequest = HttpRequestOf<Engine::HttpMethod::Get, TResponse, TErrorResponse>;

template <class TResponse, class TErrorResponse = void>
using PostRequest = HttpRequestOf<Engine::HttpMethod::Post, TResponse, TErrorResponse>;

// A value as one segment of a path or one value of a query, whatever it holds.
std::string PathParameter(std::string_view value);

}

namespace Api::Protocol::Message::HttpCalls
{

using Lib::Net::Http::AuthorizationState;
using Lib::Net::Http::GetRequest;
using Lib::Net::Http::HttpRequestBase;
using Lib::Net::Http::PathParameter;
using Lib::Net::Http::PostRequest;

}
