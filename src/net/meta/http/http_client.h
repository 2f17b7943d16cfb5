#pragma once

#include "net/meta/http/i_authorization_token_provider.h"
#include "net/meta/http/i_http_client.h"
#include "net/meta/http/i_http_request_dispatcher.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

namespace Api
{

class HttpClient final : public IHttpClient
{
public:
    HttpClient(std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher> dispatcher,
               std::shared_ptr<Lib::Net::Http::IAuthorizationTokenProvider> tokenProvider);
    ~HttpClient() override;

    const std::shared_ptr<Lib::Net::Http::IAuthorizationTokenProvider> TokenProvider;

    bool Call(std::shared_ptr<const Lib::Net::Http::HttpRequestBase> call) override;
    Lib::Net::RemoveListener AddListener(IResponseListener& listener) override;
    void Dispose() override;

    bool IsDisposed() const override { return _isDisposed; }
    bool IsAuthorized() const override { return TokenProvider->IsTokenValid(); }
    Lib::Net::Http::AuthorizationState CurrentAuthorizationState() const override
    {
        return TokenProvider->CurrentAuthorizationState();
    }

private:
    using Response = std::shared_ptr<const Lib::Net::Http::ServerResponseBase>;

    struct Registration
    {
        Lib::Engine::ReceiverHandle Listener;
        Lib::Engine::Delegate<void(const Response&)> HandleServerEvent;
        Lib::Engine::Delegate<void()> HandleConnectionUpdate;
        std::shared_ptr<std::atomic<bool>> IsRemoved;
    };

    void OnResponse(const std::shared_ptr<const Lib::Net::Http::HttpRequestBase>& request, const Response& response);
    void ApplyRegistrations();
    void Broadcast(const Response& response) const;
    void BroadcastConnectionUpdate() const;
    void RaiseOnAuthorized() const { OnAuthorized.Raise(); }

    const std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher> _dispatcher;
    Lib::Engine::CompositeDisposable _subscriptions;
    bool _isDisposed = false;

    std::mutex _addingLock;
    std::vector<Registration> _addingListeners;
    std::vector<Registration> _eventListeners;
};

}
