#pragma once

#include "net/meta/http/i_authorization_token_provider.h"
#include "net/meta/http/i_http_client.h"
#include "net/meta/http/i_http_request_dispatcher.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Api::Protocol::Http
{

// Makes the clients of the meta API: over the network or, where the meta server is switched off, over canned answers.
class MetaClientFactory
{
public:
    // for the developers' display of connections
    struct ConnectionContext
    {
        std::string Label;
        std::string Address;
        std::uint32_t Port = 0;
    };

    std::shared_ptr<IHttpClient>
    CreateMetaClient(std::string address, std::uint32_t port,
                     std::shared_ptr<Lib::Net::Http::IAuthorizationTokenProvider> tokenProvider);

    static std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher>
    CreateDispatcherBySettings(const std::string& address, std::uint32_t port);

    // of the client made last
    ConnectionContext GetCurrentConnectionContext() const { return {"Мета клиент:", _lastAddress, _lastPort}; }

private:
    std::string _lastAddress;
    std::uint32_t _lastPort = 0;
};

}
