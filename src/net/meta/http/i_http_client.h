#pragma once

#include "engine/base/disposable.h"
#include "engine/base/event_list.h"
#include "engine/base/receiver.h"
#include "net/battle/transport/server_event_listener.h"
#include "net/meta/protocol/server_response_base.h"

#include <memory>

namespace Api
{

using IResponseListener = Lib::Net::IServerEventListener<Lib::Net::Http::ServerResponseBase>;

// The way to the meta server, shared by all services. Every listener hears every answer, in the order of joining, and
// picks its own. A listener may destroy itself or the client; its error ends that broadcast.
class IHttpClient : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    // once, in Dispose, which the client's end includes
    Lib::Engine::EventList<> Disposed;

    // after the listeners have heard of a new token
    Lib::Engine::EventList<> OnAuthorized;

    // False when no answer will come. A call that the login does not allow yet is refused at once, with an
    // UnauthorizedResponse without a request to the active listeners.
    virtual bool Call(std::shared_ptr<const Lib::Net::Http::HttpRequestBase> call) = 0;

    // Listeners join and leave when the next answer is delivered, not before. Any thread may add and remove.
    virtual Lib::Net::RemoveListener AddListener(IResponseListener& listener) = 0;

    virtual bool IsDisposed() const = 0;
    virtual bool IsAuthorized() const = 0;
    virtual Lib::Net::Http::AuthorizationState CurrentAuthorizationState() const = 0;
};

}
