#pragma once

#include "engine/loop/streams/stream.h"
#include "net/meta/http/i_http_client.h"

#include <memory>

namespace Api
{

// What a client's listeners hear, as streams. All subscribers of one client are one listener together, for as long
// as there is any. The streams complete with the client; subscribing after that is an InvalidOperationError.
struct HttpClientReactiveBridgeExtensions
{
    static Lib::Engine::Stream<std::shared_ptr<const Lib::Net::Http::ServerResponseBase>>
    ToEventObservable(IHttpClient& client);
    static Lib::Engine::Stream<Lib::Engine::Unit> ToConnectionUpdateObservable(IHttpClient& client);
};

}
