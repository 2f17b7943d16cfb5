#pragma once

#include "engine/loop/task.h"
#include "net/meta/http/i_http_client.h"

#include <exception>
#include <memory>
#include <variant>

namespace Api
{

using DisposableRemoveListener = Lib::Engine::ActionDisposable;

// How an awaited call ended.
template <class TResult>
struct AsyncHttpCallResult
{
    struct Ok
    {
        // none when the server answered with a 401 or an error of no class of the call's own
        std::shared_ptr<const TResult> Value;
    };

    struct Err
    {
        std::exception_ptr Cause;
    };

    std::variant<Ok, Err> Outcome;

    // none in the other case
    const Ok* AsOk() const { return std::get_if<Ok>(&Outcome); }
    const Err* AsErr() const { return std::get_if<Err>(&Outcome); }
};

// The server answered with the call's error class.
template <class TError>
class AsyncHttpCallException final : public Lib::Engine::Error
{
public:
    explicit AsyncHttpCallException(std::shared_ptr<const TError> errorInfo)
        : Error("Error response occured: " + std::string(Lib::Engine::TypeOf(*errorInfo).FullName)),
          ErrorInfo(std::move(errorInfo))
    {}

    std::shared_ptr<const TError> ErrorInfo;
};

struct HttpClientExt
{
    using Request = std::shared_ptr<const Lib::Net::Http::HttpRequestBase>;
    using Response = std::shared_ptr<const Lib::Net::Http::ServerResponseBase>;

    static std::shared_ptr<Lib::Engine::Disposable> AddDisposableListener(IHttpClient& client,
                                                                          IResponseListener& listener)
    {
        return std::make_shared<DisposableRemoveListener>(client.AddListener(listener));
    }

    // Sends the call as soon as the client is authorized; all listeners hear the answer as usual. Besides an
    // AsyncHttpCallException it ends in Err when the classes are not the call's own, when the call is refused or its
    // answer unreadable, and when the client ends first.
    template <class TResponseEvent, class TErrorEvent>
    static Lib::Engine::Task<AsyncHttpCallResult<TResponseEvent>> CallAsync(IHttpClient& client, Request call)
    {
        using Result = AsyncHttpCallResult<TResponseEvent>;
        try
        {
            if (&call->ResponseType() != &Lib::Engine::TypeOf<TResponseEvent>() ||
                call->ErrorResponseType() != &Lib::Engine::TypeOf<TErrorEvent>())
                throw Lib::Engine::ArgumentError("Types not match");

            auto response = co_await AwaitResponse(client, std::move(call));
            if (auto error = std::dynamic_pointer_cast<const TErrorEvent>(response))
                throw AsyncHttpCallException<TErrorEvent>(std::move(error));
            co_return Result{typename Result::Ok{std::dynamic_pointer_cast<const TResponseEvent>(response)}};
        }
        catch (const Lib::Engine::Error&)
        {
            co_return Result{typename Result::Err{std::current_exception()}};
        }
    }

private:
    static Lib::Engine::Task<Response> AwaitResponse(IHttpClient& client, Request call);
};

}
