#include "net/meta/http/http_client_reactive_bridge_extensions.h"

#include "engine/loop/streams/subject.h"

#include <unordered_map>

namespace Api
{
namespace
{

using namespace Lib::Engine;
using Response = std::shared_ptr<const Lib::Net::Http::ServerResponseBase>;

class HttpClientListener final : public IResponseListener, public std::enable_shared_from_this<HttpClientListener>
{
public:
    explicit HttpClientListener(IHttpClient& client) : _client(client.IsDisposed() ? nullptr : &client) {}

    // A live client has one, which is forgotten when the client is disposed.
    static std::shared_ptr<HttpClientListener> Of(IHttpClient& client)
    {
        if (client.IsDisposed())
            return std::make_shared<HttpClientListener>(client);

        auto& bridge = Listeners()[&client];
        if (!bridge)
        {
            bridge = std::make_shared<HttpClientListener>(client);
            client.Disposed.Add({bridge, &HttpClientListener::OnClientDisposed});
        }
        return bridge;
    }

    Stream<Response> EventObservable() { return Counted(_eventSubject); }
    Stream<Unit> ConnectionUpdateObservable() { return Counted(_connectionUpdateSubject); }

    void HandleServerEvent(const Response& event) override { _eventSubject.Push(event); }
    void HandleConnectionUpdate() override { _connectionUpdateSubject.Push(); }

private:
    using Bridges = std::unordered_map<const IHttpClient*, std::shared_ptr<HttpClientListener>>;

    static Bridges& Listeners()
    {
        [[clang::no_destroy]] static Bridges bridges;
        return bridges;
    }

    template <class T>
    Stream<T> Counted(const Subject<T>& subject)
    {
        return subject.OnSubscribe([self = shared_from_this()] { self->AddSubscriber(); })
            .OnDispose({this, &HttpClientListener::RemoveSubscriber});
    }

    void AddSubscriber()
    {
        if (!_client)
            throw InvalidOperationError("Attempt to subscribe to disposed HttpClient!");
        if (++_subscribers == 1)
            _removeListener = _client->AddListener(*this);
    }

    void RemoveSubscriber()
    {
        if (--_subscribers == 0)
            _removeListener();
    }

    void OnClientDisposed()
    {
        auto self = Listeners().extract(std::exchange(_client, nullptr));
        _eventSubject.Complete();
        _connectionUpdateSubject.Complete();
    }

    IHttpClient* _client; // none once it is disposed
    Subject<Response> _eventSubject;
    Subject<Unit> _connectionUpdateSubject;
    Lib::Net::RemoveListener _removeListener;
    int _subscribers = 0;
};

}

Stream<Response> HttpClientReactiveBridgeExtensions::ToEventObservable(IHttpClient& client)
{
    return HttpClientListener::Of(client)->EventObservable();
}

Stream<Unit> HttpClientReactiveBridgeExtensions::ToConnectionUpdateObservable(IHttpClient& client)
{
    return HttpClientListener::Of(client)->ConnectionUpdateObservable();
}

}
