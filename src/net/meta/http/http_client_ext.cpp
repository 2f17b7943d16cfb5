#include "net/meta/http/http_client_ext.h"

namespace Api
{
namespace
{

using namespace Lib::Engine;
using Request = HttpClientExt::Request;
using Response = HttpClientExt::Response;

// Waits among the client's listeners for the answer to one call. It does not keep the client alive.
class CallbackCallDecorator final : public IResponseListener
{
public:
    CallbackCallDecorator(IHttpClient& client, Request call)
        : _send(&client, &IHttpClient::Call),
          _call(std::move(call))
    {
        _subscriptions.Add(HttpClientExt::AddDisposableListener(client, *this));
        _subscriptions.Add(client.Disposed.Add({this, &CallbackCallDecorator::OnClientDisposed}));
        if (client.IsDisposed())
            OnClientDisposed();
        else if (client.IsAuthorized())
            SendOnce();
    }

    ~CallbackCallDecorator() override { _subscriptions.Dispose(); }

    Task<Response> Answer() const { return _taskCompletionSource.GetTask(); }

    void HandleServerEvent(const Response& event) override
    {
        if (event->Request != _call)
            return;
        if (dynamic_cast<const Lib::Net::Http::UnreadableResponse*>(event.get()))
            Fail(FormatError("The answer to the call cannot be read."));
        else
            _taskCompletionSource.SetResult(event);
    }

    void HandleConnectionUpdate() override { SendOnce(); }

private:
    void SendOnce()
    {
        if (!std::exchange(_isCallSent, true) && !_send(_call))
            Fail(InvalidOperationError("The call was refused."));
    }

    void OnClientDisposed() { Fail(DisposedError("HttpClient")); }
    void Fail(auto error) { _taskCompletionSource.SetError(std::make_exception_ptr(std::move(error))); }

    Delegate<bool(Request)> _send;
    Request _call;
    CompositeDisposable _subscriptions;
    TaskSource<Response> _taskCompletionSource;
    bool _isCallSent = false;
};

}

Task<Response> HttpClientExt::AwaitResponse(IHttpClient& client, Request call)
{
    CallbackCallDecorator decorator(client, std::move(call));
    co_return co_await decorator.Answer();
}

}
