#include "net/meta/http/http_client.h"

#include "core/logging/debug_logger.h"
#include "engine/loop/guard.h"

namespace Api
{

using namespace Lib::Engine;
using namespace Lib::Net::Http;

HttpClient::HttpClient(std::unique_ptr<IHttpRequestDispatcher> dispatcher,
                       std::shared_ptr<IAuthorizationTokenProvider> tokenProvider)
    : TokenProvider(std::move(tokenProvider)),
      _dispatcher(std::move(dispatcher))
{
    _subscriptions.Add(TokenProvider->Authorized.Add({this, &HttpClient::BroadcastConnectionUpdate}));
    _subscriptions.Add(TokenProvider->Authorized.Add({this, &HttpClient::RaiseOnAuthorized}));
    _subscriptions.Add(_dispatcher->OnResponseReceived.Add({this, &HttpClient::OnResponse}));
}

HttpClient::~HttpClient()
{
    Guard(nullptr, [&] { Dispose(); });
}

bool HttpClient::Call(std::shared_ptr<const HttpRequestBase> call)
{
    if (_isDisposed)
        return false;
    if (!call->RequiresAuthorization())
        return _dispatcher->Send(std::move(call), "");
    if (call->AuthorizationStateRequirement() <= CurrentAuthorizationState() && IsAuthorized())
        return _dispatcher->Send(std::move(call), TokenProvider->AuthToken());

    Broadcast(std::make_shared<UnauthorizedResponse>());
    return false;
}

Lib::Net::RemoveListener HttpClient::AddListener(IResponseListener& listener)
{
    auto isRemoved = std::make_shared<std::atomic<bool>>(false);
    std::lock_guard lock(_addingLock);
    _addingListeners.push_back({listener.Handle(),
                                {&listener, &IResponseListener::HandleServerEvent},
                                {&listener, &IResponseListener::HandleConnectionUpdate},
                                isRemoved});
    return [isRemoved] { *isRemoved = true; };
}

void HttpClient::Dispose()
{
    if (std::exchange(_isDisposed, true))
        return;
    _subscriptions.Dispose();
    _dispatcher->Dispose();

    // last, since a listener may destroy this client
    Disposed.Raise();
}

void HttpClient::OnResponse(const std::shared_ptr<const HttpRequestBase>& request, const Response& response)
{
    if (response->ErrorCode != 0 && response->StatusCode >= 500)
        Logging::DebugLogger::LogError(Format("{0} failed on the server: {1} (error {2})", TypeOf(*request).FullName,
                                              response->ErrorMessage, response->ErrorCode));
    ApplyRegistrations();
    Broadcast(response);
}

void HttpClient::ApplyRegistrations()
{
    std::lock_guard lock(_addingLock);
    std::ranges::move(std::exchange(_addingListeners, {}), std::back_inserter(_eventListeners));
    std::erase_if(_eventListeners, [](auto& entry) { return *entry.IsRemoved || !entry.Listener.Find(); });
}

// Both walk a copy, since a listener may destroy this client.

void HttpClient::Broadcast(const Response& response) const
{
    for (auto listeners = _eventListeners; auto& listener : listeners)
        listener.HandleServerEvent(response);
}

void HttpClient::BroadcastConnectionUpdate() const
{
    for (auto listeners = _eventListeners; auto& listener : listeners)
        listener.HandleConnectionUpdate();
}

}
