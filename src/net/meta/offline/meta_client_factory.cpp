#include "net/meta/offline/meta_client_factory.h"

#include "config/app_settings/app_settings.h"
#include "net/meta/http/http_client.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "net/meta/offline/fake_http_request_dispatcher.h"

namespace Api::Protocol::Http
{

using namespace Lib::Net::Http;

std::shared_ptr<IHttpClient>
MetaClientFactory::CreateMetaClient(std::string address, std::uint32_t port,
                                    std::shared_ptr<IAuthorizationTokenProvider> tokenProvider)
{
    _lastAddress = std::move(address);
    _lastPort = port;
    return std::make_shared<HttpClient>(CreateDispatcherBySettings(_lastAddress, _lastPort), std::move(tokenProvider));
}

std::unique_ptr<IHttpRequestDispatcher> MetaClientFactory::CreateDispatcherBySettings(const std::string& address,
                                                                                      std::uint32_t port)
{
    if (App::Settings::AppSettings::ShouldEnableMeta())
        return std::make_unique<HttpRequestDispatcher>(address, port);
    return std::make_unique<FakeHttpRequestDispatcher>();
}

}
