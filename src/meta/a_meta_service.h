#pragma once

#include "core/bus/message_pub_sub.h"
#include "core/bus/unsubscriber.h"
#include "meta/names.h"
#include "net/meta/http/i_http_client.h"

namespace Mechanic::Meta
{

using Response = Lib::Net::Http::ServerResponseBase;

// The base of services that ask the meta server and take their commands from the bus.
//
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
    void Dispose() override;

protected:
    explicit AMetaService(Api::IHttpClient& metaClient);

    virtual void OnResponse(const Response& response) = 0;
    virtual void OnConnectionUpdate() = 0;

    // False when the client refuses it: no answer will come.
    template <class TRequest, class... Arguments>
    bool Call(Arguments&&... arguments)
    {
        return Send(std::make_shared<TRequest>(std::forward<Arguments>(arguments)...));
    }

    // until the service is disposed
    template <class TMessage, class TService>
    void Hear(void (TService::*handler)(const TMessage&))
    {
        AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<TMessage>({static_cast<TService*>(this), handler}),
              _unsubscriber);
    }

    Api::IHttpClient& _metaClient;
    Lib::Basis::Unsubscriber _unsubscriber;

private:
    bool Send(std::shared_ptr<const Lib::Net::Http::HttpRequestBase> request);

    Lib::Engine::ReceiverHandle _clientHandle;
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

template <class TMessage>
void Publish(const TMessage& message)
{
    Lib::Basis::MessagePubSub::Instance().Publish<TMessage>(message);
}

}
