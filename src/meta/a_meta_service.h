#pragma once

#include "core/bus/message_pub_sub.h"
#include "core/bus/unsubscriber.h"
#include "meta/requests.h"

namespace Mechanic::Meta
{

// The base of services that ask the meta server and take their commands from the bus.
//
// - What reads is asked for, what changes is ordered: both then end by themselves, as requests.h tells.
// - An error in one of them is logged and keeps no other from hearing the answer. So a service reads an answer with
//   GetResult(), before it changes anything: a success without a result ends there.
// - The client outlives many services. After Dispose() a service hears nothing at all.
class AMetaService : public Api::IResponseListener, public Lib::Engine::Disposable
{
public:
    AMetaService(const AMetaService&) = delete;
    AMetaService& operator=(const AMetaService&) = delete;

    void HandleServerEvent(const std::shared_ptr<const Response>& event) final;
    void HandleConnectionUpdate() final;

    // Asks anew for all that it keeps. It does so by itself with every token, and after an order that wasn't done.
    virtual void Invalidate() {}

    void Dispose() override;

protected:
    explicit AMetaService(Requests& requests);

    virtual void OnResponse(const Response& response) = 0;
    virtual void OnConnectionUpdate() { Invalidate(); }

    // One of its orders wasn't done, or nobody knows. The player hears of it elsewhere.
    virtual void OnOrderFailed(const Response&) { Invalidate(); }

    // until it is answered
    template <class TRequest>
    void Ask(auto&&... arguments)
    {
        _requests.Ask(std::make_shared<TRequest>(std::forward<decltype(arguments)>(arguments)...), Handle());
    }

    // Once. False when the client refuses it: no answer will come.
    template <class TRequest>
    bool Call(auto&&... arguments)
    {
        return _requests.Client().Call(std::make_shared<TRequest>(std::forward<decltype(arguments)>(arguments)...));
    }

    template <class TRequest>
    void Order(auto&&... arguments)
    {
        Place(std::make_shared<TRequest>(std::forward<decltype(arguments)>(arguments)...), false);
    }

    // what the player didn't wish for himself, or is told of elsewhere
    template <class TRequest>
    void OrderSilently(auto&&... arguments)
    {
        Place(std::make_shared<TRequest>(std::forward<decltype(arguments)>(arguments)...), true);
    }

    IMetaHost& Host() const { return _requests.Host(); }

    // Both until the service is disposed, so a handler may keep `this`.
    template <class TMessage>
    void Hear(std::function<void(const TMessage&)> handler)
    {
        auto hear = [service = Handle(), handler = std::move(handler)](auto& message) {
            if (service.Find())
                handler(message);
        };
        AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<TMessage>(hear), _unsubscriber);
    }

    template <class TMessage, class TService>
    void Hear(void (TService::*handler)(const TMessage&))
    {
        Hear<TMessage>(std::bind_front(handler, static_cast<TService*>(this)));
    }

    Requests& _requests;
    Lib::Basis::Unsubscriber _unsubscriber;

private:
    void Place(Request order, bool isSilent);
};

// The answer as one of this class, or none.
template <class TResponse>
const TResponse* As(const Response& response)
{
    return dynamic_cast<const TResponse*>(&response);
}

// What was asked, if it was a request of this class. Errors, a 401 and unreadable answers tell it too.
template <class TRequest>
const TRequest* RequestOf(const Response& response)
{
    return dynamic_cast<const TRequest*>(response.Request.get());
}

// The result of a success of this class. None for every kind of failure, a success without a result among them.
template <class TResponse>
const typename TResponse::ResultData* ResultOf(const Response& response)
{
    auto* success = As<TResponse>(response);
    return success && success->Result ? &*success->Result : nullptr;
}

// in their order
template <class THandler>
void TellAll(const std::vector<THandler*>& handlers, auto operation, const auto&... arguments)
{
    for (auto* handler : handlers)
        (handler->*operation)(arguments...);
}

template <class TMessage>
void Publish(const TMessage& message)
{
    Lib::Basis::MessagePubSub::Instance().Publish<TMessage>(message);
}

}
